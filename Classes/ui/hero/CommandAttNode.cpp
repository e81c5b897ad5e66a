/*
 * Shows one hero as a commander and lets the player raise him with points, by giving up other
 * heroes or with books. setCurType is the hub: it throws the content node away and builds the page
 * for the mode, so the steps that change the hero call it again to refresh. The break-through runs
 * from material_ through a confirming dialog to heroBreak, the books from the stepper's count to
 * doUseExpBook. Both send their request and change the local data at once, without waiting for a
 * reply.
 */
#include "Classes/ui/hero/CommandAttNode.h"

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/items/PropertyModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/CommandAttUICtrl.h"
#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/HeroChoosers.h"
#include "Classes/ui/hero/HeroSkill.h"
#include "Classes/ui/hero/IntegralAddAttCtrl.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr int kBookKinds = 3, kChooserZ = 999;
constexpr Point kMaterial{150, 430};
constexpr LabelRow kInformationLabels[] = {
    {"jifengetTips2", {920, 544}, {.size = 20, .color = kSoftRed, .anchor = {1, 0.5f}, .fit = 300}},
    {"heroexptips",
     {44, 312},
     {.size = 18, .color = kSoftRed, .anchor = kTopLeft, .box = {195, 0}, .align = Align::Left}}};
constexpr LabelRow kBreakLabels[] = {
    {"commandbreakatt", {480, 490}, {.anchor = kBottomMiddle, .fit = 400}},
    {"commandconsume", {150, 517}, {.anchor = kBottomMiddle, .fit = 200}},
    {"commandbreakdes", {45, 297}, {.size = 20, .anchor = kTopLeft, .box = {250, 0}, .align = Align::Left}}};

// A kind missing from the config gives a null row, which doUseExpBook tests for.
const Json::Value& bookRow(const std::string& kind) {
  return json::at(DvConfig::shared()->getConfig(), "heroXpBook", kind);
}

// How many heroes have been given up for the next break-through level, and how many it takes. At the last
// level the bar is full.
std::pair<int, int> breakStep(const HeroModel* hero) {
  return {isFullyBroken(hero) ? hero->getLevelTotalBreak() : hero->getLevelBreak(),
          hero->getLevelTotalBreak()};
}

}  // namespace

CommandAttNode* CommandAttNode::shared() { return OpenWindow<CommandAttNode>::shared(); }

bool CommandAttNode::init(HeroModel* hero) {
  army_ = shownSoldierConfig();
  // Without a hero or a soldier config init fails here, before the node is put on record in
  // OpenWindow.
  if (!hero || !army_ || !Layer::init()) return false;
  OpenWindow<CommandAttNode>::set(this);
  hero_ = hero;
  setContentSize(kDesignArea);
  setTouchPriority(priority::kPanel, true);
  setTouchEnabled(true);
  addFrame(this, Style::Field, {900, 405}, {480, 160}, {.anchor = kBottomMiddle, .z = 0});
  addFrame(this, Style::Field, {900, 120}, {480, 30}, {.anchor = kBottomMiddle, .z = 0});
  addBackButton(this, call(this, &CommandAttNode::doGoBack));
  // The tips hang on this node and not on content_, so they outlive a change of mode.
  tips_ = addSkillTips(this, hero, {280, 105});
  // Starts the count at the useful number of the first kind, ready for the books page.
  bookCount_ = booksUseful();
  setCurType(kInformation);
  return true;
}

void CommandAttNode::setCurType(commandNodeType mode) {
  mode_ = mode;
  if (content_) content_->removeFromParent();
  content_ = addPage(this);
  updateProgress();
  // The books page is the information page too: only the strip at the bottom differs, with the
  // action buttons in one mode and the books in the other.
  isBreaking() ? addBreakThrough() : addInformation();
  if (mode == kInformation) addActions();
  if (mode == kBooks) createExpaddAttNode();
}

// A touch on the layer puts the skill tips away.
bool CommandAttNode::touchBegan(Touch*) {
  noteScreenAction();
  tips_->setVisible(false);
  return true;
}

