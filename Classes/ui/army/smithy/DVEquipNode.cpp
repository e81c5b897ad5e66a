/*
 * Pairs a scrolling row of troop pages with a bag of equipment. Arrows, swipes and setContainAtId
 * lead to pageChanged, which sorts the bag for the new troop, enables that page's slots and sets
 * the arrows. A tap on a worn piece goes through takeOffEquip to showWornPiece, and outfitChanged
 * redraws the page and the bag. The pages look up their troop by index at each use, so they show
 * its present level and outfit.
 */
#include "Classes/ui/army/smithy/DVEquipNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Notices.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/army/smithy/TroopOutfit.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "engine/system/Notifications.h"

namespace {

constexpr float kPageWidth = 500;
constexpr int kBagPages = 5, kHealer = 8, kPageTags = 2000;

}  // namespace

bool DVEquipLeftNode::init(Callback<Node*> slotTapped, int index) {
  index_ = index;
  const SoldierModel* troop = getSoldierModel();
  // Without a troop the page is not created, and DVEquipNode::init stops adding pages there.
  if (!troop) return false;
  SType_ = troop->getTypeName();
  addIcon(this, "UI/traingcenter/train_soldier_bg.png", {5, 292}, {.scale = 0.9f, .anchor = {0, 0}, .z = 0});
  addIcon(this, "UI/soilders/" + SType_ + "_l.png", {70, 309}, {.anchor = {0, 0}});
  title_ = addLabel(this, "", {235, 560}, {.size = 20, .color = kPaleBlue, .fit = 400, .z = 2});
  outfit_ = TroopOutfit::create(TroopOutfit::Layout{.firstStat = {15, 146},
                                                    .valueX = 225,
                                                    .statPitch = 40,
                                                    .firstSlot = {245, 162},
                                                    .attackCaption = index == kHealer ? "restor" : "attack"},
                                slotTapped);
  add(outfit_, 2);
  refreshLvInfo();
  Notifications::shared().listen(notice::kTeachingChanged, call(this, &DVEquipLeftNode::refreshLvInfo));
  return true;
}

void DVEquipLeftNode::refreshLvInfo() {
  const SoldierModel* troop = getSoldierModel();
  // The notice can arrive when the troop is no longer found; the page then keeps what it last
  // showed.
  if (!troop) return;
  ALv_ = troop->getLevel();
  title_->setText(tr("soldiers.name." + SType_) + " (" + tr("levelNum", ALv_) + ")");
  // The badge is made anew for the level, so the old one has to go first or the two would lie on
  // top of each other.
  if (badge_) badge_->removeFromParent();
  badge_ = addLevelStar(this, ALv_, {65, 340});
  outfit_->refreshEquipmentInfo(*troop);
}

void DVEquipLeftNode::setMenuItemEnable(bool enabled) { outfit_->setMenuItemEnable(enabled); }

SoldierModel* DVEquipLeftNode::getSoldierModel() const { return outfit::troop(index_); }

bool DVEquipNode::init() {
  if (!Layer::init()) return false;
  const int kinds = ask(shownSoldierConfig(), &SoldierConfig::getUnlockSoldiersCount);
  troops_ = DVScrollLayer::create(kPageWidth, kinds, Size{466, 600}, Point{20, 0});
  troops_->setTarget(this, this);
  add(troops_, 3, kTroopsTag);
  for (int index = 1; index <= kinds; ++index) {
    DVEquipLeftNode* page = DVEquipLeftNode::create(call(this, &DVEquipNode::takeOffEquip), index);
    if (!page) break;
    // Pages stand 500 apart, counted from 1: the third lies at x = 1000 and has tag 2003, by which
    // shownPage finds it.
    page->setPosition(kPageWidth * static_cast<float>(index - 1), 0);
    troops_->add(page, 0, kPageTags + index);
    pages_.emplace_back(page);
  }
  Menu* arrows = addMenu(this, priority::kScrollView, 5);
  leftArrow_ = addButton(arrows, {"left_btn.png"}, "", {42, 400}, call(this, &DVEquipNode::leftMoveLeft));
  rightArrow_ = addButton(arrows, {"right_btn.png"}, "", {452, 400}, call(this, &DVEquipNode::leftMoveRight));

  addFrame(this, Style::Field, {454, 518}, {485, 61}, {.anchor = {0, 0}, .z = 0});
  addLabel(this, tr("bag"), {508, 559}, {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 400});
  addBag(this, kBagPages, {715, 46}, {630, 100});
  // Goes through pageChanged, which fills the bag and sets slots and arrows for the first page. It
  // does so only if page_ differs from the page shown.
  setContainAtId(1);
  return true;
}

void DVEquipNode::setContainAtId(int page) {
  troops_->setCurContain(page);
  pageChanged(troops_);
}

void DVEquipNode::pageChanged(Node* sender) {
  // Both scrolling layers report here, and the tag tells the bag's pages from the troops'.
  if (sender->tag() == kBagTag) return EquipPage::pageChanged(sender);
  if (page_ == troops_->getCurrentPage()) return;  // a tap tells again of the page that an arrow led to
  page_ = troops_->getCurrentPage();
  // The tip is hidden because it may speak of a piece from the page just left.
  getTip()->setVisible(false);
  equipmentSort();
  showEquipLeftNodeWithId(page_);
  showLeftRightArrowWithId(page_);
}

void DVEquipNode::showEquipLeftNodeWithId(int page) {
  // Neighbouring pages stay in the row, so their slots are disabled and taps count for the shown
  // troop alone.
  for (DVEquipLeftNode* each : pages_) each->setMenuItemEnable(each->tag() == kPageTags + page);
}

void DVEquipNode::showLeftRightArrowWithId(int page) {
  // With three troops, page 1 has just the right arrow, page 2 both and page 3 just the left; a
  // single troop has neither.
  leftArrow_->setVisible(page > 1);
  rightArrow_->setVisible(page < troops_->getCount());
}

DVEquipLeftNode* DVEquipNode::shownPage() const {
  return troops_->child<DVEquipLeftNode>(kPageTags + troops_->getCurrentPage());
}

SoldierModel* DVEquipNode::troop() const { return ask(shownPage(), &DVEquipLeftNode::getSoldierModel); }

void DVEquipNode::outfitChanged() {
  // The page is redrawn for the changed outfit, and the bag is sorted again as its contents may
  // differ too.
  shownPage()->refreshLvInfo();
  equipmentSort();
}

void DVEquipNode::foundNothingBetter() { toast("noEquip"); }

void DVEquipNode::takeOffEquip(Node* slotButton) {
  // The slot is found from the tapped button and its piece from the shown page's outfit; an empty
  // slot has no id, and nothing opens.
  const std::string id = shownPage()->getOutfit()->idIn(TroopOutfit::slotOf(slotButton));
  if (!id.empty()) showWornPiece(id, slotButton, 350);
}
