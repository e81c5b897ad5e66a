/*
 * Fills the item bubbles with texts and, for the bag, carries out the use of an item. A key is
 * parsed into an ItemKey, whose kind selects the name, the effect text and later the action. The
 * bag's tip keeps the key as text and parses it again on the press, so ownership and expiry are
 * judged at that moment. Some items are used at once, while others open a dialog over the running
 * scene. Checks that can refuse come before anything is spent.
 */
#include "Classes/ui/shop/ItemTips.h"

#include <algorithm>

#include "Classes/core/Constants.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/events/DVChestUIController.h"
#include "Classes/ui/hero/HeroRules.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "engine/scene/Director.h"

namespace {

constexpr Size kNarrowTip{293, 225}, kWideTip{370, 225};

// The hero cards that draw a hero; any other names one.
constexpr struct Draw {
  const char *type, *roster, *grade;
} kDraws[] = {{"a1", "h1", "generalrecruit"},  {"a2", "h1", "normalrecruit"},
              {"a3", "h1", "advancedrecruit"}, {"a11", "h2", "generalrecruit"},
              {"a12", "h2", "normalrecruit"},  {"a13", "h2", "advancedrecruit"}};

// Gives null for any key that is not a herocard, even if its type matches a row, so callers can
// use the result as the test for a drawing card.
const Draw* drawOf(const ItemKey& key) {
  const Draw* found = std::ranges::find_if(kDraws, [&](const Draw& draw) { return key.type == draw.type; });
  return key.kind != "herocard" || found == std::end(kDraws) ? nullptr : found;
}

// --- Texts

std::string nameOf(const ItemKey& key) {
  if (const Draw* draw = drawOf(key)) return tr(key.kind) + " (" + tr(draw->grade) + ")";
  return tr(key.isCard() ? key.kind : key.text);
}

// "h101" is the golden "c101".
std::string troopName(const std::string& troop) {
  if (troop.find('h') == std::string::npos) return tr("soldiers.name." + troop);
  return tr("soildergoldcard") + " " + tr("soldiers.name.c" + troop.substr(1));
}

std::string effectOfCard(const Card& card) {
  const int points = json::intAt(card.row(), "jf", 0);
  const std::string unit = json::textAt(card.row(), "t");
  if (card.kind == "soildercard") return tr("soldierCardUsed", troopName(unit));
  if (card.kind == "missilecard") return tr("soldierCardUsed", tr("missile.name." + unit));
  if (card.kind == "heroJfBook") return tr("heroJfBookUsed", points);
  if (card.kind == "herocard")
    return card.type.find('o') == std::string::npos ? tr("heroCardUsed." + card.type, points)
                                                    : tr("heroCardUsed.oAll", tr("heroName_" + card.type));
  // What remains are resource cards. The second letter of a resource's key is sought in the card's
  // type, and the first match in the order of kResources wins, so that order matters if a type
  // contains several of these letters.
  for (Resource resource : kResources)
    if (const char* name = keyOf(resource); card.type.find(name[1]) != std::string::npos)
      return tr("rescardUsed", json::intAt(card.row(), "resource", name),
                tr(std::string("resource.") + name));
  return "";
}

// Cards and buffs are sorted out first, as they need no amount from the item config. Without that
// config the amount is 0. The division by 24 for "protect" is whole: 48 gives 2, and 36 gives 1.
std::string effectOf(const ItemKey& key) {
  if (key.isCard()) return effectOfCard(Card(key));
  if (key.isBuff()) return tr("buff.desc");
  if (key.kind == "rename") return tr("renameTips");
  if (key.name == "randDiamond" || key.name == "credit") return tr("user." + key.name + ".desc");
  if (key.kind == "heroXpBook")
    return tr("getxp", json::intAt(DvConfig::shared()->getConfig(), key.kind, key.name, "xp"));
  const ItemConfig* items = currentItemConfig(true);
  const int amount = items ? items->getpPropAddValue(key.kind, key.name) : 0;
  if (key.kind == "protect") return tr("protectUsed", amount / 24);
  if (key.kind == "order") return tr("orderUsed", amount);
  if (key.kind == "magic") return tr("magicUsed", amount);
  return key.kind == "vipcard" ? tr("vipcardUsed", amount) : "";
}

// --- Parts

DVLabel* addLine(Node* tip, Point place, float size, Color color) {
  return addLabel(tip, "", place, {.size = size, .color = color, .anchor = {0, 0}, .fit = tip->width() - 44});
}

// The margin is 22 on both sides, so a tip 370 wide leaves 326 for the text. The label is anchored
// at mid-height, which keeps one line and several lines centred on the same spot.
DVLabel* addEffectLine(Node* tip) {
  DVLabel* label = addLabel(tip, "", {22, 122},
                            {.size = 22, .color = kPaleYellow, .anchor = {0, 0.5f}, .align = Align::Left});
  label->fitInto({tip->width() - 44, 54});
  return label;
}

// Gives the button's text.
DVLabel* addTipButton(Menu* menu, Callback<Node*> action) {
  return addButtonText(addButton(menu, kOrangeButton, "", {145, 37}, std::move(action), {.costs = true}),
                       tr("use"), 22, kWhite);
}

// --- Use

void openOverAll(Node* dialog) {
  if (Scene* scene = Director::shared().running()) scene->add(dialog, 100);
}

// A drawn hero needs a home, and a place in it.
bool refuseDraw(const Draw& draw) {
  // Without an army config the draw is refused with no message. Otherwise needsCentre picks which
  // building is asked for, so at most one of the first two conditions can hold.
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return true;
  const bool near = draw.roster == std::string("h1"),
             needsCentre = DvGM::shared()->getCommandCenterMaxLv() >= 1;
  return refused({{needsCentre && !ownsBuilding("commandCenter"), "herocardusec1Tips"},
                  {!needsCentre && !ownsBuilding("herohall", draw.roster),
                   near ? "herocarduseh1Tips" : "herocarduseh2Tips"},
                  {isRosterFull(*army, draw.roster), "maxheroNumTip"}});
}

// How many cards lead to the top level. More would be used for nothing.
int usefulVipCards(const ItemKey& key) {
  // Rounds up: with 250 missing and 100 per card, 1 + 249 / 100 gives 3 cards. The result is 0 at
  // the top level, and also when a card is worth nothing, which keeps the division from a zero.
  const ItemConfig* items = currentItemConfig(true);
  const Json::Value& top =
      json::get(DvConfig::shared()->getVipInfoConfig(), std::to_string(VipInfo::kTopLevel));
  const int missing = addClamped(json::intAt(top, kNeedCost), -int64_t{ownAccount()->getBuyGoldCoins()});
  const int each = items ? items->getpPropAddValue(key.kind, key.name) : 0;
  return missing > 0 && each > 0 ? 1 + (missing - 1) / each : 0;
}

void useVipCards(const ItemKey& key) {
  // The dialog gets the smaller of the useful and the owned number: 3 useful and 5 owned give 3.
  const int useful = usefulVipCards(key);
  if (!refused({{useful < 1, "maxviplevel"}}))
    openOverAll(SmallDialog::createUseVipCard(key.text, std::min(useful, ownedCount(key))));
}

// The request goes out first, then the running buff and the number owned are changed locally. No
// answer is looked at here, and the caller has to check beforehand that one is owned.
void useBuff(const ItemKey& key) {
  NetAPI::shareInstance()->useBufferWithInfo(key.kind, key.name);
  cheer("specialCardUseSuccessful", tr(key.text));
  if (DVBuffInfo* buffs = currentBuffInfo(true)) buffs->userBuffInfo(key.kind, key.name);
  PropertyModel::orEmpty()->usePropertyByInfo(key.text, 1);
}

}  // namespace

