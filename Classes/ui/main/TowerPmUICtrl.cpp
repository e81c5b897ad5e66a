/*
 * Moves gems between the bag and the sockets of one tower and shows what they add to its values.
 * Two arrays hold the state: gems_ is what the sockets show now, carried_ is what the tower was
 * last told. A touch on a gem opens the bubble, whose button leads to takeDiamondByCateAndName or
 * takeOffDiamondWithTag; both end in refresh(). On closing, sendGems compares the arrays and
 * passes on the differences. pushLayerWithBuilding has to run first, because it registers the
 * panel for shared() and gives it its tower.
 */
#include "Classes/ui/main/TowerPmUICtrl.h"

#include <algorithm>

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/DiamondManager.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/smithy/SmithParts.h"
#include "Classes/ui/army/smithy/SmithUIController.h"
#include "Classes/ui/common/ItemIcons.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

// The values index kSockets, gems_ and carried_, so their order must match the table below.
// kNoSocket is 5, one past the last socket, and has to stay equal to kSocketCount.
enum Socket : size_t { kAttack, kDefence, kLife, kRange, kCritical, kNoSocket };

// The type is the front part of a gem's key; the attribute is the name under which the tower's
// dictionary and the server's removal call know the same socket.
constexpr struct {
  const char *type, *attribute;
  Point place;
} kSockets[] = {{"d1", "dm", {255, 516}},
                {"d2", "df", {145, 400}},
                {"d3", "life", {365, 400}},
                {"d4", "r", {185, 280}},
                {"d5", "bj", {330, 280}}};
// Sockets 0 to 4 get the tags 9 to 13, and subtracting 9 leads back to the socket.
constexpr int kFirstSocketTag = 9;

constexpr LabelRow kLabels[] = {
    {"bag", {500, 543}, {.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 400}},
    {"towerDiamondTip", {708, 100}, {.size = 20, .color = kPaleBlue, .box = {230, 0}, .z = 2}},
    {"upgradeDiamond", {920, 130}, {.size = 18, .anchor = {1, 0}, .fit = 95, .z = 5}},
};
constexpr Size kBubble{293, 225};
constexpr float kStatsWidth = 268;
constexpr int kBubblePriority = -1000;

struct Gem : GemKey {
  // Looks the type up in the table: "d3-2" ends at socket 2, and an unknown type runs through to
  // kNoSocket, which callers must check before they use it as an index.
  explicit Gem(const std::string& key) : GemKey(key) {
    while (socket < kNoSocket && kind != kSockets[socket].type) ++socket;
  }
  size_t socket = 0;
};

DiamondManager* store() { return DiamondManager::orEmpty(); }
int tagOf(size_t socket) { return kFirstSocketTag + static_cast<int>(socket); }

// Gives text for the two known modes, and for those only if the tower's kind lets the mode choose
// targets. Otherwise the range stands without a remark.
std::string rangeMode(const DVTower* tower) {
  const int mode = tower->getattacktype();
  if (!tower->kind().modeChoosesTargets || (mode != DVTower::kWide && mode != DVTower::kNarrow)) return "";
  return "(" + tr(mode == DVTower::kWide ? "targetGroundAndAir" : "targetGround") + ")";
}

// Attack is scaled by 1000 over getlsCfg(): 50 damage at 500 gives 100. Where getlsCfg() is 0 the
// result is 0, which avoids the division.
double valueWithoutGems(const DVTower* tower, size_t socket) {
  switch (socket) {
    case kAttack:
      return tower->getlsCfg() > 0 ? tower->getDmNoDiamond() * 1000.0 / tower->getlsCfg() : 0;
    case kDefence:
      return tower->getDfNoDiamond();
    case kLife:
      return tower->getLifeNoDiamond();
    case kRange:
      return tower->getRNoDiamond();
    default:
      return tower->getbjCfg();
  }
}

// Of its damage, no gem strengthens the part that its shots always add.
double addedToEachShot(const DVTower* tower, size_t socket) {
  // Scaled in the same way as the attack value, so that statText can add the two.
  return socket == kAttack && tower->getlsCfg() > 0 ? tower->getDamageAreaAdd() * 1000.0 / tower->getlsCfg()
                                                    : 0;
}

