// The unit bar, and the drops of what is chosen in it.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/UnitKeys.h"
#include "engine/base/Log.h"

namespace {

constexpr Size kCell{87, 107};
constexpr int kCellsInView = 10, kTablePriority = -10000;
enum CellPart { kCard = 100, kCount = 101, kHighlight = 103 };

constexpr float kDeployVolumes[] = {0.7f, 1, 1, 0.7f, 0.9f, 0.7f, 1, 0.7f, 1.2f, 1.2f};  // "c1" to "c10"
constexpr float kDeploySoundGap = 0.3f, kAllyInterval = 0.3f, kZoneShownFor = 3;

void addHighlight(Node* cell) {
  addIcon(cell, "commadsoldier_light.png", {}, {.anchor = {0, 0}, .z = 2, .tag = kHighlight});
}

void showCount(Node* cell, int count) {
  cell->child<Label>(kCount)->setText(amountText("x%d", count));
  auto* card = cell->child<Sprite>(kCard);
  card->setGrey(count == 0);
  for (Node* picture : card->children()) static_cast<Sprite*>(picture)->setGrey(count == 0);
}

bool isStrike(const std::string& key) { return unitKind(key).role == UnitKind::Role::Strike; }

MapLayer* shownMap() { return ask(shownBody(), &BaseBody::getMapLayer); }

}  // namespace

// --- The bar

void CommandUI::addUnitBar() {
  Sprite* ground =
      addIcon(this, "UI/battlecommand/commadsoldierbg.png", {22, 72}, {.anchor = {0, 0.5f}, .tag = kUnitBar});
  if (ground->width() > 0) ground->setScaleX((width() - 44) / ground->width());

  const Size view{kCell.width * kCellsInView, kCell.height};
  const float left = (width() - view.width) / 2;
  unitTable_ = TableView::create(view, this, this, this);
  unitTable_->setDirection(ScrollView::Direction::Horizontal);
  unitTable_->setBounces(false);
  unitTable_->setPriority(kTablePriority);
  unitTable_->setPosition(left, 20);
  add(unitTable_, 2);

  Menu* arrows = addMenu(this, priority::kPanelMenu, 4);
  leftArrowItem_ = addButton(arrows, {"UI/battlecommand/leftBtn_soldier.png"}, "", {left - 19, 72},
                             call(this, &CommandUI::calledLeftArrowItem));
  rightArrowItem_ = addButton(arrows, {"UI/battlecommand/rightBtn_soldier.png"}, "",
                              {left + view.width + 19, 72}, call(this, &CommandUI::calledRightArrowItem));
}

void CommandUI::updateSoldierKeyArray() {
  if (getIsReplay()) return;
  unitKeys_ = battleLogic_->getDeployableKeys();
  unitTable_->reload();
  scrolled(unitTable_);
}

// The table follows the finger by itself; this only keeps the touch from the map.
bool CommandUI::touchBegan(Touch* touch) {
  const Node* bar = child(kUnitBar);
  return bar && bar->visibleWithAncestors() && bar->contains(touch->location);
}

int CommandUI::rowCount(TableView* table) {
  return std::max(kCellsInView, static_cast<int>(unitKeys_.size()));
}
Size CommandUI::rowSize(TableView* table, int index) { return kCell; }

TableCell* CommandUI::row(TableView* table, int index) {
  TableCell* cell = table->usedCell();
  if (!cell) cell = TableCell::create();
  cell->removeAll();
  cell->setContentSize(kCell);
  const Point middle{kCell.width / 2, kCell.height / 2};
  if (index >= std::ssize(unitKeys_)) {
    addIcon(cell, "commadsoldier_empty.png", middle);
    return cell;
  }
  Sprite* card = addUnitCard(cell, unitKeys_[index], middle);
  card->setZ(0);
  card->setTag(kCard);
  if (index == selectedIndex_) addHighlight(cell);
  Node* badge = addLevelStar(cell, levelOfEntry(index), {kCell.width, 0});
  badge->setAnchor(1, 0);
  addLabel(cell, "", {kCell.width / 2, kCell.height - 3},
           {.size = 19, .anchor = {0.5f, 1}, .fit = 70, .z = 3, .tag = kCount});
  showCount(cell, unitsLeft(unitKeys_[index]));
  return cell;
}

int CommandUI::unitsLeft(const std::string& key) const {
  const Units* units = attackerBody_ ? attackerBody_->gethaveSoldiers().find(key) : nullptr;
  return units ? static_cast<int>(units->size()) : 0;
}

// The level is kept here: the badge still shows it when the last unit of the entry has been dropped.
int CommandUI::levelOfEntry(int index) {
  const std::string& key = unitKeys_[index];
  if (unitsLeft(key) > 0)
    unitLevelStars_.emplace(index, attackerBody_->gethaveSoldiers()[key].front()->getlevel());
  if (unitLevelStars_.contains(index)) return unitLevelStars_[index];
  const SoldierConfig* army = currentSoldierConfig(true);
  return army ? ask(army->getSoldierModelWithName(rosterName(key)), &SoldierModel::getLevel) : 0;
}