// The chosen heroes are forgotten on the way back. From any other mode this leads to the
// information page, and only from there out of the window.
void CommandAttNode::doGoBack() {
  material_.clear();
  if (mode_ != kInformation) return setCurType(kInformation);
  if (CommandAttUICtrl* window = CommandAttUICtrl::shared()) window->doGoBack(nullptr);
}

// --- What he is

void CommandAttNode::addPortrait(Point corner) {
  icon_ = addHeroIcon(content_, hero_, kHeroLvCommander, corner);
  addLabel(content_, heroName(hero_), corner + Point{80, 166},
           {.color = kPaleYellow, .anchor = kBottomMiddle, .fit = 170});
}

void CommandAttNode::updateProgress() {
  const CommanderBars bars =
      addCommanderBars(content_, 260, isBreaking() ? Point{340, 400} : Point{280, 470}, 60);
  std::optional<int> gain;
  // Only with heroes chosen do the lines show a gain, the next level's total less the present one:
  // 50 after 30 gives 20. In the other modes gain stays empty.
  if (mode_ == kBreakChosen) gain = hero_->getNextBreakAddValue() - hero_->getBreakAddValue();
  for (int line = 0; line < 4; ++line) showCommanderLine(bars[line], hero_, kCommanderLines[line], gain);
}

void CommandAttNode::addInformation() {
  addPortrait({50, 360});
  addLabels(content_, kInformationLabels);
  addLabel(content_, tr("commandintegral", ask(currentSoldierConfig(true), &SoldierConfig::getJifen)),
           {450, 542}, {.fit = 300});
  const Progress experience = experienceOf(hero_);
  addLabel(content_, "EXP", {42, 333}, {.size = 16, .anchor = kLeftMiddle});
  addBar(content_, 130, {80, 324})->setPercentage1(experience.percent);
  addLabel(content_, experience.text, {145, 333}, {.size = 16, .fit = 120, .z = 3});
  const auto [gathered, needed] = breakStep(hero_);
  addLabel(content_, tr("commandbreakNum", hero_->getBreakLevel()), {44, 200},
           {.size = 22, .anchor = kBottomLeft, .fit = 245});
  addLabel(content_, tr("commandneedNum", gathered, needed), {44, 170},
           {.size = 22, .anchor = kBottomLeft, .fit = 245});
  addExpertise();
  // If no skill button comes back, its caption and text are left out as well. Otherwise both start
  // to the right of the icon, whatever its width.
  if (const Node* icon = addSkillButton(content_, hero_, {590, 178}, tips_)) {
    const float x = 606 + icon->width();
    addLabel(content_, tr("skill"), {x, 256},
             {.size = 22, .color = kPaleBlue, .anchor = kLeftMiddle, .fit = 200});
    addText(content_, skillText(hero_), {x, 238},
            {.size = 20, .anchor = kTopLeft, .box = {220, 0}, .align = Align::Left});
  }
}

void CommandAttNode::addExpertise() {
  addFrame(content_, Style::Field, {320, 240}, {590, 285}, {.anchor = kBottomLeft, .z = 0});
  // The four groups stand 56 apart, at 490, 434, 378 and 322.
  for (int group = 0; group < 4; ++group) {
    const float y = 490 - 56 * static_cast<float>(group);
    addIcon(content_, kGroupIcons[group], {602, y}, {.anchor = kLeftMiddle});
    addPair(content_, tr("CommandExpertise" + std::to_string(group + 1)),
            amountText("+%d", json::intAt(hero_->getRealtion(), group)), {664, 896, y}, {.fit = 135},
            {.color = kSoftGreen, .fit = 90});
  }
}

void CommandAttNode::addActions() {
  addButton(content_, kBlueButton, tr("useintegral"), {410, 214}, call(this, &CommandAttNode::useIntegral));
  addButton(content_, kBlueButton, tr("commandBreak"), {240, 90},
            call(this, &CommandAttNode::doBreakthrough));
  addButton(content_, kYellowButton, tr("commandExpLevelUp"), {720, 90},
            call(this, &CommandAttNode::doExpreLevelUp));
}

void CommandAttNode::useIntegral() { openOnHud(IntegralAddAttCtrl::create(hero_), hud::kCommanderPoints); }
// Callers run setCurType first, so icon_ is the portrait just built. The animation hangs on this
// node, not on the content.
void CommandAttNode::playExpProgressAction() {
  playCommanderAnimation(this, icon_->position() + DVHeroIcon::kMiddle);
}

