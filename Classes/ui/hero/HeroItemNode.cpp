/*
 * Builds the card of a hero who has just been won and carries out the player's choice to keep or
 * sell him. present() turns a server reply into a hero, settles a card that is still open and
 * opens the new one; init() credits the points, registers the card as the open one and builds
 * portrait, tabs, skill and buttons in turn. Until keepHero() puts him into the army, the hero is
 * held by the card. The tabs and the sale button depend on whether commanders exist and on the
 * hero hall.
 */
#include "Classes/ui/hero/HeroItemNode.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/HeroRules.h"
#include "Classes/ui/hero/HeroSkill.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "engine/nodes/ColorLayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace {

enum Tab { kBasic, kCombat };

constexpr Size kCard{700, 640};
constexpr float kMiddle = kCard.width / 2, kTabWidth = 122;
constexpr int kCardPriority = -250;
constexpr IconRow kPictures[] = {
    {"UI/hero/extractCommanderInforBg_photo.png", {kMiddle, 616}, {.anchor = {0.5f, 1}, .z = 0}},
    {"UI/hero/extractCommanderInforBg_success.png", {kMiddle, 88}, {.anchor = kBottomMiddle}}};
constexpr LabelRow kLabels[] = {{"congratulation", {kMiddle, 146}, {.color = kPaleYellow, .fit = 400}},
                                {"gethero", {kMiddle, 117}, {.size = 22, .color = kPaleYellow, .fit = 400}}};

// Shows the values side by side in the field under the tabs.
void addValues(Node* view, const std::vector<std::pair<const char*, int>>& values) {
  // The width of 660 is shared out evenly: three values get 220 each, centred at x = 130, 350 and
  // 570.
  const float step = 660 / static_cast<float>(values.size());
  Point place{20 + step / 2, 361};
  for (const auto& [key, value] : values) {
    addLabel(view, titled(tr(key), amountText(value)), place, {.size = 22, .fit = step - 10});
    place.x += step;
  }
}

}  // namespace

void HeroItemNode::present(const Json::Value& data) {
  HeroModel* hero = heroFromReply(data);
  if (!hero) return;
  // A hero whose getHeroP() is 3 is reported as 2; one with 1 is not reported at all.
  if (hero->getHeroP() > 1)
    AchievementInfo::shareInstance()->setAchievemen(kAchieveHeroGrade, hero->getHeroP() - 1);
  // A second reply may come while the card of the first one is open; the server has given both heroes. The
  // shop stays open, for any further reply.
  if (HeroItemNode* before = shared()) before->keepHero();
  openOnHud(create(hero, json::intAt(data, "jf")), hud::kNewHero);
}

HeroItemNode* HeroItemNode::shared() { return OpenWindow<HeroItemNode>::shared(); }
HeroItemNode* HeroItemNode::create(HeroModel* hero, int points) { return make<HeroItemNode>(hero, points); }

bool HeroItemNode::init(HeroModel* hero, int points) {
  // The hero is checked before the points are credited, so a reply without a usable hero changes
  // nothing in the army.
  if (!hero || !Layer::init()) return false;
  if (SoldierConfig* army = currentSoldierConfig(true)) army->setJifen(addClamped(army->getJifen(), points));
  OpenWindow<HeroItemNode>::set(this);
  hero_ = hero;
  setIsPlayAction(false);
  setTouchPriority(kCardPriority, true);
  setTouchEnabled(true);

  add(ColorLayer::create(Color4{0, 0, 0, 127}));
  Node* card = addSlice(this, "UI/hero/extractCommanderInforBg.png", {170, 60, 44, 114}, kCard,
                        Director::shared().center());
  card->setScale(0.5f);
  // The card starts at half size, grows a little past its full size and settles back to 1, in 0.2
  // seconds altogether.
  card->run(act::sequence(act::scaleTo(0.12f, 1.04f), act::scaleTo(0.08f, 1)));
  card_ = card;

  addIcons(card, kPictures);
  addLabels(card, kLabels);
  addPortrait();
  addTabs();
  addSkill();
  addChoice();
  return true;
}

bool HeroItemNode::touchBegan(Touch*) {
  noteScreenAction();
  // A touch that reaches the card puts the skill tips away, which is why addSkill() sets tips_
  // even for a hero without a skill.
  tips_->setVisible(false);
  return true;
}

// --- What it shows

void HeroItemNode::addPortrait() {
  constexpr Point kCorner{270, 450};
  hero_->setStatus(kHeroStNone);  // he has no state to show yet
  addHeroIcon(card_, hero_, kHeroLvFighter, kCorner, 3);
  // Set only after the icon has been built, so that the icon is made from a hero without a state.
  hero_->setStatus(kHeroStSleep);
  playLevelUpRay(card_, kCorner + DVHeroIcon::kMiddle);
  addLabel(card_, heroName(hero_), {kMiddle, 432}, {.color = kPaleYellow, .fit = 130, .z = 3});
}