void CommandUI::rowTouched(TableView* table, TableCell* cell) {
  const int index = cell->index();
  if (index >= std::ssize(unitKeys_) || index == selectedIndex_) return;
  noteScreenAction();
  if (Node* before = table->cellAt(selectedIndex_)) before->remove(kHighlight);
  selectedIndex_ = index;
  addHighlight(cell);
  if (GhostBody* enemy = DvGM::shared()->getGhost()) enemy->stopDropping();  // a finger meant the other entry
}

void CommandUI::scrolled(ScrollView* view) {
  constexpr float kNearTheEnd = 10;
  if (!leftArrowItem_) return;
  leftArrowItem_->setVisible(view->offset().x < -kNearTheEnd);
  rightArrowItem_->setVisible(view->offset().x > view->minOffset().x + kNearTheEnd);
}

void CommandUI::calledLeftArrowItem() { scrollUnitBar(1); }
void CommandUI::calledRightArrowItem() { scrollUnitBar(-1); }

void CommandUI::scrollUnitBar(int cells) {
  const float x = static_cast<float>(truncated(unitTable_->offset().x / kCell.width) + cells) * kCell.width;
  unitTable_->glideTo({std::min(0.0f, std::max(x, unitTable_->minOffset().x)), 0}, 0.2f);
}

// --- Drops

bool CommandUI::airborne() {
  endDropDemonstration();
  if (!takesDrops()) return false;
  remove(kDropHint);
  if (!mayLand()) {
    refuseDropPoint();
    return false;
  }
  const std::string key = chosenKind();
  const bool strike = isStrike(key);
  if (!strike) drowPlayerHomeCall();
  if (refused({{key.empty(), "errowarea"}, {unitsLeft(key) == 0, "soldierNumErrow"}})) return false;

  if (!getBattleStarted()) startByDrop();
  if (!strike)
    dropUnit(key);
  else if (DVMagic* cast = battleLogic_->castMissile(selectpoint_, key))
    magicArray_.emplace_back(cast);
  if (Node* cell = unitTable_->cellAt(selectedIndex_)) showCount(cell, unitsLeft(key));
  return true;
}

std::string CommandUI::chosenKind() const {
  return battleLogic_ ? battleLogic_->getSoldierNameByIndex(selectedIndex_) : "";
}

bool CommandUI::mayLand() const { return allowAirborne_ || isStrike(chosenKind()); }

void CommandUI::endDropDemonstration() {
  GhostBody* enemy = DvGM::shared()->getGhost();
  if (enemy && DvGM::shared()->getCurNewTask()) enemy->endGuide();
}

bool CommandUI::takesDrops() const {
  const bool over = DvGM::shared()->getisEndBattle() || timeIsUp_ || isDecided();
  const char* refusal = !battleLogic_ || getIsReplay() ? "isvist or is replay"
                        : over                         ? "The battle is already end"
                        : reportShown_                 ? "the battlereport has already show"
                        : isChanging_                  ? "the change button has already been touched"
                                                       : nullptr;
  if (refusal) log("%s", refusal);
  return !refusal;
}

void CommandUI::refuseDropPoint() {
  toast("errowarea");
  DvGM::shared()->setisDrowLinePlayerHome(true);
  if (MapLayer* map = shownMap()) map->drawPlayerHome();
  unschedule(call(this, &CommandUI::drowPlayerHomeCall));
  scheduleOnce(call(this, &CommandUI::drowPlayerHomeCall), kZoneShownFor);
}

void CommandUI::drowPlayerHomeCall() {
  DvGM::shared()->setisDrowLinePlayerHome(false);
  if (MapLayer* map = shownMap(); map && map->getBatchNode()) map->getBatchNode()->setVisible(false);
}

void CommandUI::startByDrop() {
  DvGM* game = DvGM::shared();
  if (game->getIsRevenge() != 0) game->setIsRevengeThrowSoldier(1);
  const int now = serverSecond();
  startBattle(addClamped(now, -int64_t{battleLogic_->getBattleStartTime()}));
  if (attackLevel_ != 0) battleLogic_->setBattleStartTime(now);
}

void CommandUI::dropUnit(const std::string& key) {
  battleLogic_->throwSoldierByUnitPos(selectpoint_, key, false);
  if (unitKind(key).role == UnitKind::Role::DropShip)
    schedule(call(this, &CommandUI::allianceBorne), kAllyInterval,
             static_cast<int>(attackerBody_->getallenceSoldiers().size()) + 1);
  if (!deploySoundReady_ || key.starts_with('h')) return;
  playAirborneMusicEffect(key);
  deploySoundReady_ = false;
  scheduleOnce(call(this, &CommandUI::isPlaySoMusic), kDeploySoundGap);
}

void CommandUI::allianceBorne() {
  if (attackerBody_ && !attackerBody_->getallenceSoldiers().empty())
    battleLogic_->throwSoldierByUnitPos(selectpoint_, "c11", true);
}

void CommandUI::playAirborneMusicEffect(const std::string& key) {
  const int number = unitNumber(key, 'c');
  if (number < 1 || number > std::ssize(kDeployVolumes)) return;
  DVAudioGM::sharedEngine()->playOnceEffect(formatText("sound_deployC%d.mp3", number),
                                            kDeployVolumes[number - 1]);
}