// --- Breaking through

void CommandAttNode::addBreakThrough() {
  addPortrait({720, 360});
  addLabels(content_, kBreakLabels);
  addIcon(content_, "upgrade_arrow.png", {480, 468}, {.scale = 0.55f})->setRotation(90);
  addLabel(content_, tr("commandbreakNum", hero_->getBreakLevel()), {800, 330}, {.fit = 230});
  addButton(content_, {"trainCenterDotLine.png"}, "", kMaterial,
            call(this, &CommandAttNode::selectedCommandItem));
  addIcon(content_, "addSolider.png", kMaterial, {.z = 2});
  if (mode_ == kBreakChosen) {
    // The slot shows the hero's own portrait, not one of the chosen heroes. An icon is placed by
    // its corner, so kMiddle is taken off to centre it on the slot.
    DVHeroIcon* copy = addHeroIcon(content_, hero_, kHeroLvCommander, kMaterial - DVHeroIcon::kMiddle, 3);
    copy->showPortraitOnly();
  }
  addRedBar(content_, {150, 325});
  addLabel(content_, tr("commandselNum", static_cast<int>(material_.size())), {150, 325}, {.fit = 200});
  addBreakProgress();
}

void CommandAttNode::addBreakProgress() {
  // The bar starts 30 after the measured end of the caption, so longer translations push it along.
  // Its numbers sit at x + 125, the middle of its 250.
  const float x = addLabel(content_, tr("commandconsumedes"), {60, 90}, {.anchor = kLeftMiddle, .fit = 310})
                      ->bounds()
                      .right() +
                  30;
  const auto [gathered, needed] = breakStep(hero_);
  addBar(content_, 250, {x, 81})->setPercentage1(percent(gathered, needed, 100));
  addLabel(content_, amountText("%d/%d", gathered, needed), {x + 125, 90}, {.size = 16, .z = 3});
  addButton(content_, kBlueButton, tr("commandbreakthrough"), {780, 90},
            call(this, &CommandAttNode::doBreak));
}

void CommandAttNode::selectedCommandItem() {
  // Both a hero at the last break level and one the soldier config does not let break are turned
  // away before the chooser opens.
  if (refused({{isFullyBroken(hero_), "breakLvMax"}, {!army_->isCanBreakHeroes(hero_), "noCommanderBreak"}}))
    return;
  // The chooser gets the heroes already picked. It goes on the parent, as a sibling of this node,
  // with a high order to lie on top.
  parent()->add(DVBreakChoose::create(hero_, material_), kChooserZ);
}

// Nothing is spent here: the dialog's confirmation calls heroBreak, which does the work.
void CommandAttNode::doBreak() {
  if (refused({{isFullyBroken(hero_), "breakLvMax"}, {material_.empty(), "pleaseSelectCommander"}})) return;
  openOnHudOnce(SmallDialog::creatHeroBreak(call(this, &CommandAttNode::heroBreak)), hud::kCancelDialog);
}

void CommandAttNode::heroBreak() {
  removeFromHud(hud::kCancelDialog);
  // Taking the list out empties material_ at once, so a second call finds nothing and returns. The
  // local list still holds the heroes for the steps below.
  const HeroList used = std::exchange(material_, {});
  if (used.empty()) return;
  Json::Value ids;
  // Both lists are made up front, so the request carries an empty array for a category from which
  // no hero was taken.
  ids["h1"] = ids["h2"] = Json::Value(Json::arrayValue);
  for (const auto& hero : used) ids[hero->getCategory()].append(hero->getKey());
  NetAPI::shareInstance()->commanderBreakWithInfo(hero_->getCategory(), hero_->getKey(), ids);
  hero_->addCommanderBreakCount(static_cast<int>(used.size()));
  // The heroes leave the army only after their keys are in the request, and the rosters are sorted
  // again once they are gone.
  army_->deleteHeroes(used);
  for (const char* roster : kHeroRosters) army_->sortHeroesInfo(roster);
  // The material is used up, so the page goes back to the mode without a choice. The animation
  // follows, as it needs the new portrait.
  setCurType(kBreak);
  playExpProgressAction();
}

