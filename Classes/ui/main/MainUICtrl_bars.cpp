// The bars along the top and the sides, and the values in them.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/main/HudCounter.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"

namespace {

using namespace hud;
using Action = void (MainUICtrl::*)();

// Row 0 has its middle 41 below the top edge, row 1 is at 106 and row 2 at 171.
constexpr float kTopRow = 41, kRowStep = 65;  // from the top of the window
constexpr float kMiddle = 25;                 // of a bar's height
constexpr float kResourceBarWidth = 150, kShortBarWidth = 170;

// The tags of the parts in a bar.
enum Part {
  // setText looks for the bar first and then for the part inside it, so a tag has to be unique
  // within its bar.
  kLevelBadge = 156,
  kLevel = 21,
  kXp = 25,
  kName = 22,
  kXpFill = 20,
  kGold = 28,
  kCredit = 27,
  kShield = 53,
  kBuilders = 111,
  kWarPoints = 112,
  kContribution = 175,
  kVipButton = 143,
};

// The order of the rows counts: setMaxRa, setMaxRb and setMaxRc pick theirs by index, and
// layOutResourceBars with a count of 2 leaves out the last one, which must be rc.
constexpr struct ResourceBar {
  Resource resource;
  int tag, fill, amount, caption, capacity;  // tags: of the bar, and of the parts in it
  Action buy;
} kResourceBars[] = {{.resource = Resource::ra,
                      .tag = kRaBar,
                      .fill = 15,
                      .amount = 11,
                      .caption = 1090,
                      .capacity = 109,
                      .buy = &MainUICtrl::jumpBuyResourceRa},
                     {.resource = Resource::rb,
                      .tag = kRbBar,
                      .fill = 16,
                      .amount = 12,
                      .caption = 1100,
                      .capacity = 110,
                      .buy = &MainUICtrl::jumpBuyResourceRb},
                     {.resource = Resource::rc,
                      .tag = kRcBar,
                      .fill = 148,
                      .amount = 147,
                      .caption = 150,
                      .capacity = 149,
                      .buy = &MainUICtrl::jumpBuyResourceRc}};

// The bars at the right edge have their sign at the right end, the others at the left.
constexpr struct ShortBar {
  // Rows count downwards from the top and separately for each side. On the left, row 0 belongs to
  // the experience bar, so the short bars there begin at 1.
  int tag, row;
  bool atRight = false;
  const char *icon, *caption;
  int value;  // the tag of the label with the number
  float valueX;
} kShortBars[] = {{.tag = kGoldBar,
                   .row = 0,
                   .atRight = true,
                   .icon = "icon_gold.png",
                   .caption = "gold",
                   .value = kGold,
                   .valueX = 45},
                  {.tag = kCreditBar,
                   .row = 1,
                   .atRight = true,
                   .icon = "icon_credit.png",
                   .caption = "credit",
                   .value = kCredit,
                   .valueX = 45},
                  {.tag = kShieldBar,
                   .row = 2,
                   .atRight = true,
                   .icon = "icon_protect.png",
                   .caption = "protect",
                   .value = kShield,
                   .valueX = 34},
                  {.tag = kBuildersBar,
                   .row = 1,
                   .icon = "icon_worker.png",
                   .caption = "exWorker.2",
                   .value = kBuilders,
                   .valueX = 85},
                  {.tag = kWarPointBar,
                   .row = 2,
                   .icon = "icon_score.png",
                   .caption = "score",
                   .value = kWarPoints,
                   .valueX = 85}};

constexpr ButtonLook kAddButton{"btn_add.png", "btn_add_selected.png"};
constexpr ButtonLook kRankingButton{"icon_glass.png", "icon_glass_selected.png"};

// The layers within a bar are: fill at 2, the button's picture at 3, the number and the sign's
// round plate at 4, the sign itself at 5. A number below 4 would vanish behind the button.
DVLabel* addValue(Node* bar, const std::string& text, Point place, float room, int tag) {
  return addLabel(bar, text, place, {.size = 17, .anchor = kLeftMiddle, .fit = room, .z = 4, .tag = tag});
}

void addCaption(Node* bar, const std::string& text, float x, float room, int tag = -1) {
  addLabel(bar, text, {x, 47}, {.size = 16, .anchor = {0, 0}, .fit = room, .tag = tag});
}

// Anchored at its left middle, so the scale stretches it to the right and x stays the left end.
ProgressBar* addFill(Node* bar, float x, Point scale, int tag) {
  auto* fill = ProgressBar::create(addIcon(Node::create(), "UI/progress_blue.png", {}));
  fill->setAnchor(kLeftMiddle);
  fill->setPosition(x, kMiddle + 5);
  fill->setScale(scale.x, scale.y);
  bar->add(fill, 2, tag);
  return fill;
}

void addSign(Node* bar, const std::string& icon, float x, float scale = 1) {
  addIcon(bar, "icon_round.png", {x, kMiddle}, {.z = 4});
  addIcon(bar, icon, {x, kMiddle + 3}, {.scale = scale, .z = 5});
}

}  // namespace

