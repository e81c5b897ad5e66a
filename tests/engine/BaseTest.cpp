// Reference counts, callbacks, text, geometry, clock and chance.
#include <gmock/gmock.h>

#include <cmath>
#include <thread>

#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/base/Geometry.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/RenderThread.h"
#include "engine/base/Text.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// As a second base it lies at an offset inside `Thing`, so calling its methods through a callback
// needs an adjusted object pointer.
struct Mixin {
  virtual ~Mixin() = default;
  virtual void first() { ++firsts; }
  virtual void second() { ++seconds; }
  int firsts = 0, seconds = 0;
};

struct Thing : Object, Mixin {
  CREATE(Thing)
  explicit Thing(int* deaths = nullptr) : deaths(deaths) {}
  ~Thing() override {
    // The count rises from zero and falls back to it inside the destructor. That must not delete
    // the object again, or `deaths` would be counted twice.
    RefPtr<Thing> late(this);  // what a destructor calls may well keep its object for a moment
    WeakPtr<Thing> weak(this);
    // A weak pointer made during destruction is null from the start, so nobody can get hold of a
    // dying object.
    EXPECT_EQ(weak.get(), nullptr);
    if (deaths) ++*deaths;
  }
  bool init(bool good = true) { return good; }
  virtual void add(int more) { sum += more; }
  // Gives up the last outside reference to the object whose method is running. The write that
  // follows is valid only because the callback holds its target during the call.
  void dropOwner() {
    *owner = nullptr;
    sum = 7;  // still alive here
  }
  int sum = 0;
  int* deaths;
  RefPtr<Thing>* owner = nullptr;
};

struct Derived : Thing {
  void add(int more) override { sum += 10 * more; }
};

}  // namespace

TEST(Base, FreshObjectsLiveToTheEndOfTheFrameUnlessKept) {
  // Both objects are held by the release pool alone until `owner` takes one of them.
  WeakPtr<Thing> kept = Thing::create(), dropped = Thing::create();
  RefPtr<Thing> owner = kept.get();
  EXPECT_EQ(Thing::create(false), nullptr);
  EXPECT_NE(dropped.get(), nullptr);
  ReleasePool::drain();
  EXPECT_EQ(dropped.get(), nullptr);
  EXPECT_EQ(kept.get(), owner.get());
  // The pool has given up its share, so `owner` is the only holder left.
  EXPECT_EQ(owner->refCount(), 1);
}

TEST(Base, AnObjectDiesOnce) {
  int deaths = 0;
  { RefPtr<Thing> thing = RefPtr<Thing>::adopt(new Thing(&deaths)); }
  EXPECT_EQ(deaths, 1);
}

TEST(Base, CallbackKeepsItsTargetOnlyWhileItRuns) {
  int deaths = 0;
  auto owner = RefPtr<Thing>::adopt(new Thing(&deaths));
  owner->owner = &owner;
  // The method takes no argument; a callback with an int may still call it and drops the value.
  Callback<int> drop = call(owner.get(), &Thing::dropOwner);
  EXPECT_TRUE(drop);
  drop(1);
  EXPECT_EQ(deaths, 1);
  // With its target dead the callback counts as empty, and calling it does nothing.
  EXPECT_FALSE(drop);
  drop(1);
}

TEST(Base, CallbacksCompareByTargetAndMethod) {
  auto thing = RefPtr<Derived>::adopt(new Derived), other = RefPtr<Derived>::adopt(new Derived);
  Callback<int> add = call(thing.get(), &Thing::add);
  // The same virtual method named through base or derived class gives equal callbacks, and so does
  // the same object through a base pointer.
  EXPECT_EQ(add, Callback<int>(call(thing.get(), &Derived::add)));
  EXPECT_EQ(add, Callback<int>(call(static_cast<Thing*>(thing.get()), &Thing::add)));
  EXPECT_FALSE(add == Callback<int>(call(other.get(), &Thing::add)));
  Callback<int> first = call(thing.get(), &Thing::first), second = call(thing.get(), &Thing::second);
  EXPECT_FALSE(first == second);
  add(2);
  first(0);
  second(0);
  second(0);
  // The callback was made from `Thing::add` but calls the override: 10 * 2.
  EXPECT_EQ(thing->sum, 20);
  EXPECT_EQ(thing->firsts, 1);
  EXPECT_EQ(thing->seconds, 2);
  Callback<int> lambda = [](int) {};
  EXPECT_TRUE(lambda);
  // Functions can't be compared, so a callback made from one isn't even equal to itself.
  EXPECT_FALSE(lambda == lambda);
  EXPECT_FALSE(Callback<int>(std::function<void(int)>()));
}

TEST(Base, AFunctionMayReplaceTheCallbackItRunsFrom) {
  Callback<> callback;
  std::string seen;
  // The captured text is too long for a string's inner buffer. Assigning null would destroy the
  // running function with its text, so reading `text` afterwards works only if the callback keeps
  // the function until it returns.
  callback = [&, text = std::string("a text too long to stand inside the function itself")] {
    callback = nullptr;
    seen = text;
  };
  callback();
  EXPECT_EQ(seen.size(), 51u);
}

