/*
 * Shows one card for each of three tiers and takes a press on its button through to the request
 * for a hero. doCalledRecruitHero notes the tier, mayRecruit settles the roster and turns away
 * what cannot go ahead, and the price is then paid in gold at once or in uranium by way of
 * payOrOffer. send disables all recruit buttons, and setheroValue enables them when the reply is
 * there. Prices come from the configuration and the daily counts from DvGM. Tiers count from 1,
 * but kTiers, tiers_ and isRecruitMax count from 0.
 */
#include "Classes/ui/hero/RecruitHeroNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Grades.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/HeroItemNode.h"
#include "Classes/ui/hero/HeroRules.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/base/Random.h"

namespace {

constexpr const char* kGrades[] = {"lowHero", "ordinaryHero", "intermediateHero", "advancedHero"};

// firstGrade and grades cut a run out of kGrades: tier 2 starts at 1 and names three, from
// ordinaryHero to advancedHero, while tier 3 names the last two. Their sum must not exceed the
// four entries.
constexpr struct {
  const char *title, *picture;
  float x;
  int firstGrade, grades;
} kTiers[] = {{.title = "generalrecruit",
               .picture = "UI/hero/extractCommander01.png",
               .x = 45,
               .firstGrade = 0,
               .grades = 3},
              {.title = "normalrecruit",
               .picture = "UI/hero/extractCommander02.png",
               .x = 350,
               .firstGrade = 1,
               .grades = 3},
              {.title = "advancedrecruit",
               .picture = "UI/hero/extractCommander03.png",
               .x = 655,
               .firstGrade = 2,
               .grades = 2}};

constexpr int kGoldOnlyTier = 3, kFirstCardTag = 10;
constexpr OfferLook kGoldOffer{.z = 10, .tag = 1000};

const Json::Value& offerOf(int tier) {
  return json::at(DvConfig::shared()->getHeroesConfig(), "recruit", std::to_string(tier));
}
Cost uraniumPrice(int tier) { return {Resource::rc, json::intAt(offerOf(tier), "resource", "rc")}; }
int goldPrice(int tier) { return json::intAt(offerOf(tier), "gold"); }

// How many heroes of a tier were recruited for uranium today ('c'), or may be ('m').
int limitOf(char what, int tier) {
  // Gives keys such as c1 or m2. The number has to be a string before the letter is put in front,
  // or the two would be added as integers.
  return json::intAt(DvGM::shared()->getRecruitHeroLimit(), what + std::to_string(tier));
}
std::string counterText(int tier) { return formatText("%d/%d", limitOf('c', tier), limitOf('m', tier)); }

bool refusedByLimit(int tier) {
  // The third tier never counts as full there, so the two messages are enough.
  if (!RecruitHeroNode::isRecruitMax(tier - 1)) return false;
  toast(tier == 1 ? "heroRecruit_1" : "heroRecruit_2");
  return true;
}

void closeHall() {
  if (HeroUICtrl* hall = HeroUICtrl::shared()) hall->closeMenu(nullptr);
}

// True means that the player has been sent to the shop dialog and the hall is closed, so a caller
// must stop without taking a price.
bool refusedByGold(int price) {
  if (ask(ownAccount(), &NetAccount::getGold) >= price) return false;
  openOnHud(SmallDialog::creatUICtrlJumpShop(), hud::kDialog);
  closeHall();
  return true;
}

void addPrice(Node* card, const char* icon, int amount, Point place) {
  addIcon(card, icon, place);
  addLabel(card, amount, place + Point{36, 0}, {.size = 30, .anchor = kLeftMiddle, .fit = 95});
}

}  // namespace

RecruitHeroNode* RecruitHeroNode::shared() { return OpenWindow<RecruitHeroNode>::shared(); }

bool RecruitHeroNode::isRecruitMax(int tierFromZero) {
  // A count equal to the maximum is full, so 3 of 3 stops and 2 of 3 does not. For an index other
  // than 0 and 1 the answer is false.
  return (tierFromZero == 0 || tierFromZero == 1) &&
         limitOf('c', tierFromZero + 1) >= limitOf('m', tierFromZero + 1);
}

// --- The cards

