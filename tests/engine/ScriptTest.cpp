// Lua: bound objects and their deaths, errors, kept functions, and what scripts must not reach.
#include "engine/script/Script.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"
#include "tests/engine/ScriptShop.h"
#include "tests/support/TempFolder.h"

using namespace engine;

// Binds the shop classes to a Lua state. The fixture passes it to Script::open before a test runs
// any code.
int tolua_scriptshop_open(lua_State* state);

namespace {

// Gives a test one shop, which scripts reach as Shop:shared(), and collects the log, through which
// both the prints and the errors of scripts come back. The Script is the shared one, so a test
// that leaves values on its Lua stack or a held clock disturbs more than itself.
class ScriptTest : public testing::Test {
 protected:
  ScriptTest() {
    script.open(tolua_scriptshop_open);
    // Members are initialised before this body runs, so the shop already exists here. The static
    // pointer does not own it, and the destructor resets it.
    Shop::current = shop;
    // The callback captures this, so the destructor has to take it out again before lines is gone.
    watchLog([this](const std::string& line) { lines.push_back(line); });
  }
  ~ScriptTest() override {
    watchLog(nullptr);
    Shop::current = nullptr;
  }

  // Runs the code. Returns what it prints last, or the first line of its error.
  std::string run(const std::string& code) {
    // Without this, a script that logs nothing would seem to return a line of the run before it.
    lines.clear();
    script.runText(code, "test");
    if (lines.empty()) return "";
    // An error may carry a traceback after its first line. Without a line break, find gives npos
    // and substr keeps the whole line.
    std::string line = lines.back().substr(0, lines.back().find('\n'));
    // Prints and errors start differently in the log. "script error: test:1: deep" becomes
    // "test:1: deep", so a test compares the bare text and cannot tell from it whether it was
    // printed or raised.
    for (const char* start : {"script: ", "script error: "})
      if (line.starts_with(start)) line.erase(0, strlen(start));
    return line;
  }
  // The expression may be a list separated by commas; print then joins the values with tabs.
  std::string value(const std::string& expression) { return run("print(" + expression + ")"); }
  // lua_setglobal pops the value that push left, so the stack ends as high as it was.
  void give(const char* name, Object* object, const char* className) {
    script.push(object, className);
    lua_setglobal(script.state(), name);
  }

  Script& script = Script::shared();
  std::vector<std::string> lines;
  RefPtr<Shop> shop = Shop::create();
};

}  // namespace

// Builds a label from Lua and checks it from both sides: what the script reads back, and what the
// C++ object holds. In add, -5 is the z order and 7 the tag by which the child is found later.
TEST_F(ScriptTest, NodesAreBuiltAndRead) {
  EXPECT_EQ(run(R"(
    local shop = Shop:shared()
    local label = Label:create("Дом", 20)
    label:setPosition(3, 4.5)
    label:setScale(2); label:setScale(2, 3)
    shop:add(label, -5, 7)
    label:setColor(300, -5, 7)
    print(label:text(), label:x(), label:y(), label:scaleX(), label:scaleY(), label:z(), label:visible())
  )"),
            "Дом\t3\t4.5\t2\t3\t-5\ttrue");
  const Label* label = shop->child<Label>(7);
  ASSERT_TRUE(label);
  // Colour parts are clamped, not wrapped: 300 becomes 255 and -5 becomes 0.
  EXPECT_EQ(label->color(), (Color{255, 0, 7}));
  EXPECT_EQ(value("Shop:shared():child(7):text()"), "Дом") << "a child comes back as what it is";
  // Pushing the same object twice must give values that compare equal in Lua, or scripts could not
  // recognise a node they already know.
  EXPECT_EQ(value("Shop:shared():child(7) == Shop:shared():child(7)"), "true");
  EXPECT_EQ(value("Shop:shared():child(8)"), "nil");
  EXPECT_EQ(value("require('cjson').decode('{\"a\":[1,2]}').a[2]"), "2");
}

