/*
 * Builds the player's own base out of one reply of the server. init resets the shared state in
 * DvGM and asks for the data; getUserInfoEnd keeps the reply in userInfo_ and, unless a dialog
 * ends the loading, starts the timer of update. Its first pass fills the models and adds the HUD,
 * its second makes what stands on the map, and the rest only move the bar before the door opens.
 * The order within both passes matters, because later calls use the members and the DvGM values
 * that earlier ones set. releasePlayerCacheWhenAttack sends what is pending and then lets the data
 * go.
 */
#include "Classes/map/PlayerBody.h"

#include <climits>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/ChestEvent.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingAtt.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/TombstoneSprite.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/main/TowerPmUICtrl.h"
#include "Classes/ui/social/ChatView.h"
#include "Classes/ui/tutorial/NewTaskView.h"
#include "engine/base/Log.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

namespace {

// The dialog is the end of this loading: the server's clock stands, and nothing is built.
void stopLoading(SmallDialog* dialog, int z) {
  // With no upcoming scene the dialog is not added, but the clock is stopped all the same.
  if (Scene* scene = Director::shared().upcoming()) scene->add(dialog, z);
  NetAPI::shareInstance()->stopClock();
}

}  // namespace

PlayerBody::PlayerBody() = default;
PlayerBody::~PlayerBody() { forgetWalkers(); }

bool PlayerBody::init() {
  if (!BaseBody::init()) return false;
  Pathing::clear();  // an own base starts from an empty grid
  DvGM* game = DvGM::shared();
  game->setPlayer(this);
  game->setCurPlace(kPlaceOwnBase);
  game->setCurIsPlayer(true);
  game->setBatchMove(false);
  // The windows that would lead back to the smithy are gone.
  game->setIsSmithToShop(false);
  game->setIsSmithToVip(false);
  game->setIsTowerPmToSmith(false);
  CommandUI::setIsReplay(false);
  drawHome();  // the timer that ends the outline has gone with the last scene
  if (isSwitchedOn("movebatch")) game->setOpenBatchMove(true);
  game->setBattleXpVar(json::intAt(DvConfig::shared()->getHeroesConfig(), "expValue"));
  NetAPI::shareInstance()->sendGetUserInfo();
  return true;
}

void PlayerBody::getUserInfoEnd(const Json::Value& reply) {
  userInfo_ = json::get(reply, "d");
  // Each reply is built from the first step on, even if an earlier loading had got further.
  loadStep_ = 0;
  const Json::Value& fun = json::get(userInfo_, "fun");
  // An update goes before the other two checks, and handleMaintInfo is not called once
  // handleRegInfo has refused. So no more than one dialog opens, and the timer starts only if none
  // did.
  if (json::boolAt(fun, "update")) return handleUpdateInfo();
  if (handleRegInfo(json::get(userInfo_, "reg")) && handleMaintInfo(json::get(fun, "maint")))
    Scheduler::shared().schedule(call(this, &PlayerBody::update));
}

void PlayerBody::handleUpdateInfo() {
  log("update--");
  SmallDialog* dialog = SmallDialog::createUpdateAction();
  dialog->getSmallLabel()->setText(tr("newversion"));
  stopLoading(dialog, 999);
  Director::shared().pause();
}

bool PlayerBody::handleRegInfo(const Json::Value& reg) {
  // Loading goes on only if both hold: beingAttack is missing or null, and flag is exactly 1.
  if (json::get(reg, "beingAttack").isNull() && json::intAt(reg, "flag") == 1) return true;
  // Unlike an update or maintenance, this stop leaves the director running; the dialog is given
  // the time that is left.
  stopLoading(SmallDialog::creatAttackWarningTime(json::intAt(reg, "lefttime")), INT_MAX);
  return false;
}

bool PlayerBody::handleMaintInfo(const Json::Value& maintenance) {
  if (!json::boolAt(maintenance, "flag")) return true;
  SmallDialog* dialog = SmallDialog::creatNoScreenAction(false);
  dialog->getSmallLabel()->setText(json::textAt(maintenance, "c"));
  stopLoading(dialog, 999);
  Director::shared().pause();
  return false;
}

