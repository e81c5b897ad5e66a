// From the own base into a battle and back, by taps alone.
#pragma once

#include "Classes/core/NetAccount.h"
#include "Classes/ui/battle/BattlefieldUICtrl.h"
#include "backend/Backend.h"
#include "tests/play/Numbers.h"
#include "tests/play/command/Command.h"

class Reports : public Command {
 protected:
  void openMenu() { press("mainui_btn_attack.png"); }
  void openLog() { press("icon_log.png"); }
  void travelBy(const Target& button) {
    press(button);
    arrive();
  }
  void raid() {
    openMenu();
    travelBy("loot");
  }
  void openStagesUpTo(int last) {
    editAccount([&](Json::Value& d) {
      d["ch"].clear();
      for (int stage = 1; stage <= last; ++stage) {
        Json::Value& progress = d["ch"][std::to_string(stage)] = Json::arrayValue;
        progress[0]["ra"] = progress[0]["rb"] = 100 * stage;
        progress[0]["c"] = stage;
        progress[1] = stage < last ? 1 + stage % 3 : 0;
        progress[2] = 0;
      }
    });
  }
  // Neighbours raid the player so often, and he logs in after each raid.
  void sufferRaids(int count) {
    for (int i = 0; i < count; ++i) {
      editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
      server().askNeighboursTurn();
      logIn();
    }
  }

  // Drops all units of these kinds at the grid's edge, where drops are always allowed.
  void dropAll(const Texts& kinds) {
    for (const std::string& kind : kinds) {
      choose(kind);
      for (int i = 0; left(kind) > 0 && i < 200; ++i) tap(ground(i % 9 - 4, 23));
    }
  }
  void giveUp() {
    press("battle.end");
    press("confirm");
  }
  void awaitReport(double withinSeconds = 200) {
    for (double waited = 0; waited < withinSeconds && !report(); ++waited) fight(1);
    expect("battle.goHome");
    wait(3);  // the stars fly in
  }
  static Node* report() { return Director::shared().running()->child(Hud::kReportTag); }

  struct Wealth {
    int ra, rb, rc, credit, points;
    bool operator==(const Wealth&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Wealth& w) {
      return out << w.ra << ' ' << w.rb << ' ' << w.rc << ' ' << w.credit << ' ' << w.points;
    }
  };
  static Wealth wealth() {
    const NetAccount* own = ownAccount();
    return {own->getRa(), own->getRb(), own->getRc(), own->getCredit(), own->getWarpoint()};
  }
  // Leaves the report, and finds at home what it has promised.
  void goHomeRicher() {
    const auto gain = [&](int row) { return sees(tag(row)) ? numberIn(textOf(tag(row))) : 0; };
    const Wealth had = wealth();
    const std::string vip = "+30(vip6)";  // of the rich account
    const int bonus = sees(vip) ? std::stoi(vip) : 0;
    const Wealth promised{had.ra + gain(Hud::kGainRa), had.rb + gain(Hud::kGainRb),
                          had.rc + gain(Hud::kGainRc), had.credit + gain(Hud::kGainCredit) + bonus,
                          had.points + gain(Hud::kGainPoints)};
    travelBy("battle.goHome");
    ASSERT_TRUE(game()->getCurIsPlayer());
    EXPECT_EQ(wealth(), promised);
  }
  void makeRoomForLoot() {
    editAccount(
        [](Json::Value& d) { d["u"]["ra"] = d["u"]["rb"] = 20000, d["u"]["rc"] = 0, d["u"]["protect"] = 0; });
  }
};