// Pins the exact error texts. A bad self is reported before a bad argument, as shop.sendOrder(nil,
// 5) shows, where both are wrong. Missing, surplus and nil arguments count as errors just like
// those of a wrong type, and the string '5' is not taken for a number.
TEST_F(ScriptTest, WrongCallsEndInTheErrorsThatScriptsKnow) {
  const std::string self = "invalid 'self' in function ", other = "#ferror in function ";
  const struct {
    const char* call;
    std::string error;
  } cases[] = {
      {"shop:sendOrder(5)", other + "'sendOrder'."},
      {"shop:sendOrder()", other + "'sendOrder'."},
      {"shop:sendOrder(nil)", other + "'sendOrder'."},
      {"shop:sendOrder('a', 'b')", other + "'sendOrder'."},
      {"shop.sendOrder(nil, 'a')", self + "'sendOrder'"},
      {"shop.sendOrder(nil, 5)", self + "'sendOrder'"},
      {"shop.sendOrder(Node:create(), 'a')", self + "'sendOrder'"},
      {"shop.sendOrder(cjson.null, 'a')", self + "'sendOrder'"},
      {"shop.sendOrder({}, 'a')", self + "'sendOrder'"},
      {"shop:pay('5', 1)", other + "'pay'."},
      {"shop:serve(shop)", other + "'serve'."},
      {"shop:wrap(5)", other + "'wrap'."},
      {"shop:onOrder(5)", other + "'onOrder'."},
      {"shop:add(Node:create(), 'z')", other + "'add'."},
      {"shop.add(5, Node:create(), 1)", self + "'add'"},
  };
  for (const auto& c : cases) EXPECT_EQ(run("local shop = Shop:shared() " + std::string(c.call)), c.error);
  // A refused call must not reach the C++ method at all, so neither text has changed.
  EXPECT_EQ(shop->ordered + shop->served, "");

  // The counterpart of the table above: an int parameter drops the fraction, so 1234.9 arrives as
  // 1234, and nil is accepted for an object pointer.
  EXPECT_EQ(run("local s = Shop:shared() s:sendOrder('a') s:pay(1234.9, 0.5) s:serve(nil)"), "");
  EXPECT_EQ(shop->ordered, "a;");
  EXPECT_EQ(shop->served, "nobody");
  // wrap takes its string by const reference and accepts nil, while sendOrder refuses it.
  for (const auto& [paper, wrapped] : {std::pair{"'silk'", "silk"}, {"nil", "nothing"}}) {
    EXPECT_EQ(run("Shop:shared():wrap(" + std::string(paper) + ")"), "");
    EXPECT_EQ(shop->wrapped, wrapped);
  }
  EXPECT_EQ(shop->paid, 1234);
  EXPECT_EQ(shop->tipped, 0.5f);
  // Numbers an int cannot hold are brought into range instead of being cast, which C++ leaves
  // undefined: 1e300 becomes 2147483647 and 0/0, which is NaN, becomes 0. -1.9 is cut towards
  // zero, to -1.
  for (const auto& [number, whole] : {std::pair{"-1.9", -1}, {"1e300", 2147483647}, {"0/0", 0}}) {
    run("Shop:shared():pay(" + std::string(number) + ", 0)");
    EXPECT_EQ(shop->paid, whole) << number;
  }
}

// Follows one object that C++ lets die while the Lua global still refers to it. From then on the
// wrapper must answer with an error, both as self and as an argument.
TEST_F(ScriptTest, ADeadObjectIsAnErrorAndNeverACrash) {
  auto node = RefPtr<Node>::adopt(new Label);
  give("node", node, "Node");
  EXPECT_EQ(run("node.price = 5 print(node.price, node:z())"), "5\t0") << "scripts may keep fields on it";
  // The stack is empty here, so index 1 holds no value and the lookup gives null.
  EXPECT_EQ(Script::object(script.state(), 1, "Node"), nullptr);
  script.push(node, "Node");
  // The object was pushed as a Node but is a Label, and the lookup goes by what it really is.
  // Asking for a Menu gives null.
  EXPECT_EQ(Script::object(script.state(), -1, "Label"), node.get());
  EXPECT_EQ(Script::object(script.state(), -1, "Menu"), nullptr);
  // Takes the pushed value off again, since the stack is shared with the calls that follow.
  lua_settop(script.state(), 0);

  // This was the last reference, as adopt took over the one from new. The Lua global does not keep
  // the object alive.
  node = nullptr;
  EXPECT_EQ(run("node:setZ(1)"), "invalid 'self' in function 'setZ'");
  EXPECT_EQ(run("Shop:shared():add(node)"), "#ferror in function 'add'.");
  // New objects at the same address are not taken for the old one.
  for (int i = 0; i < 50; ++i) {
    // Freed at the end of each round, so the allocator is likely to hand out the same address
    // again. The new wrapper must neither equal the old one nor inherit its price field.
    const auto next = RefPtr<Node>::adopt(new Label);
    give("another", next, "Node");
    EXPECT_EQ(value("another:z(), another == node, another.price"), "0\tfalse\tnil");
  }
  // Lua now collects the wrappers of dead objects, which must leave living ones such as the shop
  // usable.
  run("another, node = nil collectgarbage()");
  EXPECT_EQ(value("Shop:shared():z()"), "0");
}