void PlayerBody::update() {
  // The base is built over some frames, so that the bar moves. The door opens after the long ones, whose time
  // would swallow its movement.
  static constexpr int kPercentAfter[] = {22, 72, 84, 95, 100};
  // Only steps 0 and 1 do work. Steps 2 to 4 are short passes that show 84, 95 and 100.
  if (loadStep_ == 0) startModels();
  if (loadStep_ == 1) buildBase();
  MainLoadingLayer::setLoadingProgress(kPercentAfter[loadStep_]);
  // The pass that shows 100 raises loadStep_ from 4 to 5, the number of entries, and so goes on to
  // end the timer. Another pass would read past the end of kPercentAfter.
  if (++loadStep_ < static_cast<int>(std::size(kPercentAfter))) return;
  Scheduler::shared().unschedule(call(this, &PlayerBody::update));
  const GameBackground* background = DvGM::shared()->getGameBg();
  // The background or its door may be absent; the base is complete by then and simply has nothing
  // to open.
  if (auto* door = background ? background->child<DVLoadingDoor>(DVLoadingDoor::kTag) : nullptr)
    door->openDoor();
}

// --- The first frame: the models

void PlayerBody::startModels() {
  DvGM* game = DvGM::shared();
  DvConfig* config = DvConfig::shared();
  const Json::Value& events = json::get(userInfo_, "z");
  config->setActiveConfig(events);
  game->setChestET(json::intAt(events, kChestEvent, "et"));
  if (getIsActiveOpen(kUpgradeEvent)) game->setNewSpeedUp(json::get(events, kUpgradeEvent));
  // Comes early because newTaskName_ and the flag in DvGM decide later whether the tutorial starts
  // and whether offers, walkers and greeting windows are held back.
  readTutorial();
  buffInfo_ = DVBuffInfo::create(json::at(userInfo_, "u", "buff"));
  buildingAtt_ = DVBuildingAtt::create(json::get(userInfo_, "attr"));
  AllianceTechInfo::shareInstance()->readAlliance(json::get(userInfo_, "alliance"));
  takeAllianceBuff(json::get(userInfo_, "alliance"));
  config->setMessageConfig(json::get(userInfo_, "fun"));
  Platform::setPaypal(json::textAt(userInfo_, "fun", "paypal"));
  if (isSwitchedOn("movebatch")) game->setOpenBatchMove(true);  // `init` cannot know it at the first log-in
  makeAccount(true);
  addHud();
  readRecords();
  itemConfig_ = ItemConfig::createWithData(json::get(userInfo_, "g"), json::get(userInfo_, "a"));
  // Has to exist before the second pass, where buildBase hands it the heroes and the missiles
  // without a test for null.
  soldierConfig_ = SoldierConfig::createWithData(json::get(userInfo_, "s"), this);
  const Json::Value& event = json::get(userInfo_, "pvpActive");
  game->setBattledTimes(json::intAt(event, "expLimit", "c"));
  game->setMaxBattleGetXp(json::intAt(event, "expLimit", "m"));
  game->setresouseMultiple(json::floatAt(event, "p1", "fix"));
  game->setrankMultiple(json::floatAt(event, "p2", "fix"));
  game->setFriendsInfo(0);
  const Json::Value& achievements = json::get(userInfo_, "ach");
  // An empty record is not passed on, so AchievementInfo keeps what it holds.
  if (!json::isEmpty(achievements)) AchievementInfo::shareInstance()->setAchievementInfo(achievements);
}

void PlayerBody::readTutorial() {
  for (const std::string& name : json::members(json::get(userInfo_, "rt"))) {
    // Only a name that contains the letter n starts the tutorial. If several do, the last one
    // listed stays in newTaskName_. The flag is only ever raised here, not cleared.
    if (name.find('n') == std::string::npos) continue;
    newTaskName_ = name;
    DvGM::shared()->setCurNewTask(true);
  }
}

