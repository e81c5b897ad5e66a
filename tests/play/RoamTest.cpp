// Walks without a plan, for what breaks where the screens meet.
#include <gmock/gmock.h>

#include "Classes/core/I18N.h"
#include "engine/draw/Pictures.h"
#include "tests/play/Play.h"

namespace {

class Roaming : public Play {
 protected:
  void walk(int seed) {
    constexpr int kSteps = 800;
    logIn();
    roam(kSteps, seed);

    logIn();
    press("mainui_btn_setup.png");
    press("head_cancel.png");
    press("mainui_btn_attack.png");
    expect("icon_battle.png");

    EXPECT_THAT(engine::Pictures::shared().missing(), testing::IsEmpty());
    EXPECT_THAT(I18N::getInstance()->missing(), testing::IsEmpty());
    for (const char* silence : {"no effect ", "no music ", "cannot play "})
      EXPECT_FALSE(wasLogged(silence)) << silence << "(LOG=1 names the file)";
  }
};

TEST_F(Roaming, ARichPlayerBreaksNothing) { walk(1); }

TEST_F(Roaming, ANewPlayerBreaksNothing) {
  given.account = "new";
  walk(2);
}

}  // namespace