// The tower's own value, and what the gem adds.
std::string statText(const DVTower* tower, size_t socket, const std::string& gem) {
  // The value is kept apart from the part added to each shot, because the bonus below is reckoned
  // from the value alone.
  const double value = valueWithoutGems(tower, socket), bonus = store()->getAddPercentByKey(gem);
  const std::string own =
      amountText(truncated(value + addedToEachShot(tower, socket))) + (socket == kRange ? rangeMode(tower)
                                                                       : socket == kCritical ? "%"
                                                                                             : "");
  if (gem.empty()) return own;
  // For critical the bonus counts as points, not as a share of the value: 10 and 5 make 15.0%. If
  // the tower's dictionary already has "bj", the two numbers are shown side by side instead.
  if (socket == kCritical)
    return tower->getDiamondDic()["bj"] != 0 ? own + formatText("+%.1f%%", bonus)
                                             : formatText("%.1f%%", value + bonus);
  const double added = value * bonus / 100;
  // A value of 200 with a bonus of 15 adds 30.0. Attack shows at least 1.0, so 4 with a bonus of
  // 10 reads 1.0 and not 0.4.
  return own + formatText(" + %0.1f", socket == kAttack ? std::max(added, 1.0) : added);
}

}  // namespace

// Creates, registers and fills the panel but does not put it on the HUD; that is left to the
// caller. Without a tower the sockets and values stay empty.
void TowerPmUICtrl::pushLayerWithBuilding(DVTower* tower) {
  TowerPmUICtrl* panel = create();
  OpenWindow<TowerPmUICtrl>::set(panel);
  if (panel && tower) panel->showMenuWithBuilding(tower);
}

TowerPmUICtrl* TowerPmUICtrl::shared() { return OpenWindow<TowerPmUICtrl>::shared(); }

bool TowerPmUICtrl::init() {
  if (!initUICtrl()) return false;
  addTitle(tr("towerDiamond"));
  addIcon(this, "UI/gem_bg.png", {250, 330});
  addFrame(this, Style::Field, {454, 523}, {480, 40}, {.anchor = {0, 0}});
  addIcon(this, "UI/shadelayer.png", {710, 190}, {.z = 3})->setScaleX(440);
  addLabels(this, kLabels);
  Button* smithy = addButton(this, {"mainui_btn_smith.png"}, "", {},
                             call(this, &TowerPmUICtrl::calledIntoSmith), {.z = 4});
  smithy->setPosition(kDesignArea.width - smithy->width() / 2 - 30, 90);
  smithy->setScale(1.1875f);
  gemTable_ = addList<GridView>(this, kSmithGrid, kSmithGridCell, 0, call(this, &TowerPmUICtrl::fillCell), 2);
  gemTable_->setOnTouch(call(this, &TowerPmUICtrl::cellTouched));
  // The bubble gets the panel as its target but holds it weakly, so the two do not keep each other
  // alive.
  gemTips_ = DVDiamondTips::create(this);
  add(gemTips_, 8);
  return true;
}

void TowerPmUICtrl::showMenuWithBuilding(DVTower* tower) {
  tower_ = tower;
  addIcon(this, "UI/buildings/tower." + tower->getName() + "_1.png", {245, 390}, {.scale = 0.5f, .z = 3});
  addLabel(this, tr(tower->kindKey()), {250, 340}, {.size = 18, .color = kPaleBlue, .fit = 190, .z = 4});
  // The dictionary maps an attribute to a level: "df" at 3 becomes the key "d2-3". A level of 0 or
  // less means an empty socket.
  DVTower::GemLevels levels = tower->getDiamondDic();
  for (size_t socket = 0; socket < kSocketCount; ++socket) {
    const int level = levels[kSockets[socket].attribute];
    if (level <= 0) continue;
    // Recorded as carried, so sendGems finds no difference for it. The gem is drawn with
    // redrawOnly because it sits in the tower and must not be charged to the bag.
    carried_[socket] = formatText("%s-%d", kSockets[socket].type, level);
    takeDiamondByCateAndName(carried_[socket], true);
  }
  // Needed for a tower without gems, where the loop above has refreshed nothing.
  refresh();
}

// --- Sockets

bool TowerPmUICtrl::takeDiamondByCateAndName(const std::string& key, bool redrawOnly) {
  const Gem gem(key);
  // The smithy's answer may have taken the gem out of the bag meanwhile.
  if (gem.socket == kNoSocket || (!redrawOnly && !store()->getDiamondDic().contains(key))) return false;
  if (!redrawOnly) store()->useDiamondyByInfo(key, 1);
  // The old gem must go back before gems_ is overwritten. Otherwise its key would be lost to the
  // bag and its button would stay under the new one.
  putDownDiamond(gem.socket);
  gems_[gem.socket] = key;
  // Menu and item share the socket's tag: by the menu's, putDownDiamond removes the button, and
  // from the item's, cancelDiamond learns which socket was touched.
  addButton(addMenu(this, priority::kPanelMenu, 2, tagOf(gem.socket)),
            make<DVMenuItem>(makeGemIcon(key), nullptr, nullptr, call(this, &TowerPmUICtrl::cancelDiamond)),
            kSockets[gem.socket].place, {.tag = tagOf(gem.socket)});
  refresh();
  return true;
}

