/*
 * Sells raises of one of four commander attributes for the army's points. A press on a row picks
 * the line and clears the count, the stepper changes the count, and after each of these
 * updateLabelString derives the price, the remaining points and the bars anew from line_ and
 * count_. Up to then the choice exists in this panel alone; doConfirmItem tests it again, takes
 * the points, sends the request and raises the hero's own number.
 */
#include "Classes/ui/hero/IntegralAddAttCtrl.h"

#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/hero/CommandAttNode.h"
#include "Classes/ui/hero/CommandAttUICtrl.h"
#include "Classes/ui/hero/DVHeroIcon.h"

namespace {

constexpr int kPointsPriority = -220;
constexpr float kRowStep = 86;
constexpr Size kRow{466, 86};
constexpr ButtonLook kConfirmButton{"daily_button.png", "daily_button_grey.png", "", 20};

Point rowMiddle(int line) { return {570, 522 - kRowStep * static_cast<float>(line)}; }
Point boxMiddle(int line) { return rowMiddle(line) + Point{175, 0}; }

}  // namespace

bool IntegralAddAttCtrl::init(HeroModel* hero) {
  army_ = currentSoldierConfig(true);
  // The base class is set up only when hero and army are known, since the rows, prices and labels
  // below are all drawn from them.
  if (!hero || !army_ || !initUICtrl()) return false;
  hero_ = hero;
  setTouchPriority(kPointsPriority, true);
  closeButtonMenu()->setPriority(kPointsPriority - 1);
  addTitle(tr("useintegral"));
  addBackButton(this, call(this, &IntegralAddAttCtrl::doGoBack));
  addBackdrop(this, {30, 214, 900, 364});
  addLabel(this, heroName(hero), {160, 506}, {.color = kPaleYellow, .anchor = kBottomMiddle, .fit = 200});
  addHeroIcon(this, hero, kHeroLvCommander, {80, 340});
  points_ = addLabel(this, "", {165, 296}, {.anchor = kBottomMiddle, .fit = 240});
  addText(this, tr("jifengetTips"), {165, 286},
          {.size = 20, .color = kSoftRed, .anchor = {0.5f, 1}, .box = {240, 0}});

  bars_ = addCommanderBars(this, 280, {400, 498}, kRowStep);
  for (int line = 0; line < 4; ++line) addRow(line);
  selection_ = addSlice(this, "UI/borderSelected.png", {50, 45, 5, 2}, kRow, {});
  tick_ = addIcon(this, "taskOver.png", {}, {.z = 3});

  addFrame(this, Style::Field, {900, 180}, {480, 30}, {.anchor = kBottomMiddle, .z = 0});
  bonus_ = addLabel(this, "", {48, 130}, {.anchor = kLeftMiddle, .fit = 290});
  remainder_ = addLabel(this, "", {510, 166}, {.anchor = kBottomMiddle, .fit = 700});
  countLabel_ = addStepper(this, 130, call(this, &IntegralAddAttCtrl::doLeftItem),
                           call(this, &IntegralAddAttCtrl::doRightItem));
  addButton(this, kConfirmButton, tr("confirm"), {510, 68}, call(this, &IntegralAddAttCtrl::doConfirmItem),
            {.costs = true});
  // Comes last: it fills the labels that were created empty and moves the selection frame and the
  // tick, which have no place of their own yet.
  updateLabelString();
  return true;
}

// The whole row is the button.
void IntegralAddAttCtrl::addRow(int line) {
  Node* area = Node::create();
  area->setContentSize(kRow);
  // Inside the area, points count from its lower left corner, so half the row is added to the
  // distance from its middle: 175 + 233 gives x 408, and y is 43.
  addIcon(area, "UI/gou_bg.png", boxMiddle(line) - rowMiddle(line) + Point{kRow.width / 2, kRow.height / 2});
  // The tag carries the line to doAddItem.
  addButton(this, make<DVMenuItem>(area, nullptr, nullptr, call(this, &IntegralAddAttCtrl::doAddItem)),
            rowMiddle(line), {.z = 1, .tag = line});
}

