-- Run by the binding generator before it reads a package description (its option -L). It changes the code that
-- the generator writes, so that bound functions
--   * work on live objects only, whose class is known from C++ (engine/script/Binding.h), and show scripts no
--     more of a class than its functions;
--   * take no number for a text and no text for a number;
--   * name themselves in their errors in the words that scripts know;
--   * get a Lua function as a kept handle (declare the parameter as `lua_Object`).

local pieces = {}
local writeOut = write

function write(...)
  for i = 1, arg.n do pieces[#pieces + 1] = arg[i] end
end

-- Another version of the generator may write other code: unchanged, it would build and check nothing.
local function refuse(what)
  io.stderr:write("binding.lua no longer fits what the generator writes: ", what, "\n")
  os.exit(1)
end

local function change(code, pattern, replacement, most)
  local changed, count = code:gsub(pattern, replacement, most)
  if count == 0 then refuse(pattern) end
  return changed
end

local function plain(text) return (text:gsub("%p", "%%%0")) end

local function boundFunction(name, body)
  local class = body:match('!tolua_isusertype%(tolua_S,1,"([^"]+)"')
  if class and body:find("self = ", 1, true) then
    -- The object comes first, whatever the other arguments are.
    local shown = name:match("_" .. class:gsub("^const ", "") .. "_(.-)%d%d$")
    body = change(body, plain('     !tolua_isusertype(tolua_S,1,"' .. class .. '",0,&tolua_err) ||\n'), "")
    body = change(body, "\n if %(\n", '\n if (!isObject(tolua_S,1,"' .. class .. '")) '
      .. "return fail(tolua_S,\"invalid 'self' in function '" .. shown .. "'\");%0", 1)
  end
  for index in body:gmatch("tolua_tovalue%(tolua_S,(%d+),0%)") do
    body = change(body, "     !tolua_isnoobj", "     !lua_isfunction(tolua_S," .. index .. ") ||\n%0", 1)
  end
  return body
end

function post_output_hook(package)
  local code = table.concat(pieces)
  code = change(code, "(static int ([%w_]+)%(lua_State%* tolua_S%)\n)(.-\n}\n)", function(head, name, body)
    return head .. boundFunction(name, body)
  end)
  -- A package need not use every function of the generator, but none that is named here may remain.
  for _, row in ipairs {
    {'tolua_isusertype%(tolua_S,(%d+),("[^"]+"),0,&tolua_err%)', "isObjectOrNil(tolua_S,%1,%2)"},
    {"%(([%w_ ]+)%*%)%s+tolua_tousertype%(tolua_S,(%d+),0%)", "toObject<%1>(tolua_S,%2)"},
    {'tolua_pushusertype%(tolua_S,%(void%*%)tolua_ret,("[^"]+")%)', "pushObject(tolua_S,tolua_ret,%1)"},
    {"tolua_isc?p?p?string%(tolua_S,(%d+),(%d),&tolua_err%)", "isText(tolua_S,%1,%2)"},
    {"tolua_isnumber%(tolua_S,(%d+),(%d),&tolua_err%)", "isNumber(tolua_S,%1,%2)"},
    {"%(([%w_ ]+)%)%s+tolua_tonumber%(", "toNumber<%1>("},
    {"tolua_tovalue%(tolua_S,(%d+),0%)", "keepFunction(tolua_S,%1)"},
    {'tolua_isusertable%(tolua_S,1,"[^"]+",0,&tolua_err%)', "lua_istable(tolua_S,1)"},
    {'tolua_error%(tolua_S,("#ferror[^"]+"),&tolua_err%)', "fail(tolua_S,%1)", always = true},
    -- The kit's own class tables hold functions that trust their callers; scripts would get at them.
    {'tolua_cclass%(tolua_S,"[^"]*",("([^"]+)"),("[^"]*"),[^\n]*;', "addClass<%2>(tolua_S,%1,%3);"},
    {" tolua_open%(tolua_S%);\n tolua_reg_types%(tolua_S%);\n tolua_module%(tolua_S,NULL,0%);\n", "", always = true},
    {"Generated automatically by [^\n]+", "Generated from a package description.", always = true},
  } do
    local name = not row.always and row[1]:match("tolua_[%a_?]+%%%(")
    code = row.always and change(code, row[1], row[2]) or code:gsub(row[1], row[2])
    if name and code:find(name) then refuse(row[1]) end
  end
  writeOut(code)
end