// --- A gem

bool DiamondTips::init(Node*) {
  initStyle(this, Style::Field, kNarrowTip);
  name_ = addLine(this, {22, 168}, 26, kPaleBlue);
  level_ = addLine(this, {22, 130}, 22, kPaleBlue);
  bonus_ = addLine(this, {22, 82}, 22, kPaleYellow);
  actionMenu_ = addMenu(this, priority::kScrollView);
  itemLabel_ = addTipButton(actionMenu_, call(this, &DiamondTips::doButtonAciton));
  return true;
}

// The name carries the level, as in "d2-3", and a name without one counts as level 1. For
// kDiamondInBag the button keeps the caption it has, which is "use" from init unless an earlier
// call changed it.
void DiamondTips::setInfoWithInfo(const std::string& name, kDiamondpTipType type) {
  const ItemKey key("diamond", name);
  const ItemConfig* items = currentItemConfig(true);
  const int level = json::toInt(key.level);
  name_->setText(tr(key.plain()));
  level_->setText(tr("levelNum", level));
  bonus_->setText(tr(key.plain() + ".propname") +
                  formatText("+%0.1f%%", items ? items->getDiamondAddValue(key.type, level) : 0));
  if (type != kDiamondInBag) itemLabel_->setText(tr(type == kDiamondToSet ? "MosaicDiamond" : "takeOff"));
}

// --- A prize

bool DVSimplePropTips::init(Node*) {
  initStyle(this, Style::Field, kNarrowTip);
  name_ = addLine(this, {25, 148}, 20, kPaleBlue);
  effect_ = addEffectLine(this);
  return true;
}

void DVSimplePropTips::setPropWithName(const std::string& text) {
  const ItemKey key(text);
  name_->setText(nameOf(key));
  effect_->setText(effectOf(key));
}

bool DVSimpleTouchNode::init() {
  setTouchPriority(-210, true);
  setTouchEnabled(true);
  return true;
}

