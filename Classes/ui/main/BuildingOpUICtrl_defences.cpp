// The actions of the bar for walls, towers, mines and heroes.
#include "Classes/battle/Pathing.h"
#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/DVWall.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Ask.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/BarOffers.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

NetAPI* server() { return NetAPI::shareInstance(); }

// Compares the headquarters with what the wall's next level asks for: if level 5 is needed and the
// headquarters is at 4, this is true. The last argument, 0, is the value used when the entry names
// no need.
bool headquartersIsTooLowFor(const DVBuilding* wall) {
  return shownBuildingSystem()->getBasementLevel() <
         json::intAt(wall->levelEntry(wall->getLevel() + 1), "_need", "basement.basement", 0);
}

Cost rearmingCost(const DVLandMine* mine) {  // null: of all
  return {Resource::ra,
          mine ? mine->getRebuildNeedRes() : shownBuildingSystem()->getRebuildAllLandmineNeedRes()};
}

// The result is the metal amount that the callers pass to the server. They stop at 0, so no mine
// is rearmed without a payment.
int payForRearming(const DVLandMine* mine) {  // 0 when nothing is to be paid, or the gold does not reach
  const Cost cost = rearmingCost(mine);
  if (cost.amount == 0 || !DvGM::shared()->checkGoldShowOnUICtrl(cost.gold(), nullptr)) return 0;
  cost.pay();
  return cost.amount;
}

}  // namespace

// --- Walls

void BuildingOpUICtrl::selectAllWall(Node* sender) {
  auto* wall = buildingAs<DVWall>();
  // A wall that lies on another building is only deselected; no row is gathered from there.
  if (wall->getIsCollision()) return DvGM::shared()->setLightBuilding(nullptr);
  const int alongX = wall->getLineWallNumber(kWallAlongX), alongY = wall->getLineWallNumber(kWallAlongY);
  // A wall with no neighbour in line counts 1 both ways, and then only the bar is reopened.
  // Otherwise the longer line is taken, and x at a tie: 5 along x and 3 along y selects the five.
  if (alongX > 1 || alongY > 1) {
    DvGM* game = DvGM::shared();
    const tWallChooseDirection direction = alongX >= alongY ? kWallAlongX : kWallAlongY;
    game->setCurWallDirection(direction);
    // flip counts its quarter turns from this value and takes odd ones as lying along x, so
    // kWallAlongX must be odd and kWallAlongY even.
    game->setCurWallFlipDirection(direction);
    wall->getLineWall(direction);
    for (DVBuilding* piece : game->getPlayer()->getBatchWall()) piece->setDrawArea(true);
    BatchWallCenter_ = wall->getUnitPosition();
    game->setBatchMove(true);
  }
  reopen();
}

void BuildingOpUICtrl::flip(Node* sender) {
  DvGM* game = DvGM::shared();
  if (!game->getLightBuilding()) return;
  // Taken anew from the selected wall, which may have been moved since the row was chosen.
  const Point centre = BatchWallCenter_ = game->getLightBuilding()->getUnitPosition();
  const int turn = game->getCurWallFlipDirection();
  const bool wasAlongX = turn % 2 == 1;
  for (DVBuilding* wall : game->getPlayer()->getBatchWall()) {
    const Point from = wall->getUnitPosition() - centre;
    // One quarter turn about the centre. A wall at offset (2, 0) goes to (0, -2), then (-2, 0),
    // (0, 2) and back to (2, 0) after four turns.
    wall->moving(Pathing::toISO(centre + (wasAlongX ? Point{0, -from.x} : Point{from.y, 0})));
  }
  // Only after all pieces have moved, so that the row is put down as a whole in its new position.
  game->getPlayer()->putRowDown();
  // Runs 1, 2, 3, 4 and then 1 again.
  game->setCurWallFlipDirection(turn % 4 + 1);
  game->setCurWallDirection(wasAlongX ? kWallAlongY : kWallAlongX);
}