void TowerPmUICtrl::takeOffDiamondWithTag(int tag) {
  // A tag below 9 gives a negative number, which turns into a huge one as size_t and fails the
  // same check as a tag that is too high.
  const auto socket = static_cast<size_t>(tag - kFirstSocketTag);
  if (socket >= kSocketCount) return;
  putDownDiamond(socket);
  refresh();
}

void TowerPmUICtrl::putDownDiamond(size_t socket) {
  if (gems_[socket].empty()) return;
  // The exchange empties the socket and hands its key to the bag in one step. An empty socket has
  // returned above, so callers need not check.
  store()->addDiamondByInfo(std::exchange(gems_[socket], ""), 1);
  remove(tagOf(socket));
}

// Takes nothing out yet: it tells the bubble which socket and gem are meant, and the bubble's
// button does the rest.
void TowerPmUICtrl::cancelDiamond(Node* sender) {
  gemTips_->setTargetTag(sender->tag());
  gemTips_->setInfoWithName(gems_[static_cast<size_t>(sender->tag() - kFirstSocketTag)], kDiamondToTakeOff);
  gemTips_->showAt(sender->position() + Point{275, -65});
}

void TowerPmUICtrl::refresh() {
  // The keys come first, since both the cell count and fillCell depend on them.
  sortDimondKeys();
  updateTextInfoNode();
  // Gives whole groups of 4 cells with at least one cell to spare: 24 keys or fewer make 28 cells,
  // 30 keys make 32.
  gemTable_->setCount(4 * (std::max(static_cast<int>(gemKeys_.size()), 24) / 4 + 1));
}

void TowerPmUICtrl::updateTextInfoNode() {
  if (statNode_) statNode_->removeFromParent();
  if (!tower_) return;
  std::vector<std::string> rows;
  for (size_t socket = 0; socket < kSocketCount; ++socket)
    rows.push_back(Gem(kSockets[socket].type).attributeName() + "+++ " +
                   statText(tower_, socket, gems_[socket]));
  const bool fromRight = readsFromRight();
  statNode_ = fromRight ? PXTextInfoNode::textInfo2ColWithArrayRight(rows)
                        : PXTextInfoNode::textInfo2ColWithArray(rows);
  // Starting from kStatsWidth keeps the scale at 1 or below: rows 335 wide are shrunk to 0.8,
  // short ones are not stretched. The absolute value covers texts placed left of the origin.
  float widest = kStatsWidth;
  for (const Node* text : statNode_->children())
    widest = std::max(widest, std::abs(text->position().x) + text->width());
  statNode_->setScale(kStatsWidth / widest);
  // The node stands at the left edge of its space, or at the right edge, 458, when the language
  // reads from the right.
  statNode_->setPosition(fromRight ? 190 + kStatsWidth : 190, 60);
  add(statNode_, 2);
}

// --- The bag

void TowerPmUICtrl::sortDimondKeys() {
  gemKeys_.clear();
  for (const auto& [key, gems] : store()->getDiamondDic())
    if (gems.num > 0 && Gem(key).socket != kNoSocket) gemKeys_.push_back(key);
  // The keys are compared as text, which keeps gems of one type together.
  std::ranges::sort(gemKeys_);
}

void TowerPmUICtrl::fillCell(TableCell* cell, int index) {
  const Point middle{kSmithGridCell.width / 2, kSmithGridCell.height / 2};
  addIcon(cell, "item_bg.png", middle, {.z = 0});
  if (static_cast<size_t>(index) >= gemKeys_.size()) return;
  const std::string& key = gemKeys_[static_cast<size_t>(index)];
  // gemKeys_ is a copy made at the last refresh, so a gem may have left the bag since; its cell
  // then stays empty.
  const DiamondManager::Gems* gems = store()->getDiamondDic().find(key);
  if (!gems) return;
  Sprite* icon = makeGemIcon(key);
  addItemCount(icon, gems->num);
  icon->setPosition(middle);
  cell->add(icon, 1);
}

void TowerPmUICtrl::cellTouched(TableCell* cell, int index) {
  if (static_cast<size_t>(index) >= gemKeys_.size()) return;
  gemTips_->setInfoWithName(gemKeys_[static_cast<size_t>(index)], kDiamondToSet);
  // This point is the bubble's upper right corner. At 300 or higher, a bubble 225 high ends no
  // lower than 75.
  gemTips_->showAt(
      {kSmithGrid.x + cell->position().x, std::max(kSmithGrid.y + gemTable_->getTouchPoint().y, 300.0f)});
}