TEST_F(ScriptTest, KeptFunctionsAnswerUntilTheyAreReleased) {
  run("Shop:shared():onOrder(function(text) heard = text end)");
  const int first = shop->handler;
  ASSERT_NE(first, 0);
  // The length is given because the text contains a zero byte: seven characters of JSON, the zero
  // and the x make 9. Built from the literal alone, the string would stop after 7.
  const std::string reply("{\"a\":1}\0x", 9);
  EXPECT_TRUE(script.callFunction(first, reply));
  EXPECT_EQ(value("#heard"), "9");
  // The function is registered inside a coroutine that has finished by the time it is called, so a
  // kept function must not depend on the thread that made it.
  run("coroutine.wrap(function() Shop:shared():onOrder(function() error('deep') end) end)()");
  EXPECT_FALSE(script.callFunction(first, "x")) << "released by the second registration";
  lines.clear();
  // An error inside a kept function does not spread to the caller: it comes back as false, and the
  // log gets the message with its traceback.
  EXPECT_FALSE(script.callFunction(shop->handler, "x"));
  ASSERT_FALSE(lines.empty());
  EXPECT_NE(lines.back().find("test:1: deep"), std::string::npos) << lines.back();
  EXPECT_NE(lines.back().find("stack traceback"), std::string::npos) << lines.back();
  // Neither 0 nor an id that was never handed out may do harm. onOrder relies on this, as it
  // releases 0 on its first call.
  script.releaseFunction(0);
  script.releaseFunction(12345);
  EXPECT_FALSE(script.callFunction(0, "x"));
  // Successful, failed and refused calls alike must leave the stack balanced.
  EXPECT_EQ(lua_gettop(script.state()), 0);
}

TEST_F(ScriptTest, ButtonsTimersAndLists) {
  run(R"(
    button = ShopButton:create()
    Shop:shared():add(button, 0, 3)
    button:setAction(function(sender) pressed = sender == button; sender:removeFromParent() end)
  )");
  // The action removes the very button that is running it, so the button has to outlive its own
  // call. Draining the pool afterwards lets it go, and the Lua global is then a dead object.
  shop->child<Button>(3)->activate();
  ReleasePool::drain();
  EXPECT_EQ(value("pressed"), "true");
  EXPECT_EQ(run("button:setEnabled(false)"), "invalid 'self' in function 'setEnabled'");

  // The vector reaches Lua as a table that ipairs can walk, and its entries still pass as Customer
  // when handed back to serve.
  shop->waiting = {Customer::create(), Customer::create()};
  run("for _, customer in ipairs(Shop:shared():customers()) do Shop:shared():serve(customer) end");
  EXPECT_EQ(shop->served, "someone");

  run("ticks = 0 Shop:shared():schedule(function() ticks = ticks + 1 end, 1)");
  // The shop is in no scene, so the test brings it on stage by hand to make its timer run. Five
  // steps of 0.5 make 2.5 seconds, hence two ticks at an interval of 1.
  shop->onEnter();
  Scheduler::shared().setStage(shop, true);
  for (int i = 0; i < 5; ++i) Scheduler::shared().advance(0.5f);
  EXPECT_EQ(value("ticks"), "2");
}

// Checks which names a script can see, which code it can load, and that bound functions survive
// arbitrary arguments. The last script makes 64 counted calls per function, so passing 1000 needs
// at least 16 functions and proves that the class tables were not empty.
TEST_F(ScriptTest, NothingLeadsOut) {
  for (const char* name : {"io",
                           "debug",
                           "package",
                           "dofile",
                           "loadfile",
                           "load",
                           "newproxy",
                           "tolua",
                           "module",
                           "os.execute",
                           "os.exit",
                           "os.remove",
                           "os.rename",
                           "os.getenv",
                           "os.tmpname",
                           "os.setlocale",
                           "string.dump",
                           "getmetatable(Node)",
                           "getmetatable(Node:create())",
                           "now",
                           "chance"})
    EXPECT_TRUE(value(name) == "nil" || value(name) == "false") << name << " " << value(name);
  EXPECT_EQ(value("pcall(require, 'os')"), "false\tno module 'os'");
  EXPECT_EQ(value("loadstring('return 5')()"), "5");
  // Byte 27 starts precompiled Lua code. It is refused both through loadstring and through
  // runText.
  EXPECT_EQ(value("loadstring('\\27Lua')"), "nil\ta script must be text");
  EXPECT_FALSE(script.runText("\x1BLuaQ"));

  // The same script lies in both folders, but only inside becomes the packaged directory. So the
  // first runFile fails because of the place, not because the file is absent.
  const support::TempFolder inside, outside;
  const std::string path = outside.put("a.lua", "print('ran')");
  inside.put("luaScript/a.lua", "print('ran')");
  Files::shared().setPackagedDirectory(inside.path());
  EXPECT_FALSE(script.runFile(path));
  EXPECT_TRUE(script.runFile("luaScript/a.lua"));
  EXPECT_FALSE(script.runFile("luaScript/b.lua"));

  // Whatever the class tables hold is called with whatever a script can get hold of.
  EXPECT_EQ(run(R"(
    local node = Node:create()
    local things = {node, Node, {}, 5, "x", cjson.null, print, false}
    local calls = 0
    local function try(f)
      for _, a in ipairs(things) do
        for _, b in ipairs(things) do pcall(f, a, b, a) calls = calls + 1 end
        pcall(f, a)
        pcall(f, a, nil)
        pcall(f, a, nil, nil, nil)
      end
      pcall(f)
    end
    for _, class in ipairs {Object, Node, Button, Shop, Director} do
      for name, entry in pairs(class) do
        if name ~= "create" and type(entry) == "function" then try(entry) end
      end
    end
    pcall(setmetatable, Node, {})
    collectgarbage()
    print(calls > 1000)
  )"),
            "true");
}