// Checks the VIP level for the walls' next level first, then the headquarters, and names only the
// first obstacle. It is asked both before the question and again once the player has agreed.
bool BuildingOpUICtrl::mayUpgradeAll() const {
  const int vip = VipInfo::upgradeWallNeedVipLevel(building_->getLevel() + 1);
  if (ownVipLevel() >= vip) return !refused({{headquartersIsTooLowFor(building_), "basementLvNotEnough"}});
  toast("needviplevel", vip);
  return false;
}

void BuildingOpUICtrl::upgradeAll(Node* sender) {
  if (!mayUpgradeAll()) return;
  // The amount to be charged, with the event's reduction, while the question passes on the gold
  // before it. kOver says that the wall is gone.
  const auto price = [building = building_] {
    return building ? goldInFullSpeedEvent(getUpgradeAllDefenceGold(building).gold) : kOver;
  };
  const auto question = [building = building_](int, const Callback<Node*>& yes) {
    const int level = building->getLevel();
    return SmallDialog::creatConfirmCallBack2(tr("confirmupgardall", level, level + 1), yes,
                                              getUpgradeAllDefenceGold(building).gold);
  };
  offerForGold({price, question, call(this, &BuildingOpUICtrl::confirmupgradeAllDefence)},
               MainUICtrl::shareMainUICtrl(), {.z = 2});
}

void BuildingOpUICtrl::confirmupgradeAllDefence(int gold) {
  auto* wall = buildingAs<DVWall>();
  // Time may have passed while the question was open, so the wall, both levels and the gold are
  // checked again before anything changes.
  if (!wall || !mayUpgradeAll() || !DvGM::shared()->checkGoldShowOnUICtrl(gold, nullptr)) return;
  const WallUpgrade upgrade = getUpgradeAllDefenceGold(wall);
  // Read before the loop, because the wall itself may be among the pieces: from level 4 all go to
  // 5, and reading it afterwards would send 6 to the server.
  const int level = wall->getLevel() + 1;
  for (DVBuilding* piece : upgrade.walls) piece->setLevel(level);
  NetAccount* account = ownAccount();
  account->setXp(addClamped(account->getXp(), upgrade.xp));
  account->setGold(account->getGold() - gold);
  server()->upgradeAllBuildByType(wall->getCategory(), wall->getName(), level);
  showAgain();
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("d4", 1);
  wall->playConstructionAnim();
}

// --- Towers with two modes and ammunition

void BuildingOpUICtrl::land(Node* sender) { switchMode(DVTower::kNarrow, DVTower::kWide); }
void BuildingOpUICtrl::air(Node* sender) { switchMode(DVTower::kWide, DVTower::kNarrow); }

// Acts only if the tower is still in the mode the button was made for, so a second press neither
// switches back nor sends another message.
void BuildingOpUICtrl::switchMode(int from, int to) {
  auto* tower = buildingAs<DVTower>();
  if (tower->getattacktype() != from) return;
  tower->changeAttackType(to);
  server()->changeTowerAir(tower->getCategory(), tower->getName(), tower->getBid(), to);
  showAgain();
}

void BuildingOpUICtrl::empty(Node* sender) {
  auto* tower = buildingAs<DVTower>();
  const int rounds = tower->getCanBullet();
  // The dull ammunition buttons lead here as well, and these are the reasons they give.
  if (refused({{tower->getbulletRemainNum() >= tower->getbulletMaxNum(), "bulletMaxNum"},
               {rounds <= 0, "resourceLack"}}))
    return;
  // The cost is read and taken before the rounds are raised, so it is the cost for the magazine as
  // it was. With 40 rounds left and 25 to be had, the tower ends at 65.
  addStock(ownAccount(), *tower->kind().ammunition, -tower->getBulletNeedRb());
  tower->setbulletRemainNum(tower->getbulletRemainNum() + rounds);
  showAgain();
  server()->fillAmmo(tower->getCategory(), tower->getName(), tower->getBid());
}

// --- Mines

void BuildingOpUICtrl::reBuildLandmine(Node* sender) {
  // The strong pointer keeps the mine alive for as long as the offer can ask for its price.
  payOrOffer([mine = RefPtr(buildingAs<DVLandMine>())] { return rearmingCost(mine); },
             MainUICtrl::shareMainUICtrl(), call(this, &BuildingOpUICtrl::reBuildLandmineCallback));
}

