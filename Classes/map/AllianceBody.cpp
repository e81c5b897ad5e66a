/*
 * Builds the map of an alliance's base from a server reply. The body is registered in DvGM first,
 * then initwithGameID fills the account, sets up the workers and the HUD and finally places the
 * buildings. The account comes first because the HUD's contribution bar shows a value from it.
 */
#include "Classes/map/AllianceBody.h"

#include <climits>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr int kBuilders = 2;
constexpr Point kMapMiddle{1280, 1024};

// Takes the name and the icon from the player's own account, not from the account that the reply
// fills.
void addHeader(Node* hud) {
  const Json::Value alliance = ask(ownAccount(), &NetAccount::getAllianceInfo);
  const float y = hud->height() - 40;
  addIcon(hud, allianceIconFrame(json::intAt(alliance, "pic")), {40, y}, {.scale = 0.8f});
  addText(hud, json::textAt(alliance, "name"), {75, y},
          {.size = 20, .anchor = {0, 0.5f}, .fit = 280, .outlined = true});
}

}  // namespace

AllianceBody* AllianceBody::createWithGameIDAndAttackLevel(int uid, bool visit, const Json::Value& reply) {
  AllianceBody* body = make<AllianceBody>();
  if (!body) return nullptr;
  DvGM::shared()->setCurPlace(kPlaceAllianceBase);
  DvGM::shared()->setAlliance(body);
  body->initwithGameID(uid, reply);
  body->mapLayer_->loadBg(1);
  // The lowest possible z keeps the picture beneath everything else on the map layer.
  addIcon(body->mapLayer_, "mainui/mapBgAlliance.png", kMapMiddle, {.z = INT_MIN});
  return body;
}

void AllianceBody::initwithGameID(int uid, const Json::Value& reply) {
  const Json::Value &data = json::get(reply, "d"), &user = json::get(data, "u");
  mainUI_ = MainUICtrl::create();
  makeAccount(false);
  account_->setValueWithJson(user, json::get(data, "x"));
  // Set after setValueWithJson, so that the fixed number of builders holds whatever the reply
  // brought.
  account_->setWorkers(kBuilders);
  account_->setAllianceCsv(json::intAt(user, "csv"));
  account_->setAllianceCtv(json::intAt(user, "ctv"));
  account_->setAlliancePos(json::intAt(user, "po"));
  account_->setAllianceCtvLimit(json::intAt(user, "ctvlimit"));
  // Created before the HUD is told to show the workers.
  workers_ = DVWorkerSystem::create(mapLayer_);
  if (mainUI_) {
    mainUI_->setWorkers();
    mainUI_->setEventOption(false);
    addHeader(mainUI_);
    mainUI_->addContributionBar(account_->getAllianceCsv());
    addToScene(mainUI_, kHudZ);
  }
  // Stands outside the HUD's test: the buildings are placed even when no HUD could be made.
  buildingSystem_ = DVBuildingSystem::create(false);
  buildingSystem_->initBuildings(json::get(data, "b"));
}
