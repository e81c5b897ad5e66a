/*
 * Gives scripts the global table kit, written in Lua, with a scene loader and a small event
 * handler. EditBox is looked up while that text runs, so it must be bound before openKit; cjson
 * and the node classes are needed only when a scene is loaded.
 */
#include "engine/script/Kit.h"

#include "engine/script/Binding.h"
#include "engine/script/Script.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

// The text of a scene file, or nothing: scripts read no other files.
int readScene(lua_State* state) {
  const std::string_view name = luaL_checkstring(state, 1);
  const auto text = name.ends_with(".scene") ? Files::shared().read(name) : std::nullopt;
  if (text) lua_pushlstring(state, text->data(), text->size());
  // Without a result Lua sees nil, which loadScene turns into its error.
  return text ? 1 : 0;
}

// Nodes are built depth first, parents before children. If a name occurs twice, the node built
// later replaces the earlier one in the table.
constexpr const char* kKit = R"(
local read = readScene
readScene = nil

local function build(entry, named)
  local class = _G[entry.class or "Node"] or error("no class '" .. tostring(entry.class) .. "'", 0)
  local node = class:create(unpack(entry.with or {})) or error("a " .. entry.class .. " cannot be made", 0)
  node:setPosition(entry.x or node:x(), entry.y or node:y())
  if entry.name then named[entry.name] = node end
  for _, child in ipairs(entry.children or {}) do node:add(build(child, named), child.z or 0, child.tag or -1) end
  return node
end

local function loadScene(file)
  local named = {}
  return build(cjson.decode(read(file) or error("no scene '" .. file .. "'", 2)), named), named
end

local EventHandler = {}
EventHandler.__index = EventHandler
function EventHandler:create() return setmetatable({listeners = {}}, EventHandler) end
function EventHandler:on(event, listener) self.listeners[event] = listener end
function EventHandler:off(event) self.listeners[event] = nil end
function EventHandler:send(event, ...)
  if self.listeners[event] then return self.listeners[event](...) end
end

kit = {loadScene = loadScene, EventHandler = EventHandler, TextField = EditBox}
)";

}  // namespace

void openKit(Script& script) {
  // Must precede the kit's text, which moves this global into a local and clears it.
  lua_register(script.state(), "readScene", readScene);
  script.runText(kKit, "kit");
}

}  // namespace engine
