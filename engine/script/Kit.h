// The module `kit`, which only scripts use: scenes from files, an event handler, a text field with a cursor.
//
//   local root, named = kit.loadScene("luaScript/fair.scene")
//       The file holds JSON:
//         {"class": "Label", "with": ["Hello", 24], "name": "title", "x": 480, "y": 600, "z": 1, "tag": 7,
//          "children": [...]}
//       "with" is what the class's `create` takes; named.title is that node.
//   local events = kit.EventHandler:create()
//   events:on("won", function(prize) ... end)   events:send("won", 5)   events:off("won")
//   local field = kit.TextField:create(300, 48)   an EditBox
#pragma once

namespace engine {

class Script;

void openKit(Script& script);  // after the engine's own classes

}  // namespace engine