void PlayerBody::addHud() {
  // The steps that follow test mainUI_ before they use it, so a base without a HUD can still be
  // built.
  mainUI_ = MainUICtrl::create();
  addToScene(mainUI_, kHudZ);
}

// Reads what the base only keeps for the screens.
void PlayerBody::readRecords() {
  const Json::Value &checkpoints = json::get(userInfo_, "ch"), &history = json::get(userInfo_, "log");
  // Only one of the two members is written: an empty record makes gch_ an empty object, and any
  // other goes to checkpoints_.
  if (json::isEmpty(checkpoints))
    gch_ = Json::objectValue;
  else
    checkpoints_ = checkpoints;
  // Anything but an object, such as null or an array, becomes an empty object, so glog_ can be
  // read as one either way.
  glog_ = history.isObject() ? NetAPI::jsonToDictionary(history) : Json::Value(Json::objectValue);
  const Json::Value& renaming = json::at(userInfo_, "fun", "changename");
  setRenamedData({json::intAt(renaming, "c"), json::intAt(renaming, "gold")});
}

// --- The second frame: what stands and walks on the map

void PlayerBody::buildBase() {
  MainLoadingLayer::setLoadingProgress(50);
  DvGM* game = DvGM::shared();
  const Json::Value &user = json::get(userInfo_, "u"), &buildings = json::get(userInfo_, "b");
  game->setCommandCenterMaxLv(getBuildingMaxLevel("commandCenter", "cc"));
  account_->setValueWithJson(user, json::get(userInfo_, "x"));
  workers_ = DVWorkerSystem::create(mapLayer_);
  buildingSystem_ = DVBuildingSystem::create(true);
  buildingSystem_->initBuildings(buildings);
  // Waits for both the workers and the buildings, which have just been made.
  if (mainUI_) mainUI_->setWorkers();
  soldierConfig_->setHeroInfo(json::get(userInfo_, "hero"));
  buildingSystem_->maxBarrackLevel();
  game->setBoxNum(json::size(json::at(buildings, "box", "b1", "_ab")));
  startTutorial();
  askForNotices();
  readAlliance();
  readDailyTasks();
  // Obstacles go before tombstones, because addTombstones puts a stone only on a cell that the
  // grid shows as free.
  placeObstacles();
  addTombstones();
  showOffers();
  account_->setAllianceInfo(json::get(userInfo_, "alliance"));
  buildingSystem_->showAllianceIcon();
  // The chat is made here but joins the HUD only after the ground is laid and work has been
  // resumed; the RefPtr keeps it alive until then.
  const RefPtr<ChatView> chat = ChatView::creatChatView();
  soldierConfig_->setMissileInfo(json::at(userInfo_, "missile", "d"));
  // The account is read once more: buildings and army have changed it meanwhile, but the server's values
  // hold.
  account_->setValueWithJson(user, json::get(userInfo_, "x"));
  // The map's number comes from the account, so this follows its second reading.
  mapLayer_->loadBg(account_->getUsingMapId());
  resumeWork();
  addChat(chat);  // below the windows that greet
  greet();
  NetAPI::shareInstance()->getAllianceInfoMessage();
  // The life of a tower depends on the commanders, who were not known when the towers were made.
  for (DVBuilding* tower : buildingSystem_->getBuildArrayByCategory("tower"))
    tower->setLife(tower->getLife());
}

void PlayerBody::startTutorial() {
  // Without a name from readTutorial no view is made. The one that is made lies one level above
  // the HUD.
  NewTaskView* tutorial = newTaskName_.empty() ? nullptr : NewTaskView::create();
  if (!tutorial) return;
  tutorial->initByTaskName(newTaskName_);
  addToScene(tutorial, kHudZ + 1);
}

