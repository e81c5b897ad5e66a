// Long play leaves the game as large as it was after its first minutes. HOURS=1 plays a whole hour.
#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <lua.hpp>
#include <map>

#include "engine/base/Log.h"
#include "engine/base/ObjectWatch.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Scheduler.h"
#include "engine/script/Script.h"
#include "host/player/Screen.h"
#include "tests/play/reports/Reports.h"

extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

namespace {

using Census = std::map<std::string, long>;
constexpr char kHeap[] = "heap KB", kTextures[] = "texture Kpoints";
// The stand-in servers share the heap, and keep the records of the last battles there.
constexpr int kReplaysKept = 20, kReplayKb = 450;

// By how much a count differs from one moment to the next: walkers walk or rest, and the chat comes and goes
// in the machine's time.
long swayOf(const std::string& what) {
  const Census sways = {{kHeap, 1000},  {"script KB", 8},  {"objects", 30},      {"timers", 2},
                        {"threads", 2}, {"open files", 2}, {"AnimateAction", 6}, {"Animation", 6},
                        {"Call<>", 6},  {"Sequence", 6}};
  return sways.contains(what) ? sways.at(what) : 0;
}

long entriesOf(const char* folder) {
  return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
}

size_t heapBytes() {
  if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes();
  return mallinfo2().uordblks + mallinfo2().hblkhd;
}

class LongPlay : public Reports {
 protected:
  LongPlay() {
    watchNewObjects([this](Object* fresh) { made_.emplace_back(fresh); });
  }
  ~LongPlay() override { watchNewObjects(nullptr); }

  // Living objects, actions and textures among them, are counted by their class.
  Census census() {
    forgetSent();
    std::erase_if(made_, [](const WeakPtr<Object>& object) { return !object; });
    made_.shrink_to_fit();
    lua_State* scripts = Script::shared().state();
    lua_gc(scripts, LUA_GCCOLLECT, 0);
    Census counts = {{kHeap, heapBytes() / 1024},
                     {kTextures, texturePoints() / 1024},
                     {"objects", made_.size()},
                     {"script KB", lua_gc(scripts, LUA_GCCOUNT, 0)},
                     {"timers", Scheduler::shared().count()},
                     {"threads", entriesOf("/proc/self/task")},
                     {"open files", entriesOf("/proc/self/fd")}};
    std::printf("%4d s:", now() - start_);
    for (const auto& [what, count] : counts) std::printf("  %s %ld", what.c_str(), count);
    std::printf("\n");
    for (const Object* object : made_) ++counts[host::classOf(object)];
    return counts;
  }

  void begin() {
    makeRoomForLoot();
    army({{"c1", 6}, {"c2", 4}});
    logIn();
    watchLog(nullptr);  // the fixture would keep every line
    account_ = account();
    start_ = now();
  }

  // A round ends with the account as it began, for the way home reads that again.
  void playARound() {
    lookIntoWindows();
    chat();
    raidAndWatchIt();
    enter(enemyId(), 0, true);
    travelBy("mainui_btn_back.png");
    travelBy("alliancebattle.png");
    // When the war is over, a board with a button of its own lies over the map.
    travelBy(sees("battle.goHome") ? "battle.goHome" : "mainui_btn_back.png");
    atBuilding("bastion.b1", "action_base");
    arrive();
    editAccount([&](Json::Value& d) {
      for (const char* part : {"u", "s", "b"}) d[part] = account_[part];
    });
    travelBy("mainui_btn_back.png");
    wait(10, 0.1);
  }

  int start_ = 0;

 private:
  void atBuilding(const char* kind, const char* action) {
    press(kind);
    press(action);
  }

  long texturePoints() const {
    float area = 0;
    for (const Object* object : made_)
      if (const auto* texture = dynamic_cast<const Texture*>(object))
        area += texture->size().width * texture->size().height;
    return static_cast<long>(area);
  }

  void lookIntoWindows() {
    for (const char* button :
         {"mainui_btn_shop.png", "mainui_btn_smith.png", "mainui_btn_setup.png", "strategyIcon.png",
          "achievementIcon.png", "mainui_btn_active.png", "icon_glass.png", "RegistrationIcon.png",
          "icon_Checkpoint.png", "ArenaRankingIcon.png"}) {
      if (!canPress(button)) continue;  // the event of this button rests
      press(button);
      closeWindow();
    }
    for (const auto& [kind, action] : {std::pair{"bastion.b1", "action_alliance"},
                                       {"basement.basement", "action_info"},
                                       {"barracks.b1", "action_train"}}) {
      atBuilding(kind, action);
      closeWindow();
    }
  }

  void chat() {
    press("chatRightBtn.png");
    for (int line = 0; line < 60; ++line) server().sendChatLine(1, 10001, "Old Jory", "Anyone here?");
    type("alliance_text_input.png", "Hello");
    press("inputBtn.png");
    press("AllianceChat");
    press("chatLeftBtn.png");
  }

  void raidAndWatchIt() {
    raid();
    dropAll({"c1", "c2"});
    wait(15, 0.1);
    if (!report()) giveUp();
    awaitReport();
    travelBy("battle.goHome");
    openLog();
    press("attackLog");
    travelBy("battle.play");
    wait(15, 0.1);
    travelBy("gohome");
  }

  std::vector<WeakPtr<Object>> made_;
  Json::Value account_;
};

TEST_F(LongPlay, LeavesNothingBehind) {
  const char* hours = std::getenv("HOURS");  // after a whole one every event is in the phase where it was
  begin();
  playARound();
  Census first = census(), last;
  int rounds = 0;
  do {
    playARound();
    last = census();
  } while (++rounds < 2 || (hours && now() - start_ < 3600 * std::atoi(hours)));

  first[kHeap] += std::min(rounds, kReplaysKept) * kReplayKb;
  for (const auto& [what, count] : last) EXPECT_LE(count, first[what] + swayOf(what)) << what;
}

}  // namespace