// Each piece of code must end in a Lua error instead of exhausting the stack, the memory or the
// player's patience. The checks after the table make sure that the limits leave ordinary work
// alone.
TEST_F(ScriptTest, WhatWouldEndOrHangTheGameIsAnError) {
  const char* endless = "the script does not end";
  // Several loops catch their own errors with pcall, xpcall or new coroutines, and the time limit
  // must get through these too. Running out of memory can be caught, so a loop that keeps catching
  // it ends as an endless script.
  const std::pair<const char*, const char*> cases[] = {
      {"unpack({}, 0, 2^31-1)", "too many results to unpack"},
      {"unpack({}, 2^32, 2^31-1)", "too many results to unpack"},
      {"('a'):rep(3e5):find(('a?'):rep(3e5))", "pattern too long"},
      {"local n = Node:create() for i = 1, 30000 do local c = Node:create() n:add(c) n = c end",
       "cannot be added"},
      {"local n = Node:create() for i = 1, 30000 do local p = Node:create() p:add(n) n = p end",
       "cannot be added"},
      {"while true do end", endless},
      {"local function spin() while true do end end while true do xpcall(spin, spin) end", endless},
      {"while true do coroutine.resume(coroutine.create(function() while true do end end)) end", endless},
      {R"(local function nest(depth)
            for i = 1, 50 do if depth > 0 then coroutine.wrap(nest)(depth - 1) end end
          end
          nest(20))",
       endless},
      {"while true do local text = ('x'):rep(1e7) end", endless},
      {"while true do (''):rep(2^31 - 1) end", endless},
      {"while true do Label:create('a text that takes some time', 20) end", endless},
      {"table.insert({}, -2^31 + 1, 1)", "no such place"},
      {"table.insert({}, 2^31 + 5, 1)", "no such place"},
      {"cjson.encode_sparse_array(false, 0) cjson.encode({[2^30] = 1})", "excessively sparse"},
      {"local s, t = ('x'):rep(1e6), {} for i = 1, 5000 do t[i] = s end cjson.encode(t)",
       "too much to encode"},
      {"local t = {} t[1] = t cjson.encode(t)", "stack overflow"},
      {"local s = 'x' while true do s = s .. s end", "not enough memory"},
      {"local s = 'x' while true do pcall(function() s = s .. s end) end", endless},
  };
  // A part of the text is enough, since Lua may put the position in front of it.
  for (const auto& [code, error] : cases) EXPECT_THAT(run(code), testing::HasSubstr(error)) << code;
  // Nests 30000 buttons, each made around the one before. Nothing is compared: the test passes
  // here if building and releasing the chain does not bring the process down.
  run("local n = Node:create() for i = 1, 30000 do n = Button:create(n) end");
  ReleasePool::drain();
  // With the plain flag set, a long search text is no pattern and is not refused. find stands in
  // the middle of the list, so Lua keeps just its first result, 1.
  EXPECT_EQ(value("('a'):rep(2000):find(('a'):rep(2000), 1, true), unpack({5, 6, 7}, 2)"), "1\t6\t7");
  EXPECT_EQ(value("#('ab'):rep(1e6), cjson.encode({1, 2})"), "2000000\t[1,2]");
  EXPECT_EQ(run("local t = {1, 3} table.insert(t, 2, 2) table.insert(t, 4) print(unpack(t))"), "1\t2\t3\t4");
  EXPECT_EQ(run("local sum = 0 for i = 1, 1e6 do sum = sum + 1 end print(sum)"), "1000000");
}