void PlayerBody::askForNotices() {
  // The request is sent in any case; a notice that came with the user's data is stored only if
  // there is one.
  NetAPI::shareInstance()->getNotice();
  const Json::Value& notice = json::at(userInfo_, "fun", "notice");
  if (!notice.isNull()) DvGM::shared()->setActiveNotice(notice);
}

void PlayerBody::readAlliance() {
  const Json::Value& alliance = json::get(userInfo_, "alliance");
  DvGM::shared()->setlastShareTime(json::intAt(alliance, "lsvt"));
  setLastAllianceTime(json::intAt(alliance, "dt"));
  // Empty troops leave allianceTroops_ as it was. In the same way a missing "eat" does not
  // overwrite the time that DvGM holds.
  if (!json::isEmpty(json::get(alliance, "s"))) allianceTroops_ = alliance["s"];
  if (json::has(alliance, "eat")) DvGM::shared()->setEditAllianceTime(json::intAt(alliance, "eat"));
}

void PlayerBody::readDailyTasks() {
  const Json::Value& daily = json::get(userInfo_, "dt");
  // Without daily tasks in the reply, neither FirstLoginLevel nor DailyTaskInfo is touched.
  if (json::isEmpty(daily)) return;
  DvGM::shared()->setFirstLoginLevel(json::intAt(daily, "u", "blevel"));
  DailyTaskInfo::shareInstance()->setDailyTaskInfo(json::get(daily, "d"));
}

// The server lets obstacles grow, and leaves it to the game where.
void PlayerBody::placeObstacles() {
  for (DVBuilding* obstacle : buildingSystem_->getBuildArrayByCategory("obstacle")) {
    // A position of exactly zero marks an obstacle that has no place yet; the others stay where
    // the server has them.
    if (obstacle->position() != Point{}) continue;
    const Point place = Pathing::getRandPoint(obstacle->getBulkCol());
    obstacle->settleAt(Pathing::fromISOForBuilding(place));
    // The cells are taken within the loop, before the next obstacle looks for its place.
    obstacle->addBlock();
    // The server is told the point as getRandPoint gave it, cut to whole numbers, not the
    // converted one that the building settles at.
    NetAPI::shareInstance()->addObWithBid(obstacle->getBid(), obstacle->getName(), static_cast<int>(place.x),
                                          static_cast<int>(place.y));
  }
}

void PlayerBody::addTombstones() {
  constexpr int kTombstoneZ = 30;
  DvGM* game = DvGM::shared();
  const Json::Value& tombs = json::get(userInfo_, "tomb");
  // DvGM keeps this list beyond the life of a base, so stones of an earlier one have to go first.
  game->getArrayTomSprite().clear();
  for (const Json::Value& tomb : tombs) {
    const Point cell = Pathing::fromISO(
        {static_cast<float>(json::intAt(tomb, "x")), static_cast<float>(json::intAt(tomb, "y"))});
    // Anything but 0 means that the cell is not free, and the tomb gets no stone.
    if (Pathing::getPlaceInfo(static_cast<int>(cell.x), static_cast<int>(cell.y), true) != 0) continue;
    TombstoneSprite* stone = TombstoneSprite::create();
    if (!stone) continue;
    stone->setPosition(Pathing::toISO(cell));
    mapLayer_->add(stone, kTombstoneZ);
    game->getArrayTomSprite().emplace_back(stone);
  }
  // Counts the tombs of the reply, not the stones: of five tombs with two on taken cells, three
  // are shown and the number is 5.
  game->setNumSoilder(json::size(tombs));
}

void PlayerBody::showOffers() {
  if (!mainUI_) return;
  mainUI_->setMessageCenter();
  // The mark for the double first purchase is held back during the tutorial.
  if (!DvGM::shared()->getCurNewTask() && firstPurchaseCountsDouble())
    mainUI_->setFirstDoubleItemVisible(true);
}

