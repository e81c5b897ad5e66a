/*
 * Runs short scripts through host::Script and a host::Player on a test stage and checks what
 * arrives there. A transparent layer records the path of each finger, and the fixture collects the
 * pauses. A script is first read as a whole and then run, and either step can return a fault that
 * names the line; an empty text means success.
 */
#include "host/Script.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/nodes/EditBox.h"
#include "tests/support/Stage.h"

using engine::Point;
using testing::HasSubstr;

namespace {

struct Glass : engine::Layer {
  CREATE(Glass)
  bool touchBegan(engine::Touch* touch) override {
    // Assigns instead of appending, so a finger that comes down again starts a new path and its
    // earlier one is lost.
    ways[touch->id] = {touch->location};
    return true;
  }
  void touchMoved(engine::Touch* touch) override { ways[touch->id].push_back(touch->location); }
  void touchEnded(engine::Touch* touch) override { ways[touch->id].push_back(touch->location); }
  std::map<int, std::vector<Point>> ways;  // of each finger, by its number
};

class Script : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    glass = Glass::create();
    glass->setTouchEnabled(true);
    show(glass);
  }

  std::string run(const std::string& text) {
    std::string fault;
    auto script = host::Script::read(text, fault);
    if (!script) return fault;
    script->onPause = [this](bool paused) { pauses.push_back(paused); };
    host::Player player;
    return script->run(player);
  }

  engine::RefPtr<Glass> glass;
  std::vector<bool> pauses;
};

}  // namespace

TEST_F(Script, linesBecomeInputAndTime) {
  auto* field = engine::EditBox::create(engine::Size{200, 40}, nullptr);
  field->setPosition(100, 100);
  glass->add(field);
  const double start = engine::Clock::steady();
  EXPECT_EQ(run("# a day at the harbour\n\nwait 1.5\r\n  tap 480 320\ntap 100 100\ntype héllo  you\npause\n"
                "wait 60\nresume\nquit\nwait 100\n"),
            "");
  // The waits make 1.5 + 60 seconds and the other steps cost 8 frames. The wait of 100 stands
  // after quit and must not count.
  EXPECT_NEAR(engine::Clock::steady() - start, 61.5 + 8 * host::kFrameSeconds, 0.01);
  // The second tap would have replaced this path had it reached the glass, but the field takes it.
  EXPECT_EQ(glass->ways[0].at(0), (Point{480, 320}));
  EXPECT_EQ(field->text(), "héllo  you");
  EXPECT_THAT(pauses, testing::ElementsAre(true, false));
}

TEST_F(Script, fingersGlideToTheirExactEnds) {
  ASSERT_EQ(run("drag 100 100 400 200 0.5"), "");
  // One touch down, 30 moves and the lift. Entry 15 is half of the 30 moves, hence the midpoint
  // 250, 150.
  ASSERT_EQ(glass->ways[0].size(), 32u);
  EXPECT_EQ(glass->ways[0][15], (Point{250, 150}));
  EXPECT_EQ(glass->ways[0].back(), (Point{400, 200}));
  ASSERT_EQ(run("drag 1 1 9 9 0"), "");
  // Even a drag of no duration has a touch down, a move and a lift.
  EXPECT_EQ(glass->ways[0].size(), 3u);

  ASSERT_EQ(run("pinch 300 300 500 300 2 1"), "");
  EXPECT_EQ(glass->ways[0].front(), (Point{300, 300}));
  // The fingers start 200 apart around 400, 300. Factor 2 makes that 400, so they end at 200 and
  // 600.
  EXPECT_EQ(glass->ways[0].back(), (Point{200, 300}));
  EXPECT_EQ(glass->ways[1].back(), (Point{600, 300}));
}

TEST_F(Script, aLineThatIsNotUnderstoodIsNamed) {
  for (const char* line : {"jump 1", "tap 480", "tap 1 2 3", "wait", "wait long", "wait -1", "wait nan",
                           "wait 1e300", "shot", "type", "quit now", "tap 1 2x", "press", "roam 5"})
    EXPECT_THAT(run("wait 1\n" + std::string(line)), HasSubstr("line 2 is not understood")) << line;
}

TEST_F(Script, aLineThatFailsEndsTheRun) {
  for (const char* line : {"press #7", "expect treasure", "type nowhere"})
    EXPECT_THAT(run("check\n" + std::string(line) + "\npause"), HasSubstr("line 2 fails")) << line;
  EXPECT_TRUE(pauses.empty());
}