TEST(Base, PlaceholdersTakeTypedValuesAndNothingElse) {
  // A placeholder without a value, or a number placeholder given text, yields nothing, while
  // unknown ones such as %n stay as they are. Numbers are converted to the kind asked for (3.9
  // becomes 3), and an enormous width is held to a small bound.
  struct {
    const char* text;
    std::vector<TextValue> values;
    const char* shown;
  } cases[] = {
      {"%s has %d gold", {"Ann", 5}, "Ann has 5 gold"},
      {"%2$s: %1$d", {5, "Ann"}, "Ann: 5"},
      {"%d %s %n%s%s", {1}, "1  %n"},
      {"100% sure, 50%", {1}, "100% sure, 50%"},
      {"%%d %02d:%02d", {3, 14}, "%d 03:14"},
      {"%.1f %d %05d %-3d|", {2.25, 3.9, -42, 7}, "2.2 3 -0042 7  |"},
      {"%d", {"12; rm"}, ""},
      {"%s %s", {1.5, 1234567890123LL}, "1.5 1234567890123"},
      {"%999999999d%99$s",
       {1},
       "                                                                             "
       "                     1"},
      {"%", {}, "%"},
  };
  for (auto& c : cases) EXPECT_EQ(fillText(c.text, c.values), c.shown) << c.text;
}

TEST(Base, Utf8ComesBackAndBrokenBytesAreReplaced) {
  // The characters take 1, 2, 3 and 4 bytes, so counting bytes would give 10.
  std::string text = "aé中😀";
  EXPECT_EQ(characterCount(text), 4u);
  EXPECT_EQ(encodeUtf8(decodeUtf8(text)), text);
  // A character that breaks off gives one replacement mark for each of its bytes.
  EXPECT_EQ(decodeUtf8("\xE4\xB8"), U"\uFFFD\uFFFD");
  // An overlong zero and a surrogate are refused although their bit patterns could be decoded: two
  // and three marks, with the good "x" kept between them.
  EXPECT_EQ(decodeUtf8("\xC0\x80x\xED\xA0\x80"), U"\uFFFD\uFFFDx\uFFFD\uFFFD\uFFFD");
  // Empty pieces are kept, also behind a closing separator, so n separators always give n + 1
  // pieces.
  EXPECT_THAT(split("a;;b;", ';'), ElementsAre("a", "", "b", ""));
  EXPECT_THAT(split("", ';'), ElementsAre(""));
}

TEST(Base, TransformsInvertAndBoundTurnedBoxes) {
  Transform t{0, 2, -2, 0, 10, 5};  // a quarter turn, twice the size
  Point p{3, 4}, back = t.inverse().apply(t.apply(p));
  EXPECT_FLOAT_EQ(back.x, p.x);
  EXPECT_FLOAT_EQ(back.y, p.y);
  // A point (x, y) goes to (10 - 2y, 5 + 2x). The corners therefore span 8 to 10 across and 5 to
  // 11 upwards, and width and height change places.
  EXPECT_EQ(t.apply(Rect{0, 0, 3, 1}), (Rect{8, 5, 2, 6}));
  EXPECT_TRUE((Rect{0, 0, 2, 2}).intersection({5, 5, 1, 1}).empty());
}

TEST(Base, AHeldClockMovesOnlyByAdvance) {
  // The held time is in microseconds; `seconds()` gives whole seconds.
  Clock::hold(1'700'000'000'000'000);
  double steady = Clock::steady();
  for (int i = 0; i < 60; ++i) Clock::advance(1.0 / 60);
  // Cutting each step to 16666 microseconds would lose 40 in sixty steps and still show the old
  // second, so the fractions must be carried along.
  EXPECT_EQ(Clock::seconds(), 1'700'000'001);
  EXPECT_NEAR(Clock::steady() - steady, 1, 1e-6);
  Clock::advance(1000);
  steady = Clock::steady();
  Clock::follow();
  // The held clock had been moved far ahead, but going back to real time must not make the steady
  // clock run backwards.
  EXPECT_GE(Clock::steady(), steady);
  EXPECT_NE(Clock::seconds(), 1'700'001'001);
}

TEST(Base, ChanceIsSeededAndKeepsItsBounds) {
  Random::seed(7);
  std::vector<int> first, second;
  for (int i = 0; i < 100; ++i) first.push_back(Random::between(-1, 1));
  Random::seed(7);
  for (int i = 0; i < 100; ++i) second.push_back(Random::between(-1, 1));
  EXPECT_EQ(first, second);
  EXPECT_THAT(first, testing::IsSupersetOf({-1, 0, 1}));
  EXPECT_THAT(first, testing::Each(testing::AllOf(testing::Ge(-1), testing::Le(1))));
  // With the bounds the wrong way round the first one is returned.
  EXPECT_EQ(Random::between(5, 2), 5);
  // This range has 2^32 values, more than an int can count; the call only has to get through.
  Random::between(INT32_MIN, INT32_MAX);
}

TEST(Base, PostedFunctionsRunInOrderAndTheirOwnPostsLater) {
  std::vector<int> ran;
  std::thread([&] {
    RenderThread::post([&] {
      ran.push_back(1);
      RenderThread::post([&] { ran.push_back(3); });
    });
    // Joining the thread ensures that both outer functions are waiting before the first run.
    RenderThread::post([&] { ran.push_back(2); });
  }).join();
  RenderThread::runPosted();
  // A run takes only what was waiting when it began. The function posted from inside comes with
  // the next one, so a function that posts itself again can't hold up a frame.
  EXPECT_THAT(ran, ElementsAre(1, 2));
  RenderThread::runPosted();
  EXPECT_THAT(ran, ElementsAre(1, 2, 3));
}

TEST(Base, LogLinesHaveNoLimitAndMayBeWatchedByALoggingWatcher) {
  std::vector<std::string> lines;
  watchLog([&](const std::string& line) {
    lines.push_back(line);
    // The watcher logs from inside its own call; the condition ends the recursion after one extra
    // line.
    if (lines.size() == 1) log("again");
  });
  log("%s", std::string(5000, 'x').c_str());
  watchLog(nullptr);
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0].size(), 5000u);
}
