// Cards that are used from their dialogs: what refuses them, and what they give.
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "tests/game/NetStage.h"

namespace {

// Opens card dialogs on a logged-in stage, presses their buttons as a player would and checks
// whether the dialog closes, which toast appears and what the account gains. card() makes the name
// of an item with its age, and use() drives one dialog from showing to confirming. Both tests run
// through tables of cases on one account, so a case sees what the cases before it have changed.
class Cards : public NetStage {
 protected:
  void SetUp() override {
    NetStage::SetUp();
    logIn();
    show();
  }

  std::string card(const std::string& category, const std::string& key, int daysOld = 0) const {
    // The time in the name is when the card was obtained, in seconds: seven days old means 604800
    // less than now.
    return category + "." + std::to_string(net->getTimeStamp() - daysOld * 86400) + "-" + key;
  }

  // Presses plus until the count is reached, then confirm. True when the dialog has closed.
  static bool use(SmallDialog* dialog, void (SmallDialog::*confirm)(Node*), int count = 1) {
    show(dialog);
    // Closing takes the dialog out of its parent, which could destroy it; this reference keeps it
    // alive for the question at the end.
    const RefPtr<SmallDialog> kept = dialog;
    Node* button = Node::create();
    // Handlers tell buttons apart by tag: 102 is plus and 100 confirms. The count starts at one,
    // so a count of 3 takes two presses.
    button->setTag(102);
    while (--count > 0) dialog->clickAddMinusButton(button);
    button->setTag(100);
    (dialog->*confirm)(button);
    frames(2);
    return !dialog->parent();
  }
};

}  // namespace

TEST_F(Cards, ARefusalSaysWhyAndLeavesTheDialogOpen) {
  NetAccount* account = ownAccount();
  // Room for exactly two more people: two soldiers fit, three do not.
  account->setMaxPopulation(account->getPopulation() + 2);
  account->setMaxRa(25000);
  // One card brings 10000, which makes 16000; a second would make 26000 and pass the limit of
  // 25000.
  account->setRa(6000);
  // No place for near heroes but nine for far ones, so a1 is refused and a11 is accepted.
  currentSoldierConfig(true)->setMaxNearHeroNum(0);
  currentSoldierConfig(true)->setMaxFarHeroNum(9);
  using D = SmallDialog;
  // These lambdas capture nothing, so they convert to the plain function pointer in the table.
  // That works because use() is static.
  const auto troops = [](const std::string& item, int n) {
    return use(D::createAddMinusDialog(9, item), &D::clickConfirmButton, n);
  };
  const auto resource = [](const std::string& item, int n) {
    return use(D::createUseAllCard(item, 9), &D::onMenuUseAllCard, n);
  };
  const auto hero = [](const std::string& item, int n) {
    return use(D::createUseSpecialCard(item, n), &D::confirmUseSpecialCard);
  };
  const auto overdue = [](const char* category) { return tr(category) + tr("alreadyOverdue"); };
  const struct {
    bool (*use)(const std::string&, int);
    std::string item;
    int count;
    std::string refusal;
  } cases[] = {
      {troops, card("soildercard", "c1"), 2, ""},
      {troops, card("soildercard", "c1"), 3, tr("houseNotEngough")},
      {troops, card("soildercard", "c1", 7), 1, overdue("soildercard")},
      {troops, card("heroJfBook", "b1", 30), 1, overdue("heroJfBook")},
      {hero, card("herocard", "a1"), 1, tr("maxheroNumTip")},
      {hero, card("herocard", "a11"), 1, ""},
      {hero, card("herocard", "a11", 99), 1, overdue("herocard")},
      {resource, card("rescard", "a1", 7), 1, overdue("rescard")},
      {resource, card("rescard", "a1"), 2, tr("rescardUseLimit")},
      {resource, card("rescard", "a1"), 1, ""},
  };
  currentItemConfig(true)->addItem("rescard.a1", 1, net->getTimeStamp(), 0);
  for (const auto& c : cases) {
    // The dialog must close exactly when no refusal is expected.
    EXPECT_EQ(c.use(c.item, c.count), c.refusal.empty()) << c.item << " x" << c.count;
    if (!c.refusal.empty()) {
      EXPECT_EQ(toastShown(), c.refusal) << c.item;
    }
  }
  EXPECT_EQ(account->getRa(), 16000) << "of the one resource card that was used";
}

TEST_F(Cards, VipCardsRaiseTheLevelUpToTheTop) {
  NetAccount* account = ownAccount();
  const auto cost = [](int level) {
    return json::intAt(DvConfig::shared()->getVipInfoConfig(), std::to_string(level), "needCost");
  };
  // Two cards add 1000 together. With 1001 missing the account stays one short of level 4, with
  // 1000 missing it just gets there. Two billion stops at level 10, and an account already at 11
  // is not lowered.
  const struct {
    int level, bought, levelAfter;
  } cases[] = {{0, cost(4) - 1001, 3}, {0, cost(4) - 1000, 4}, {8, 2'000'000'000, 10}, {11, 0, 11}};
  for (const auto& c : cases) {
    account->setVipLevel(c.level);
    account->setBuyGoldCoins(c.bought);
    EXPECT_TRUE(use(SmallDialog::createUseVipCard("vipcard.v3", 5), &SmallDialog::confirmUseVipCard, 2));
    EXPECT_EQ(account->getVipLevel(), c.levelAfter) << c.bought;
    EXPECT_EQ(account->getBuyGoldCoins(), c.bought + 1000);
    answered();
    Director::shared().resume();  // the server has no such cards, and its refusal halts the game
  }
  // Both cards travel in one request with their number.
  EXPECT_EQ(sent("user.useVipCard").back().params["num"], 2);
}