// Keeps the map's bubbles from mingling with the top row. Its soft sides lie outside the window.
void MainUICtrl::addTopShade() {
  Sprite* shade = addIcon(this, "mainui_top_shade.png", {width() / 2, height() + 2},
                          {.anchor = {0.5f, 1}, .z = 0, .tag = kTopShade});
  // The shade is 1.2 times as wide as the window: with a width of 960 it spans 1152, so 96 lie
  // outside on each side. The max keeps a picture without width from causing a division by zero.
  shade->setScaleX(1.2f * width() / std::max(shade->width(), 1.0f));
}

bool MainUICtrl::hasCounterOver(const Rect& area) const {
  constexpr float kTopRowHeight = 70, kCaptionHeight = 20;
  // The top 70 units count as taken across the whole width, whatever is visible there. With a
  // height of 640, any area reaching above 570 is refused at once.
  if (area.top() > height() - kTopRowHeight) return true;
  return std::ranges::any_of(kShortBars, [&](const ShortBar& row) {
    const Node* bar = child(row.tag);
    // A missing bar gives an empty rectangle here and is ruled out by the test below, as is a
    // hidden one. The height grows by 20 because the caption stands above the bar's own bounds.
    Rect taken = bar ? bar->bounds() : Rect{};
    taken.height += kCaptionHeight;
    return bar && bar->visible() && !taken.intersection(area).empty();
  });
}

void MainUICtrl::addResourceBars() {
  // Indexed by the value of Resource, so ra, rb and rc must be 0, 1 and 2 there. Another order
  // would join a counter to the wrong bar.
  RefPtr<HudCounter>* counters[] = {&ra_, &rb_, &rc_};
  for (const ResourceBar& row : kResourceBars) {
    // The x of 0 is only a start; layOutResourceBars moves the bars once all three exist.
    Sprite* bar = addIcon(this, "mainui_bar_res_black.png", {0, height() - kTopRow},
                          {.anchor = kLeftMiddle, .tag = row.tag});
    addSign(bar, iconOf(row.resource), 10);
    Node* buy = addButton(bar, {"mainui_bar_res_up.png"}, "", {0, kMiddle}, call(this, row.buy),
                          {.anchor = kLeftMiddle, .z = 3});
    addIcon(buy, "mainui_bar_plus.png", {134, 29.5f});
    addCaption(bar, "Max:", 30, 38, row.caption);
    addCaption(bar, "0", 70, 80, row.capacity);
    auto* counter =
        HudCounter::create(addValue(bar, "0", {42, kMiddle + 4}, 76, row.amount),
                           addFill(bar, 20, {(kResourceBarWidth - 30) / 128, 23 / 17.0f}, row.fill));
    // Each counter joins its number to its fill and is kept in a member as well as in the tree, so
    // that setRa, setRb and setRc can reach it directly.
    add(*counters[static_cast<int>(row.resource)] = counter);
  }
  layOutResourceBars(width() - 180, 3);
  // Stays hidden until setMaxRc finds that the account can hold this resource.
  showOnHud(kRcBar, false);
}

void MainUICtrl::layOutResourceBars(float rightEnd, int count) {
  constexpr float kLeftEnd = 250;
  // The free space is split evenly, with a gap before, between and after the bars. With rightEnd
  // 780 and three bars it is (780 - 250 - 450) / 4 = 20, which puts them at 270, 440 and 610. For
  // three bars a rightEnd below 700 makes the gap negative and they overlap.
  const float gap = (rightEnd - kLeftEnd - count * kResourceBarWidth) / (count + 1);
  for (int i = 0; i < count; ++i)
    child(kResourceBars[i].tag)
        ->setPosition(kLeftEnd + gap + i * (kResourceBarWidth + gap), height() - kTopRow);
}