// The picture must contain the point and also be reachable there. A miss hides the window's tip
// and returns false, so this node does not claim the touch.
bool DVSimpleTouchNode::touchBegan(Touch* touch) {
  DVChestUIController* window = DVChestUIController::shared();
  if (!window) return false;
  const Node* picture = child(kPicture);
  const bool hit = picture && picture->contains(touch->location) && picture->reachable(touch->location);
  hit ? window->showTips(getCateName(), touch->location) : window->hideTips();
  return hit;
}

// --- An item of the bag

bool DVPropTips::init(ShopUICtrol* target) {
  initStyle(this, Style::Field, kWideTip);
  target_ = target;
  name_ = addLine(this, {25, 153}, 26, kPaleBlue);
  effect_ = addEffectLine(this);
  warning_ = addLine(this, {25, 65}, 20, kSoftRed);
  actionMenu_ = addMenu(this, priority::kScrollView);
  buttonLabel_ = addTipButton(actionMenu_, call(this, &DVPropTips::doButtonAciton));
  return true;
}

// The cast holds because init is the only place that sets target_ and it takes a ShopUICtrol. The
// result is null once the shop is gone, so it has to be tested before use.
ShopUICtrol* DVPropTips::shop() const { return static_cast<ShopUICtrol*>(target_.get()); }

// An expired card that is not yet put aside shows the out-of-date warning but still has the "use"
// button; useCard then turns it down. Only a card put aside gets the button to throw it away.
void DVPropTips::setPropWithName(const std::string& text) {
  key_ = text;
  const ItemKey key(text);
  const int left = key.isCard() ? Card(key).timeLeft() : 0;
  name_->setText(nameOf(key));
  effect_->setText(effectOf(key));
  warning_->setText(!key.isCard() ? ""
                    : left > 0    ? tr("timeLeft") + shortDurationText(left)
                                  : tr("soildierCardOutDate"));
  buttonLabel_->setText(tr(key.isCard() && Card(key).putAside() ? "soildierCardThrow" : "use"));
  // These two are used where they are needed: on the experience bar and among the commanders.
  actionMenu_->setVisible(key.kind != "rename" && key.kind != "heroXpBook");
}

// A refusal in the first test leaves the tip open. After that the tip is hidden before anything
// else happens, so a second press finds it invisible and does nothing. Cards put aside branch off
// before the count is read, because they are thrown away and never used. Only throwing away and
// using a buff close the shop from here.
void DVPropTips::doButtonAciton(Node* sender) {
  const ItemKey key(key_);
  if (!visible() || !shop() || (key.isBuff() && refuseLongBuff(key.kind))) return;
  setVisible(false);
  if (key.isCard() && Card(key).putAside()) {
    Card(key).throwAway();
    return shop()->closeMenu(sender);
  }
  // The number may have dropped since the tip was filled, so it is read again.
  if (ownedCount(key) < 1) return;
  if (key.isCard()) return useCard(Card(key));
  if (key.kind == "vipcard") return useVipCards(key);
  if (!key.isBuff()) return ShopUICtrol::uesPropByName(key_, 1);
  useBuff(key);
  shop()->closeMenu(sender);
}

// The conditions for drawing a hero and for the book come before the expiry test, so an expired
// card can first be refused for a missing building. Missile cards are then used at once, one per
// press. The rest open a dialog: hero cards one at a time, the others with the number owned.
void DVPropTips::useCard(const Card& card) {
  if (const Draw* draw = drawOf(card); draw && refuseDraw(*draw)) return;
  if (refused({{card.kind == "heroJfBook" && !ownsBuilding("commandCenter"), "herocardusec1Tips"}}) ||
      card.refuseExpired())
    return;
  if (card.kind == "missilecard") return useMissileCard(card);
  const int count = ownedCount(card);
  openOverAll(card.kind == "herocard"  ? SmallDialog::createUseSpecialCard(key_, 1)
              : card.kind == "rescard" ? SmallDialog::createUseAllCard(key_, count)
                                       : SmallDialog::createAddMinusDialog(count, key_));
}

// The limit is tested before the card is spent: with 5 of 5 missiles the player keeps the card and
// sees a toast. If the card cannot be used, nothing is granted. The account's total and the army's
// stock of this missile must grow together, or the limit would no longer match what the army
// holds.
void DVPropTips::useMissileCard(const Card& card) {
  NetAccount* account = shownAccount();
  SoldierConfig* army = shownSoldierConfig();
  if (!account || !army) return;
  if (account->getMissileNumber() >= account->getMaxMissileNumber()) return toast("missilecardUseLimit");
  if (!ShopUICtrol::useInShopTimeAllCard(card, 1)) return;
  const std::string missile = json::textAt(card.row(), "t");
  account->setMissileNumber(account->getMissileNumber() + 1);
  army->addMissileWithName(missile, 1);
  cheer("missilecardUsedTip", 1, tr("missile.name." + missile));
}
