// Fingers that are faster than the eye.
#include "Classes/ui/army/ArmyKind.h"
#include "engine/scene/Touches.h"
#include "tests/play/hero/Heroes.h"

namespace {

// Taps faster than a player can react and counts what that buys. tapQuickly keeps finger 0 down
// for 0.05 s and up for 0.1 s, so two taps take 0.3 s, and then lets 0.4 s pass. One test wants
// the second tap to be ignored by a page that the first has opened; the other wants ten taps on an
// open page to count in full.
class QuickTaps : public Heroes {
 protected:
  void tapQuickly(Point where, int times) {
    for (; times > 0; --times) {
      Touches::shared().began(0, where), wait(0.05);
      Touches::shared().ended(0, where), wait(0.1);
    }
    wait(0.4);
  }
};

TEST_F(QuickTaps, TheSecondBuysNothingOnThePageThatTheFirstHasOpened) {
  const Point research = designOrigin() + Point{650, 110};
  roster({{101, "o1"}});
  editAccount([](Json::Value& d) {
    for (Json::Value& troop : d["s"]) troop["level"] = 1;
    d["fun"]["changename"]["c"] = 0;
  });
  logIn();
  const struct {
    const char* request;
    std::function<Point()> open;  // returns where the first tap goes
  } kPurchases[] = {
      {"user.trainSoilder",
       [&] {
         press("techcenter.tc1"), press("action_research");
         return research;
       }},
      {"hero.startUpgrade",
       [&] {
         openHall(), press("hero_attr");
         return placeOf("resourceupgrade");
       }},
      {"fun.changeUserName",
       [&] {
         press("mainui_bar_xp_up.png"), type("name_input_box.png", "Ada");
         return placeOf("confirm");
       }},
  };
  for (const auto& [request, open] : kPurchases) {
    const Point place = open();
    tapQuickly(place, 2);
    shot(std::string("QuickTaps/") + request);
    EXPECT_TRUE(sent(request).empty()) << request;
    // The same place after the pause: this tap must buy, which proves that the button does lie
    // there and that the empty list above was no miss.
    tap(place), wait(0.5);
    EXPECT_EQ(sent(request).size(), 1u) << request;
    while (canPress(kClose)) closeWindow();
  }
  expectNothingLost();
}

TEST_F(QuickTaps, AnOpenPageSellsAsFastAsTheyCome) {
  editAccount(sendArmyAway);
  logIn();
  press("barracks.b1"), press("action_train");
  const int before = ownAccount()->getRb(), price = ArmyKind::named("c1").unitCost();
  tapQuickly(placeOf("c1_n.png"), 10);
  EXPECT_EQ(ownAccount()->getRb(), before - 10 * price);
}

}  // namespace