void MainUICtrl::addExperienceBar() {
  // The backdrop is a child of the HUD and not of the bar, so it has a tag of its own and must be
  // hidden separately, as kNotAway does.
  addIcon(this, "UI/name_bg.png", {40, height() - 11}, {.anchor = kLeftMiddle, .tag = kNameBackdrop});
  Sprite* bar = addIcon(this, "mainui_bar_xp_black.png", {15, height() - kTopRow},
                        {.anchor = kLeftMiddle, .z = 2, .tag = kXpBar});
  addIcon(bar, levelIconFrame(""), {20, kMiddle + 5}, {.z = 4, .tag = kLevelBadge});
  addLabel(bar, "", {20, kMiddle + 5}, {.size = 28, .fit = 38, .z = 5, .tag = kLevel});
  addText(bar, "", {115, 46},
          {.size = 16, .anchor = {0.5f, 0}, .fit = 143, .z = 3, .tag = kName, .outlined = true});
  // The whole bar is the button: a click anywhere on it offers to change the name.
  addButton(bar, {"mainui_bar_xp_up.png"}, "", {0, kMiddle}, call(this, &MainUICtrl::showWriteNamePanel),
            {.anchor = kLeftMiddle, .z = 3});
  add(xp_ = HudCounter::create(addValue(bar, "0", {70, kMiddle + 4}, 100, kXp),
                               addFill(bar, 10, {163 / 128.0f, 23 / 17.0f}, kXpFill)));
}

void MainUICtrl::addShortBars() {
  for (const ShortBar& row : kShortBars) {
    // Bars on the left start 5 units outside the window, so their left end is cut off by the edge.
    const Point place{row.atRight ? width() - 180 : -5, height() - kTopRow - row.row * kRowStep};
    Sprite* bar = addIcon(this, "mainui_bar_short.png", place, {.anchor = kLeftMiddle, .tag = row.tag});
    addSign(bar, row.icon, row.atRight ? kShortBarWidth - 33 : 35);
    // The room runs from valueX to 110 on the right side and to 138 on the left. Gold gets 110 -
    // 45 = 65 units and ends before its sign, whose middle is at 137; the builders get 138 - 85 =
    // 53.
    addValue(bar, "0", {row.valueX, kMiddle + 4}, (row.atRight ? 110 : 138) - row.valueX, row.value);
    addCaption(bar, tr(row.caption), row.atRight ? 30 : 66, row.atRight ? 88 : 104);
  }
  // The button goes to the end of the bar that the sign leaves free.
  const Point left{10, kMiddle + 3}, right{kShortBarWidth - 10, kMiddle + 3};
  // The tag is more than a name here: jumpShop reads it as the block to open.
  addButton(child(kGoldBar), kAddButton, "", left, call(this, &MainUICtrl::jumpShop),
            {.tag = kTreasureBlock});
  addButton(child(kShieldBar), kAddButton, "", left, call(this, &MainUICtrl::jumpShop), {.tag = kItemBlock});
  addButton(addMenu(child(kBuildersBar), 0, 2, kAddBuilderMenu), kAddButton, "", right,
            call(this, &MainUICtrl::jumpShopWithWorker), {.tag = kAddBuilderButton});
  addButton(addMenu(child(kWarPointBar), 0, 2, kRankingMenu), kRankingButton, "", right,
            call(this, &MainUICtrl::doRankingMenu));
}

// Not part of init, so the bar is missing until this is called; setAllianceCsv has no effect
// before that.
void MainUICtrl::addContributionBar(int amount) {
  Sprite* bar = addIcon(this, "mainui_bar_short.png", {375, height() - 43},
                        {.anchor = kLeftMiddle, .tag = kContributionBar});
  addSign(bar, "UI/skill/csv.png", 35, 0.6f);
  addValue(bar, amountText(amount), {70, kMiddle + 4}, 88, kContribution);
  addCaption(bar, tr("AllianceSkillText_DONATE_VALUE"), 60, 140);
}

