#include "Classes/map/AllianceBody.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Text.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr int kBuilders = 2;
constexpr int kContributionTag = 175;
constexpr Point kLeftMiddle{0, 0.5f};

void addHeader(Node* hud) {
  const Json::Value alliance = ask(ownAccount(), &NetAccount::getAllianceInfo);
  const float y = hud->height() - 40;
  addIcon(hud, formatText("allianceIcon_%d.png", json::intAt(alliance, "pic")), {40, y}, {.scale = 0.8f});
  addText(hud, json::textAt(alliance, "name"), {75, y}, {.size = 20, .anchor = kLeftMiddle, .fit = 280, .outlined = true});
}

void addContribution(Node* hud, int amount) {
  Sprite* bar = addIcon(hud, "mainui_bar_short.png", {375, hud->height() - 43},
                        {.anchor = kLeftMiddle, .tag = hud::kContributionBar});
  const float y = bar->height() / 2;
  addIcon(bar, "icon_round.png", {35, y}, {.z = 2});
  addIcon(bar, "UI/skill/csv.png", {35, y + 3}, {.scale = 0.6f, .z = 3});
  addLabel(bar, std::to_string(amount), {85, y + 3},
           {.size = 16, .anchor = kLeftMiddle, .z = 2, .tag = kContributionTag});
  addLabel(bar, tr("AllianceSkillText_CTV"), {50, 51}, {.size = 17, .anchor = {0, 0}, .z = 3});
}

}  // namespace

AllianceBody* AllianceBody::createWithGameIDAndAttackLevel(int uid, bool visit, const Json::Value& reply) {
  AllianceBody* body = make<AllianceBody>();
  if (!body) return nullptr;
  DvGM::shared()->setCurPlace(kPlaceAllianceBase);
  DvGM::shared()->setAlliance(body);
  body->initwithGameID(uid, reply);
  body->mapLayer_->loadBg(1);
  return body;
}

void AllianceBody::initwithGameID(int uid, const Json::Value& reply) {
  const Json::Value &data = json::get(reply, "d"), &user = json::get(data, "u");
  mainUI_ = MainUICtrl::create();
  makeAccount(false);
  account_->setValueWithJson(user, json::get(data, "x"));
  account_->setWorkers(kBuilders);
  account_->setAllianceCsv(json::intAt(user, "csv"));
  account_->setAllianceCtv(json::intAt(user, "ctv"));
  account_->setAlliancePos(json::intAt(user, "po"));
  account_->setAllianceCtvLimit(json::intAt(user, "ctvlimit"));
  workers_ = DVWorkerSystem::create(mapLayer_);
  if (mainUI_) {
    mainUI_->setWorkers();
    mainUI_->setEventOption(false);
    addHeader(mainUI_);
    addContribution(mainUI_, account_->getAllianceCsv());
    addToScene(mainUI_, kHudZ);
  }
  buildingSystem_ = DVBuildingSystem::create(false);
  buildingSystem_->initBuildings(json::get(data, "b"));
}
