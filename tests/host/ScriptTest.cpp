#include "host/Script.h"

#include <gtest/gtest.h>

using host::readScript;
using host::Step;
using Kind = host::Step::Kind;

namespace {

int frames(const std::vector<Step>& steps) {
  int sum = 0;
  for (const Step& step : steps) sum += step.kind == Kind::Frames ? step.number : 0;
  return sum;
}

std::vector<Step> only(const std::vector<Step>& steps, Kind kind, int finger = 0) {
  std::vector<Step> found;
  for (const Step& step : steps)
    if (step.kind == kind && step.number == finger) found.push_back(step);
  return found;
}

}  // namespace

TEST(Script, linesBecomeInputAndFrames) {
  std::string fault;
  const auto steps = readScript(
      "# a day at the harbour\n\nwait 1.5\r\n  tap 480 320\ntype héllo  you\nshot a b.png\npause\nwait 600\n"
      "resume\nquit\n",
      fault);
  ASSERT_TRUE(steps) << fault;
  EXPECT_EQ(steps->front().number, 90);
  EXPECT_EQ(frames(*steps), 90 + 4 + 36000);
  EXPECT_EQ(only(*steps, Kind::Down).at(0).where, engine::Point(480, 320));
  EXPECT_EQ(only(*steps, Kind::Type).at(0).text, "héllo  you");
  EXPECT_EQ(only(*steps, Kind::Shot).at(0).text, "a b.png");
  EXPECT_EQ(steps->back().kind, Kind::Quit);
}

TEST(Script, fingersGlideToTheirExactEnds) {
  std::string fault;
  const auto drag = readScript("drag 100 100 400 200 0.5", fault);
  ASSERT_TRUE(drag) << fault;
  const auto moves = only(*drag, Kind::Move);
  ASSERT_EQ(moves.size(), 30u);
  EXPECT_EQ(moves[14].where, engine::Point(250, 150));
  EXPECT_EQ(moves.back().where, engine::Point(400, 200));
  EXPECT_EQ(only(*readScript("drag 1 1 9 9 0", fault), Kind::Move).size(), 1u);

  const auto pinch = readScript("pinch 300 300 500 300 2 1", fault);
  ASSERT_TRUE(pinch) << fault;
  EXPECT_EQ(only(*pinch, Kind::Down, 0).at(0).where, engine::Point(300, 300));
  EXPECT_EQ(only(*pinch, Kind::Up, 0).at(0).where, engine::Point(200, 300));
  EXPECT_EQ(only(*pinch, Kind::Up, 1).at(0).where, engine::Point(600, 300));
}

TEST(Script, aLineThatIsNotUnderstoodIsNamed) {
  for (const char* line : {"jump 1", "tap 480", "tap 1 2 3", "wait", "wait long", "wait -1", "wait nan",
                           "wait 1e300", "shot", "type", "quit now", "tap 1 2x"}) {
    std::string fault;
    EXPECT_FALSE(readScript("wait 1\n" + std::string(line), fault)) << line;
    EXPECT_NE(fault.find("line 2"), std::string::npos) << fault;
  }
}