// Heroes, walkers and the missile base go on with what they were doing.
void PlayerBody::resumeWork() {
  DvGM::shared()->setRecruitHeroLimit(json::at(userInfo_, "hero", "limit"));
  buildingSystem_->initHeros();
  // No walkers appear while the tutorial runs.
  if (!DvGM::shared()->getCurNewTask()) initlizeNpc();
  // The cast gives null if there is no such building or it is of another kind, and the missile
  // data is then passed over.
  if (auto* missileBase = dynamic_cast<DVMissileBase*>(building("missilebase", "m1"))) {
    missileBase->includeDataByInfo(json::at(userInfo_, "missile", "b"));
    missileBase->showBuildingTip();
  }
}

// Shows the attacks since the last log-in or else the news, and may ask the player to rate the game.
void PlayerBody::greet() {
  DvGM* game = DvGM::shared();
  game->setIsFirstLogin(json::boolAt(userInfo_, "u", "firstLogin"));
  // No window opens by itself without a HUD or during the tutorial.
  const bool mayOpen = mainUI_ && !game->getCurNewTask();
  const int player = account_ ? account_->getGameId() : 0;
  const Json::Value& attacks = json::at(userInfo_, "m", "attackLog");
  // Attacks go before the news and are shown whenever the reply has some. The news opens only if
  // the player's number differs from the one stored below, so not again when the same player's
  // base is rebuilt.
  if (mayOpen && !json::isEmpty(json::get(attacks, "d")))
    attackLogBy(attacks);
  else if (mayOpen && game->getIsHadLogIn() != player &&
           (game->getIsFirstLogin() || game->getMsgCount() != 0))
    mainUI_->msgCenterMenu();
  // Stored after the test above, which needs the old value, and also when nothing could open. If
  // it holds 0 and player 7 comes, the news may open; at 7's next loading the two are equal and it
  // stays shut.
  game->setIsHadLogIn(player);
  if (mayOpen && game->getCurIsPlayer() && isSwitchedOn("review"))
    openOnHud(SmallDialog::createGoToAppStore(), hud::kDialog);
}

void PlayerBody::attackLogBy(const Json::Value& log) {
  // Tests the log itself, so a caller may pass an empty one.
  if (mainUI_ && !json::isEmpty(json::get(log, "d"))) mainUI_->showBeAttacked(log);
}

void PlayerBody::addChat(ChatView* chat) {
  if (!chat || !mainUI_) return;
  mainUI_->add(chat, 9);
  chat->setIsSwitchForChat(true);
  const Json::Value& muted = json::at(userInfo_, "shieldChat", "list");
  // An empty list of muted players is passed on as null, not as an empty value.
  chat->setShieldJson(json::isEmpty(muted) ? json::kNull : muted);
}

void PlayerBody::sendUnsent() {
  if (TowerPmUICtrl* gems = TowerPmUICtrl::shared()) gems->sendGems();
  // A building that stands in its place stays lit, since the game may go on; one that is being dragged comes
  // down.
  DvGM* game = DvGM::shared();
  if (DVBuilding* lit = game->getLightBuilding(); lit && !newBuilding_)
    lit->getIsBlockRemoved() ? game->setLightBuilding(nullptr) : lit->resetPosition();
  // There is no building system until the second pass of update, and a loading that was stopped
  // never gets there.
  if (!buildingSystem_) return;
  // Each building with a queue sends its own pending orders.
  for (DVQueueBuilding* line : buildingSystem_->allOf<DVQueueBuilding>()) line->sendPostWhenCloseWindow();
}

void PlayerBody::releasePlayerCacheWhenAttack() {
  // Must come first: it still needs the buildings, the light building and the game's state, which
  // the base class may let go below.
  sendUnsent();
  editMode_ = false;
  // If the base is released while it is loading, a further pass of update would build from the
  // emptied userInfo_.
  Scheduler::shared().unschedule(call(this, &PlayerBody::update));
  userInfo_ = Json::Value();
  // The stones are also held by DvGM, so its list is cleared along with the base.
  DvGM::shared()->getArrayTomSprite().clear();
  BaseBody::releasePlayerCacheWhenAttack();
}