void MainUICtrl::setText(int bar, int label, const std::string& text) {
  // A bar or label that is not there is passed over silently, so values may arrive for bars this
  // HUD does not have.
  if (auto* shown = child(bar) ? child(bar)->child<Label>(label) : nullptr) shown->setText(text);
}

void MainUICtrl::setUserName(const std::string& name) { setText(kXpBar, kName, name); }
void MainUICtrl::setCredit(int credit) { setText(kCreditBar, kCredit, amountText(credit)); }
void MainUICtrl::setWarPoint(int points) { setText(kWarPointBar, kWarPoints, amountText(points)); }
void MainUICtrl::setAllianceCsv(int amount) { setText(kContributionBar, kContribution, amountText(amount)); }
// Needs the counters that addResourceBars creates, and unlike setText does not test for them, so
// it must not be called before init.
void MainUICtrl::setRa(int amount, float percent) { ra_->set(amount, percent); }
void MainUICtrl::setRb(int amount, float percent) { rb_->set(amount, percent); }
void MainUICtrl::setRc(int amount, float percent) { rc_->set(amount, percent); }
void MainUICtrl::setMaxRa(int cap) { setText(kRaBar, kResourceBars[0].capacity, amountText(cap)); }
void MainUICtrl::setMaxRb(int cap) { setText(kRbBar, kResourceBars[1].capacity, amountText(cap)); }

void MainUICtrl::setMaxRc(int cap) {
  setText(kRcBar, kResourceBars[2].capacity, amountText(cap));
  // Whether the bar shows depends on the own account's capacity and not on `cap`, which only goes
  // into the label.
  const bool holdsUranium = capacityOf(ownAccount(), Resource::rc) > 0;
  // The other bars move when the third comes or goes. In a window 960 wide, two bars get a gap of
  // (790 - 250 - 300) / 3 = 80 and stand at 330 and 560.
  layOutResourceBars(width() - kShortBarWidth, holdsUranium ? 3 : 2);
  showOnHud(kRcBar, holdsUranium);
}

void MainUICtrl::setLevelPercentAndXp(int level, float percent, int xp) {
  setText(kXpBar, kLevel, std::to_string(level));
  xp_->set(xp, percent);
}

void MainUICtrl::setLevelIconType(const std::string& type) {
  if (auto* badge = child(kXpBar)->child<Sprite>(kLevelBadge)) badge->setFrame(levelIconFrame(type));
}

void MainUICtrl::setUserGold(int gold) {
  // In the alliance base the caller's number is replaced by the own account's gold.
  if (DvGM::shared()->getIsAlliance()) gold = ask(ownAccount(), &NetAccount::getGold);
  setText(kGoldBar, kGold, amountText(gold));
}

void MainUICtrl::setProtect(int endTime) {
  // Worked out once per call, so the text only counts down if this is called again. An end that is
  // past or exactly now leaves nothing above 0 and gives the text for no protection.
  const int left = secondsUntil(endTime);
  setText(kShieldBar, kShield, left > 0 ? shortDurationText(left) : tr("noProtect"));
}

void MainUICtrl::setWorkers() {
  // The two numbers come from different lookups: the busy workers from the body shown, the total
  // from currentBody(true). With 5 workers, 2 of them free, in both, the text is 3/5. With no
  // workers to ask on the shown body, busy is 0.
  const DVWorkerSystem* here = ask(shownBody(), &BaseBody::getWorkers);
  const int busy = here ? here->workerCount() - here->freeWorkerCount() : 0;
  const int all = ask(ask(currentBody(true), &BaseBody::getWorkers), &DVWorkerSystem::workerCount);
  setText(kBuildersBar, kBuilders, std::to_string(busy) + "/" + std::to_string(all));
}

void MainUICtrl::setVipLevel(int level) {
  // Removed first, so repeated calls do not stack buttons. If the level has no picture, the HUD is
  // left without one.
  remove(kVipMenu);
  const std::string picture = getVipPicNameByLevel(ownVipLevel());
  if (picture.empty()) return;
  addButton(addMenu(this, 0, 3, kVipMenu), {picture.c_str()}, "", {195, height() - 40},
            call(this, &MainUICtrl::jumpVipPrivilege), {.anchor = kLeftMiddle, .tag = kVipButton});
}