// --- Books

int CommandAttNode::booksOwned() const {
  // No entry counts as no books, and a negative count is raised to 0.
  const int* count = PropertyModel::orEmpty()->getMyProperty().find("heroXpBook." + bookKind());
  return count ? std::max(*count, 0) : 0;
}

// Those beyond the top level would be read for nothing.
int CommandAttNode::booksUseful() const {
  // With 12 books owned and 7 needed to reach the top this gives 7.
  return std::min(booksOwned(), giftsToTop(hero_, json::intAt(bookRow(bookKind()), "xp")));
}

int CommandAttNode::experienceOfBooks() const {
  // The factor 1.0 has the product worked out as a double, so a large count cannot overflow an int
  // in the multiplication. Three books of 500 give 1500.
  return truncated(1.0 * json::intAt(bookRow(bookKind()), "xp") * bookCount_);
}

void CommandAttNode::createExpaddAttNode() {
  for (int book = 1; book <= kBookKinds; ++book) {
    // The three books stand at 85, 182 and 279. Each button's tag is its book number, which
    // doSelectedExpBook reads back.
    const Point place{85 + 97 * static_cast<float>(book - 1), 90};
    const std::string picture = formatText("UI/items/heroXpBook.x%d_s.png", book);
    addIcon(content_, "item_bg_color.png", place);
    addButton(content_, {picture.c_str()}, "", place, call(this, &CommandAttNode::doSelectedExpBook),
              {.tag = book});
    if (book == book_) addIcon(content_, "item_bg_select.png", place, {.z = 3});
  }
  countLabel_ = addStepper(content_, 76, call(this, &CommandAttNode::doLeftItem),
                           call(this, &CommandAttNode::doRightItem));
  bookText_ = addLabel(content_, "", {518, 115}, {.size = 22, .anchor = kBottomMiddle, .fit = 370});
  addButton(content_, kYellowButton, tr("use"), {810, 90}, call(this, &CommandAttNode::doUseExpBook),
            {.costs = true});
  // Books used or experience gained since may have made the old count too high, so a count above
  // zero is set to the useful number again. A zero stays zero.
  if (bookCount_ > 0) bookCount_ = booksUseful();
  showBooks();
}

void CommandAttNode::showBooks() {
  countLabel_->setText(amountText(bookCount_));
  bookText_->setText(tr("heroXpBook." + bookKind()) + " " + tr("usebookcangetxp", experienceOfBooks()));
}

void CommandAttNode::doSelectedExpBook(Node* sender) {
  // Another kind has its own stock and experience, so the count is worked out again before the
  // page is rebuilt.
  book_ = sender->tag();
  bookCount_ = booksUseful();
  setCurType(kBooks);
}

void CommandAttNode::doLeftItem() {
  bookCount_ = std::max(bookCount_ - 1, 0);
  showBooks();
}

void CommandAttNode::doRightItem() {
  // The last test also holds when there are no books or all are counted, so the more exact reasons
  // stand before it.
  if (refused({{booksOwned() == 0, "lackofexpbook"},
               {hero_->getXp() >= hero_->getMaxXp(), "heromaxxp"},
               {bookCount_ >= booksOwned(), "heroxpbookmaxnum"},
               {bookCount_ >= booksUseful(), "heroxpbookenough"}}))
    return;
  ++bookCount_;
  showBooks();
}

void CommandAttNode::doUseExpBook() {
  if (refused({{hero_->getXp() >= hero_->getMaxXp(), "heromaxxp"},
               {bookCount_ < 1, "addexpbooknum"},
               {bookRow(bookKind()).isNull(), ""}}))
    return;
  cheer("sucessaddexp");
  // Experience, request and stock must all use the same bookCount_, so they come before
  // setCurType, which works the count out again.
  hero_->addCommanderXp(experienceOfBooks());
  NetAPI::shareInstance()->useHeroXpBook(hero_->getCategory(), json::toInt(hero_->getKey()), bookKind(),
                                         bookCount_);
  PropertyModel::orEmpty()->usePropertyByInfo("heroXpBook." + bookKind(), bookCount_);
  setCurType(kBooks);
  playExpProgressAction();
}