void BuildingOpUICtrl::reBuildAllLandmine(Node* sender) {
  payOrOffer([] { return rearmingCost(nullptr); }, MainUICtrl::shareMainUICtrl(),
             call(this, &BuildingOpUICtrl::reBuildAllLandmineCallback));
}

void BuildingOpUICtrl::reBuildLandmineCallback(bool ifFillRes) {
  auto* mine = buildingAs<DVLandMine>();
  // The null test must stay in front: to payForRearming a null mine means all mines, and the
  // player would pay for every one.
  const int metal = mine ? payForRearming(mine) : 0;
  if (metal == 0) return;
  server()->rebuildLandmine(mine->getName(), mine->getBid(), metal, ifFillRes);
  mine->rebuildLandmine();
  reopen();
}

void BuildingOpUICtrl::reBuildAllLandmineCallback(bool ifFillRes) {
  const int metal = payForRearming(nullptr);
  if (metal == 0) return;
  // The amount sent is the one just paid; only then are the mines rearmed here and the row
  // redrawn.
  server()->rebuildAllLandmine(metal, ifFillRes);
  shownBuildingSystem()->rebuildAllLandmine();
  reopen();
}

// --- The hero of a hall

void BuildingOpUICtrl::attack(Node* sender) {
  auto* hall = buildingAs<DVHeroHall>();
  HeroModel* hero = hallHero();
  // State 0 is standing by and 1 is fighting. attack starts only from 0 and truce only from 1, so
  // a repeated press does nothing.
  if (!hero || hall->getHeroSt() != 0) return;
  if (!hero->checkBloodIsFull()) return toast("blood_not_full");
  hall->setHeroSt(1);
  server()->heroGoFight(hero->getCategory(), hero->getKey());
  hero->setStatus(kHeroStAttack);
  // There may be no walker on the map. Its flags are set before it looks for a target, so that the
  // search already goes by them.
  if (DVFarmer* walker = hall->getnode()) {
    walker->setattack(false);
    walker->searchBuildingTarget();
  }
  showAgain();
}

// The way back from attack, but without its health test: a wounded hero can be called off at any
// time.
void BuildingOpUICtrl::truce(Node* sender) {
  auto* hall = buildingAs<DVHeroHall>();
  HeroModel* hero = hallHero();
  if (!hero || hall->getHeroSt() != 1) return;
  hall->setHeroSt(0);
  hero->setStatus(kHeroStStandby);
  server()->mainHeroStandby(hero->getCategory());
  if (DVFarmer* walker = hall->getnode()) {
    walker->setattack(true);
    walker->setChange(false);
    walker->searchBuildingTarget();
  }
  showAgain();
}

void BuildingOpUICtrl::repair(Node* sender) {
  HeroModel* hero = hallHero();
  if (!hero || hero->checkBloodIsFull()) return;
  server()->repairHero(hero->getCategory(), hero->getKey());
  currentSoldierConfig(true)->repairHero(hero, hero->getCategory());
  // The bar's check stops this animation when the hero has neither a repair nor an upgrade running
  // and the hall is not being built.
  building_->startAnimation();
  showAgain();
}

void BuildingOpUICtrl::completeHero(Node* sender) {
  if (HeroModel* hero = hallHero())
    openOnHud(sender->tag() == kCompleteHeroUpgrade ? SmallDialog::creatCompleteHeroUpgrade(hero)
                                                    : SmallDialog::creatCompleteHeroRepair(hero),
              hud::kCancelDialog);
}

void BuildingOpUICtrl::stopHeroUpgrade(Node* sender) {
  // The upgrade may have ended while the button was still shown, and then there is nothing to ask
  // about.
  if (HeroModel* hero = hallHero(); hero && hero->getUpgradeSt() > 0)
    openOnHud(SmallDialog::creatStopHeroUpgrade(hero), hud::kCancelDialog);
}
