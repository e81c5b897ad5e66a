// Replies that bring notices and battle reports, and those about the account itself.
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/net/Forward.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/social/SystemMsgUIController.h"
#include "engine/scene/Director.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"

namespace {

constexpr int kQuietSceneTag = 1146;  // a scene that wants neither notices nor reports
constexpr int kReportButtonTag = 123, kReplayMarkTag = 139, kNewReportMarkTag = 141, kSystemPanelTag = 140;

bool quietScene() {
  const Scene* scene = Director::shared().running();
  return scene && scene->tag() == kQuietSceneTag;
}

void show(int tag, bool visible) {
  if (Node* node = hudChild({tag})) node->setVisible(visible);
}

// What the newest report of a log says.
const Json::Value& newest(const Json::Value& log, const std::vector<std::string>& keys) {
  return keys.empty() ? json::kNull : json::get(log, keys.back());
}

}  // namespace

Json::Value NetAPI::jsonToDictionary(const Json::Value& value) {
  Json::Value dictionary(Json::objectValue);
  for (const std::string& name : json::members(value)) {
    const Json::Value& member = value[name];
    if (member.isObject())
      dictionary[name] = jsonToDictionary(member);
    else if (!member.isNull() && !member.isArray())
      dictionary[name] = member;
  }
  return dictionary;
}

void NetAPI::initNoticeData(const Json::Value& reply) {
  if (quietScene()) return;
  DvGM::shared()->setNotice(json::at(reply, "d", "fun", "notice"));
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud) return;  // the base is still loading; the HUD will look
  hud->setMessageCenter();
  if (DvGM::shared()->getNoticeCount() < 1) return;
  if (SystemMsgUIController* panel = SystemMsgUIController::create()) hud->add(panel, 11, kSystemPanelTag);
}

void NetAPI::initReportListData(const Json::Value& reply) {
  DvGM* game = DvGM::shared();
  const Json::Value &defences = json::at(reply, "d", "df"), &attacks = json::at(reply, "d", "dm");
  game->setReportKeys(json::members(jsonToDictionary(defences)));
  game->setReportValue(json::isEmpty(defences) ? 0 : defences);
  game->setDfReportKeys(json::members(jsonToDictionary(attacks)));
  game->setDfReportValue(json::isEmpty(attacks) ? 0 : attacks);
  if (quietScene() || !hudChild({kReportButtonTag})) return;

  show(kReportButtonTag, true);
  if (Settings::shared().getBool("showbattlereportTip")) {
    const Json::Value& last = json::isEmpty(defences) ? newest(attacks, game->getDfReportKeys())
                                                      : newest(defences, game->getReportKeys());
    if (json::boolAt(last, "replay")) show(kReplayMarkTag, true);
  }
  if (game->getHaveNewBattleReport()) show(kNewReportMarkTag, true);
  if (game->getIsAlliance() || game->getIsAllianceBattle())
    for (int tag : {kReportButtonTag, kReplayMarkTag, kNewReportMarkTag}) show(tag, false);
}

void NetAPI::reportCallBack(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  if (json::isEmpty(data)) return;
  toast(json::boolAt(data, "flag") ? "reportmessage_nomal" : "reportmessage_errow");
}

void NetAPI::deleteAccountCallBack(const Json::Value& reply) {
  Java::run("com/pexal/dovrane/Login", "deleteAccount");
}