bool RecruitHeroNode::init() {
  OpenWindow<RecruitHeroNode>::set(this);
  setContentSize(kDesignArea);
  addLabel(this, tr("recruitHeroTips"), {480, 540}, {.size = 20, .anchor = kBottomMiddle, .fit = 860});
  for (int tier = 1; tier <= 3; ++tier) addCard(tier);
  // Has to follow the cards, because it goes through the buttons that addCard stores in tiers_.
  enableButtons(
      !NetAPI::shareInstance()->isUnderWay("hero.recruitHero"));  // asked for by a tab that has closed
  return true;
}

void RecruitHeroNode::addCard(int tier) {
  const auto& row = kTiers[tier - 1];
  Sprite* card = addIcon(this, "UI/hero/extractCommanderBg.png", {row.x, 80},
                         {.anchor = kBottomLeft, .z = 0, .tag = kFirstCardTag + tier - 1});
  const float middle = card->width() / 2;
  addLabel(card, tr(row.title), {middle, card->height() - 30},
           {.size = 24, .color = kPaleYellow, .fit = 240});
  const Sprite* picture = addIcon(card, row.picture, {middle, card->height() - 60}, {.anchor = {0.5f, 1}});
  addLabel(card, tr("mayrecruitHero"), {middle, picture->bounds().y - 5},
           {.size = 17, .anchor = {0.5f, 1}, .fit = 250});
  for (int i = 0; i < row.grades; ++i) {
    const int grade = row.firstGrade + i;
    // Centres the names whatever their number: three stand at -86, 0 and 86 from the middle, two
    // at -43 and 43.
    const float x = middle + 86 * (static_cast<float>(i) - static_cast<float>(row.grades - 1) / 2);
    addLabel(card, tr(kGrades[grade]), {x, 178}, {.size = 17, .color = gradeColor(grade + 1), .fit = 82});
  }

  Menu* menu = addMenu(this, 0, 1, kFirstMenuTag + tier - 1);
  // The menu belongs to the tab and not to the card, so the card's x is added to its middle.
  Button* button = addButton(menu, kYellowButton, tr("recruitHero"), {row.x + middle, 48},
                             call(this, &RecruitHeroNode::doCalledRecruitHero), {.tag = tier, .costs = true});
  button->setScale(0.82f);
  tiers_[tier - 1].button = button;

  // A player with commanders and room for uranium may choose the payment in tiers 1 and 2. On the
  // other cards a single price stands, and paysUranium, finding no tick there, decides by the
  // offer which one.
  if (hasCommanders() && tier != kGoldOnlyTier && capacityOf(ownAccount(), Resource::rc) > 0)
    addPaymentChoice(card, menu, tier);
  else if (paysUranium(tier))
    addPrice(card, "icon_rc.png", uraniumPrice(tier).amount, {100, 82});
  else
    addPrice(card, "icon_gold.png", goldPrice(tier), {100, 82});
  if (hasCommanders())
    addLabel(card, tr("recruitherojifen", json::intAt(offerOf(tier), "jf", 0)), {middle, 17},
             {.size = 18, .color = kPaleYellow, .fit = 250});
}

void RecruitHeroNode::addPaymentChoice(Node* card, Menu* menu, int tier) {
  const auto addBox = [&](int tag, float y) {
    const Point place{card->position().x + 200, y};
    // Box 1102 is uranium for tier 2 and 1202 is gold for tier 2; selectedResourceRecruit takes
    // these tags apart again.
    addButton(menu, kTickBox, "", place, call(this, &RecruitHeroNode::selectedResourceRecruit),
              {.tag = tag + tier});
    return addIcon(this, "taskOver.png", place, {.z = 2});
  };
  Tier& parts = tiers_[tier - 1];
  parts.uraniumTick = addBox(kUraniumBox, 192);
  parts.goldTick = addBox(kGoldBox, 138);
  parts.counter = addLabel(this, counterText(tier), {card->position().x + 252, 192},
                           {.size = 22, .fit = 48, .tag = kCounter + tier});
  addPrice(card, "icon_rc.png", uraniumPrice(tier).amount, {40, 112});
  addPrice(card, "icon_gold.png", goldPrice(tier), {40, 58});
  // Uranium is the first choice until today's limit is reached, then gold.
  choosePayment(tier, !isRecruitMax(tier - 1));
}

// --- How it is paid

void RecruitHeroNode::choosePayment(int tier, bool uranium) {
  tiers_[tier - 1].uraniumTick->setVisible(uranium);
  tiers_[tier - 1].goldTick->setVisible(!uranium);
}