// The bubble lies over sockets and values: a touch beside it puts it away.
bool TowerPmUICtrl::touchBegan(Touch* touch) {
  if (!gemTips_->contains(touch->location)) gemTips_->setVisible(false);
  return DVUIController::touchBegan(touch);
}

// --- Leaving

void TowerPmUICtrl::sendGems() {
  NetAPI* server = NetAPI::shareInstance();
  for (size_t socket = 0; socket < kSocketCount && tower_; ++socket) {
    // carried_ is brought up to date in the same step as the comparison, so a second call without
    // changes sends nothing. If the tower is gone, the loop ends before it touches the record.
    const std::string &now = gems_[socket], before = std::exchange(carried_[socket], now);
    if (before == now) continue;
    if (!before.empty()) {
      // Removal comes before setting. Replacing "d1-2" by "d1-3" first clears "dm" at tower and
      // server, then sets type "d1" at level 3.
      tower_->removeDiamondByAttr(before);
      server->rmDiamondByName(tower_->getName(), tower_->getBid(), kSockets[socket].attribute);
    }
    if (!now.empty()) {
      tower_->includeDiamondByAttr(now);
      server->enhanceTowerByName(tower_->getName(), tower_->getBid(), Gem(now).kind, Gem(now).level);
    }
  }
}

void TowerPmUICtrl::closeMenu(Node* sender) {
  sendGems();
  DVUIController::closeMenu(sender);
}

void TowerPmUICtrl::calledIntoSmith(Node* sender) {
  // Closing comes first, so the gem changes are sent before the smithy opens for the same tower.
  // If the smithy cannot be created, the panel is closed all the same and the flag stays unset.
  closeMenu(sender);
  SmithUIController* smithy = SmithUIController::create();
  if (!smithy) return;
  smithy->doItemDiamond();
  smithy->setTowerBuilding(tower_);
  openOnHud(smithy, {z() + 1});
  DvGM::shared()->setIsTowerPmToSmith(true);
}

// --- The bubble

bool DVDiamondTips::init(TowerPmUICtrl* target) {
  tipTarget_ = target;
  setContentSize(kBubble);
  // With this anchor a position means the upper right corner, which is what showAt receives.
  setAnchor(1, 1);
  setVisible(false);
  addFrame(this, Style::Field, kBubble, {}, {.anchor = {0, 0}, .z = 0});
  const auto addLine = [this](float y, float size, Color color) {
    return addLabel(this, "", {22, y}, {.size = size, .color = color, .anchor = {0, 0}, .fit = 250});
  };
  gemNameLabel_ = addLine(168, 26, kPaleBlue);
  gemLevelLabel_ = addLine(130, 22, kPaleBlue);
  gemBonusLabel_ = addLine(82, 22, kPaleYellow);
  addIcon(this, "tip_line.png", {6, 124}, {.anchor = {0, 0}});
  Button* button = addButton(this, kOrangeButton, "", {145, 42}, call(this, &DVDiamondTips::doButtonAciton),
                             {.tag = 10000, .priority = kBubblePriority});
  itemLabel_ = addButtonText(button, "", 22);
  return true;
}

// Key and type are kept because the button acts on them later. The bubble stays hidden until
// showAt is called.
void DVDiamondTips::setInfoWithName(const std::string& key, kDiamondpTipType type) {
  gemKey_ = key;
  tipType_ = type;
  const Gem gem(key);
  gemNameLabel_->setText(tr("diamond." + gem.kind));
  gemLevelLabel_->setText(tr("levelNum", gem.level));
  gemBonusLabel_->setText(gem.attributeName() + formatText(" + %.1f%%", store()->getAddPercentByKey(key)));
  itemLabel_->setText(tr(type == kDiamondToSet ? "MosaicDiamond" : "takeOff"));
}

void DVDiamondTips::showAt(Point upperRight) {
  // The lowest corner is 235, which leaves 10 below the bubble: a wish for 200 is raised to 235.
  setPosition(upperRight.x, std::max(upperRight.y, kBubble.height + 10));
  setVisible(true);
}

void DVDiamondTips::doButtonAciton(Node* sender) {
  setVisible(false);
  if (!tipTarget_) return;
  // To set a gem the key is enough, as its type names the socket; to take one out, the tag must
  // have been set by cancelDiamond.
  if (tipType_ == kDiamondToSet)
    tipTarget_->takeDiamondByCateAndName(gemKey_, false);
  else
    tipTarget_->takeOffDiamondWithTag(TargetTag_);
}