// A function that was stopped for running endlessly is not called again, and this is remembered by
// its code, not by the single function value. The global calls counts the script's own runs and
// each entry into its three functions.
TEST_F(ScriptTest, WhatNeverEndedIsNotCalledAgain) {
  const std::string code = R"(
    calls = (calls or 0) + 1
    local function spin() calls = calls + 1 while true do end end
    button = ShopButton:create() button:setAction(spin) Shop:shared():add(button, 0, 3)
    Shop:shared():schedule(function() calls = calls + 1 while true do end end, 1)
    Shop:shared():onOrder(function() calls = calls + 1 end)
  )";
  const auto calls = [&] { return value("calls"); };
  // Uses the three ways in: the button's action, the timer over five seconds, and the kept
  // function.
  const auto useAll = [&] {
    shop->child<Button>(3)->activate();
    shop->onEnter();
    Scheduler::shared().setStage(shop, true);
    for (int second = 0; second < 5; ++second) Scheduler::shared().advance(1);
    script.callFunction(shop->handler, "x");
    ReleasePool::drain();
  };
  script.runText(code, "fair");
  EXPECT_EQ(calls(), "1");
  useAll();
  // One for the run, then one each for button, timer and handler. The timer was due more often but
  // was dropped after its first call.
  EXPECT_EQ(calls(), "4");
  useAll();
  EXPECT_EQ(calls(), "5") << "only the good function is called again";

  // The window that runs the script opens once more, and then with a new version of it.
  shop->removeAll(), shop->unscheduleAll();
  // The same text makes new functions, yet two of them are still known as endless. So 5 grows by
  // the run and the handler, to 7.
  script.runText(code, "fair");
  useAll();
  EXPECT_EQ(calls(), "7");
  shop->removeAll(), shop->unscheduleAll();
  // An added comment is enough to make it different code, and its functions get a new chance: 7
  // plus the run and three calls is 11.
  script.runText(code + " -- better", "fair");
  useAll();
  EXPECT_EQ(calls(), "11");

  // Three endless runs must stay below 3 together on this clock, so the limit for one is about a
  // second at most.
  const double before = Clock::worked();
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(script.runText("while true do end", "endless"));
  EXPECT_LT(Clock::worked() - before, 3);
}

TEST_F(ScriptTest, TheKitLoadsScenesHandsOnEventsAndHasATextField) {
  const support::TempFolder folder;
  folder.put(
      "fair.scene",
      R"({"children": [{"class": "Label", "with": ["Fair", 24], "name": "title", "x": 5, "tag": 7}]})");
  // This file exists, so the error at the end comes from its not being a scene.
  folder.put("secret.json", "{}");
  Files::shared().setPackagedDirectory(folder.path());
  // The label's tag and name from the JSON must lead to the same object. "oil" is sent after off,
  // so the field keeps "gold".
  EXPECT_EQ(run(R"(
    local root, named = require("kit").loadScene("fair.scene")
    local events, field = kit.EventHandler:create(), kit.TextField:create(300, 48)
    events:on("won", function(prize) field:setText(prize) end)
    events:send("won", "gold")
    events:off("won")
    events:send("won", "oil")
    print(named.title:text(), named.title:x(), root:child(7) == named.title, field:text())
  )"),
            "Fair\t5\ttrue\tgold");
  EXPECT_EQ(run("kit.loadScene('secret.json')"), "test:1: no scene 'secret.json'");
}

TEST_F(ScriptTest, ErrorsAreToldAndTheStateGoesOn) {
  EXPECT_EQ(run("x = = 1"), "test:1: unexpected symbol near '='");
  EXPECT_EQ(run("error({})"), "(no text)");
  // The addition keeps this from being a tail call. A plain return f() would use no stack and run
  // on without end.
  EXPECT_EQ(run("local function f() return f() + 1 end f()"), "test:1: stack overflow");
  EXPECT_EQ(value("1 + 1"), "2");
  // Microseconds: 86,400 seconds, one day after the epoch, which gives the date below.
  Clock::hold(86'400'000'000);
  EXPECT_EQ(value("os.time(), os.date('!%Y-%m-%d'), os.time{year=2001, month=1, day=1} > 0"),
            "86400\t1970-01-02\ttrue");
  // The clock is shared, so it has to run again before anything else needs time to pass.
  Clock::follow();
  // Both ranges hold a single number, which makes the random results predictable.
  EXPECT_EQ(value("math.random(3, 3), math.random(1) "), "3\t1");
}