bool IntegralAddAttCtrl::passesLimit() const {
  // Reaching the maximum is still allowed: with 8 raises bought and a maximum of 10, a count of 2
  // is accepted and 3 is not.
  return addClamped(count_, getAtkUpTimes()) > army_->getMaxStateUpTime();
}

// --- What is shown

void IntegralAddAttCtrl::updateLabelString() {
  // Negative when the count costs more than the player has: 100 points and a price of 130 give
  // -30, shown as 30 missing. The sign is turned in 64 bits, because the lowest int has no
  // positive counterpart.
  const int left = addClamped(army_->getJifen(), -cost());
  remainder_->setText(left < 0 ? tr("commandintegralneed", cost(), addClamped(0, -int64_t{left}))
                               : tr("commandintegralleft", cost(), left));
  remainder_->setColor(left < 0 ? kSoftRed : kWhite);
  points_->setText(tr("commandintegral", army_->getJifen()));
  countLabel_->setText(amountText("+%d", count_));
  bonus_->setText(tr("commandaddatt", hero_->getStateUpAddValue(line_ + 1)));
  updateProgress();
}

void IntegralAddAttCtrl::updateProgress() {
  selection_->setPosition(rowMiddle(line_));
  tick_->setPosition(boxMiddle(line_));
  // The chosen line alone is given a gain, so the other three lose the one they may have shown
  // before.
  for (int line = 0; line < 4; ++line)
    showCommanderLine(bars_[line], hero_, kCommanderLines[line],
                      line == line_ ? std::optional(count_ * army_->getStateUpEffect()) : std::nullopt);
}

// --- Buttons

void IntegralAddAttCtrl::doAddItem(Node* sender) {
  line_ = sender->tag();
  // The price depends on the raises already bought of the chosen line, so a count made for another
  // line is not carried over.
  count_ = 0;
  updateLabelString();
}

void IntegralAddAttCtrl::doLeftItem() {
  count_ = std::max(count_ - 1, 0);
  updateLabelString();
}

// The count may go one step beyond what the player can pay, to show how many points are missing.
void IntegralAddAttCtrl::doRightItem() {
  // With 100 points and prices of 60 for one raise and 120 for two, the second press still counts
  // to 2 and brings the message; a third leaves it at 2.
  if (count_ == 0 || cost() < army_->getJifen()) ++count_;
  if (army_->getJifen() < cost()) {
    toast("lackofjifen");
  } else if (passesLimit()) {
    // A count over the maximum is taken back at once. While points are short this test is passed
    // over, so doConfirmItem has to make it again.
    --count_;
    toast("jifenaddmaxnum");
  }
  updateLabelString();
}

void IntegralAddAttCtrl::doConfirmItem() {
  if (refused({{army_->getJifen() < cost(), "lackofjifen"},
               {count_ == 0, "addjiupTimes"},
               {passesLimit(), "jifenaddmaxnum"}}))
    return;
  const CommanderLine& line = kCommanderLines[line_];
  // The price has to be read before the hero changes, since cost() starts from the raises already
  // bought. What is written to the hero afterwards is the new total: 3 bought and a count of 2
  // give 5.
  army_->setJifen(army_->getJifen() - cost());
  NetAPI::shareInstance()->useJfUpAttr(hero_->getCategory(), json::toInt(hero_->getKey()), line.attribute,
                                       count_);
  (hero_.get()->*line.setRaises)(getAtkUpTimes() + count_);
  cheer("sucessaddatt");
  // With the count at 0 a second press on the button is refused instead of buying the same again.
  count_ = 0;
  updateLabelString();
}

void IntegralAddAttCtrl::doGoBack() {
  // Names the base class on purpose: the override would close the commander's window as well, to
  // which this button returns.
  DVUIController::closeMenu(nullptr);
  if (CommandAttNode* view = CommandAttNode::shared()) view->setCurType(CommandAttNode::kInformation);
}

void IntegralAddAttCtrl::closeMenu(Node* sender) {
  DVUIController::closeMenu(sender);
  if (CommandAttUICtrl* window = CommandAttUICtrl::shared()) window->closeMenu(sender);
}