void HeroItemNode::addTabs() {
  addFrame(card_, Style::Field, {670, 50}, {kMiddle, 336}, {.anchor = kBottomMiddle, .z = 0});
  // Without commanders the card opens on the combat values, and doCalledAttItem() then refuses to
  // change the tab.
  const Tab first = hasCommanders() ? kBasic : kCombat;
  for (const Tab tab : {kBasic, kCombat}) {
    auto* button = DVAttentionMenuItem::createWithTitle(tr(tab == kBasic ? "commandBasic" : "commandCombat"),
                                                        call(this, &HeroItemNode::doCalledAttItem));
    button->setScale(kTabWidth / button->width());
    // The tab that is open at first takes the left place at x = 84, the other one x = 84 + 122 + 4
    // = 210.
    addButton(card_, button, {tab == first ? 84 : 84 + kTabWidth + 4, 410});
    // The tabs must be added in the order of the enum, because doCalledAttItem() compares their
    // index with kCombat.
    tabs_.add(button, tab == kBasic ? createBasicNode() : createCombatNode());
  }
  tabs_.select(first);
}

Node* HeroItemNode::createCombatNode() {
  Node* view = addPage(card_);
  // Life and attack are the hero's present values; the healing per minute comes from growthOf(),
  // which includes buffs and the commanders' bonus.
  addValues(view, {{"life", hero_->getLife()},
                   {"attack", hero_->getD()},
                   {"repairspeed", growthOf(hero_).healedAMinute}});
  return view;
}

Node* HeroItemNode::createBasicNode() {
  Node* view = addPage(card_);
  std::vector<std::pair<const char*, int>> values;
  // The getters are called through the member pointers of kCommanderLines, so the order of that
  // table is the order on the card.
  for (const CommanderLine& line : kCommanderLines)
    values.emplace_back(line.title, truncated((hero_.get()->*line.value)()));
  addValues(view, values);
  for (int group = 0; group < 4; ++group) {
    const float x = 24 + 165 * static_cast<float>(group);
    addIcon(view, kGroupIcons[group], {x, 277}, {.anchor = kBottomLeft});
    // The text keys count from 1 but the bonuses from 0: the third group is titled by
    // "CommandExpertise3" and reads entry 2.
    addLabel(view, titled(tr("CommandExpertise" + std::to_string(group + 1))), {x + 58, 316},
             {.size = 20, .anchor = kLeftMiddle, .fit = 100});
    addLabel(view, amountText("+%d", json::intAt(hero_->getRealtion(), group)), {x + 58, 291},
             {.size = 20, .color = kSoftGreen, .anchor = kLeftMiddle, .fit = 100});
  }
  return view;
}

void HeroItemNode::addSkill() {
  DVHeroSkillTips* tips = addSkillTips(card_, hero_, {120, 100});
  tips_ = tips;
  const Node* icon = addSkillButton(card_, hero_, {26, 180}, tips);
  // No icon means no skill, and then the strip with its text is left out too.
  if (!icon) return;
  // The strip begins 10 to the right of the icon, whose left edge is at x = 26, and opens the same
  // tips.
  Button* strip = addButton(card_, {"UI/hero/extractCommanderInforBg_order.png"}, "",
                            {icon->width() + 36, 180 + icon->height() / 2},
                            call(tips, &DVHeroSkillTips::show), {.anchor = kLeftMiddle});
  addLabel(strip, titled(tr("skill"), skillText(hero_)), {14, strip->height() / 2},
           {.anchor = kLeftMiddle, .fit = strip->width() - 28});
}

void HeroItemNode::addChoice() {
  // Where commanders exist, selling needs a hero hall; without the sale button the other one moves
  // to the middle.
  const bool maySell = !hasCommanders() || ownsBuilding("herohall");
  if (maySell)
    addButton(card_, kYellowButton, tr("conversionsoul"), {200, 54},
              call(this, &HeroItemNode::conversionSoul));
  addButton(card_, kYellowButton, tr("besurerecruit"), {maySell ? 500 : kMiddle, 54},
            call(this, &HeroItemNode::recruitHero));
}

// --- Buttons

void HeroItemNode::doCalledAttItem(Node* sender) {
  const int tab = tabs_.indexOf(sender);
  if (!hasCommanders()) return toast("waitForOpen");
  // This is only a hint: the combat tab is opened all the same.
  if (tab == kCombat) toast("herohalltips");
  tabs_.select(tab);
}

// The card stays open behind the question. The question has a slot of its own, from which
// keepHero() can remove it.
void HeroItemNode::conversionSoul() { replaceOnHud(askToSell(hero_), hud::kCancelDialog); }

void HeroItemNode::recruitHero() {
  if (RecruitHeroType_ >= 2) return closeMenu(nullptr);
  // The shop is closed here and not in keepHero(), because present() calls that too and needs the
  // shop to stay open.
  if (ShopUICtrol* shop = ShopUICtrol::shared()) shop->closeMenu(nullptr);
  keepHero();
}

void HeroItemNode::keepHero() {
  removeFromHud(hud::kCancelDialog);  // a question about selling him is void
  // The hero has to be in the army before the open list is refreshed, or the list would be drawn
  // without him.
  if (SoldierConfig* army = currentSoldierConfig(true)) army->insertHero(hero_);
  refreshOpenHeroList();
  closeMenu(nullptr);
}