// On a card with a choice, the visible tick is itself the record of what was chosen; no field
// repeats it. Without a choice, uranium is paid only by a player without commanders, in tier 1 or
// 2, when the offer names a resource.
bool RecruitHeroNode::paysUranium(int tier) const {
  if (const Node* tick = tiers_[tier - 1].uraniumTick) return tick->visible();
  return !hasCommanders() && tier != kGoldOnlyTier && json::has(offerOf(tier), "resource");
}

void RecruitHeroNode::selectedResourceRecruit(Node* sender) {
  const bool uranium = sender->tag() < kGoldBox;
  const int tier = sender->tag() - (uranium ? kUraniumBox : kGoldBox);
  // Gold may be chosen at any time. Uranium at its limit brings the message and leaves the ticks
  // as they are.
  if (!uranium || !refusedByLimit(tier)) choosePayment(tier, uranium);
}

// --- Recruiting

bool RecruitHeroNode::mayRecruit() {
  const SoldierConfig* army = currentSoldierConfig(true);
  // A counter exists only on cards with a choice, so the daily limit for uranium is tested on
  // those alone.
  if (!army || (tiers_[tier_ - 1].counter && paysUranium(tier_) && refusedByLimit(tier_))) return false;
  // Without an assigned roster chance picks one, and a full one is exchanged for the other. If
  // both are full, the test below refuses; an assigned roster is not exchanged.
  if (assignedRoster_.empty()) {
    roster_ = Random::between(0, 1) == 1 ? "h1" : "h2";
    if (isRosterFull(*army, roster_)) roster_ = roster_ == "h1" ? "h2" : "h1";
  }
  if (refused({{isRosterFull(*army, roster_), "maxheroNumTip"}})) return false;
  if (!paysUranium(tier_) || !refusedByStorages(uraniumPrice(tier_), "goldTurnLackRc")) return true;
  closeHall();
  return false;
}

void RecruitHeroNode::doCalledRecruitHero(Node* sender) {
  tier_ = sender->tag();
  if (!mayRecruit()) return;
  if (paysUranium(tier_)) {
    // The price is taken in recruitForUranium and not here.
    payOrOffer(uraniumPrice(tier_), this, call(this, &RecruitHeroNode::recruitForUranium), kGoldOffer);
  } else if (!refusedByGold(goldPrice(tier_))) {
    DvGM::shared()->payGoldOnUICtrl(goldPrice(tier_));
    send(hasCommanders() ? "gold" : "", false);
  }
}

void RecruitHeroNode::recruitForUranium(bool withGold) {
  const Cost price = uraniumPrice(tier_);
  // Tests everything again, since the callback may come after the player has answered an offer.
  // This can also draw another roster, and the one drawn last is the one sent.
  if (!mayRecruit() || refusedByGold(price.gold())) return;
  price.pay();
  // A recruit without commanders and without gold is sent with an empty payment type and leaves
  // the daily count alone.
  const bool counted = withGold || hasCommanders();
  send(counted ? "resource" : "", withGold);
  if (counted) countRecruit();
}

void RecruitHeroNode::send(const char* payType, bool withGold) {
  // Keeps a second request from starting before the reply; setheroValue lifts it.
  enableButtons(false);
  NetAPI::shareInstance()->recruitHero(roster_, tier_, payType, withGold);
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("c4", 1);
}

void RecruitHeroNode::countRecruit() {
  // Works on a copy, which must be set back before counterText reads the limits again: 1/3 then
  // becomes 2/3.
  Json::Value limit = DvGM::shared()->getRecruitHeroLimit();
  json::into(limit, "c" + std::to_string(tier_)) = addClamped(limitOf('c', tier_), 1);
  DvGM::shared()->setRecruitHeroLimit(limit);
  if (Label* counter = tiers_[tier_ - 1].counter) counter->setText(counterText(tier_));
}

void RecruitHeroNode::enableButtons(bool enabled) {
  for (const Tier& tier : tiers_) tier.button->setEnabled(enabled);
}

void RecruitHeroNode::setheroValue(const Json::Value& data) {
  // Drops a roster that chance picked, so getHeroType gives the assigned one again, which is empty
  // where none was set.
  roster_ = assignedRoster_;
  // Stored before the hero is presented, so getheroValue already returns this reply by then.
  reply_ = data;
  enableButtons(true);
  HeroItemNode::present(data);
}
