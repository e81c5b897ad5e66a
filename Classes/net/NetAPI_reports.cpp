// Replies that bring notices and battle reports, and those about the account itself.
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/SystemMsgUIController.h"
#include "engine/scene/Director.h"
#include "engine/system/Settings.h"

namespace {

constexpr int kQuietSceneTag = 1146;  // a scene that wants neither notices nor reports

// With no scene running this is false, so callers carry on as in an ordinary scene.
bool quietScene() {
  const Scene* scene = Director::shared().running();
  return scene && scene->tag() == kQuietSceneTag;
}

// What the newest report of a log says.
const Json::Value& newest(const Json::Value& log, const std::vector<std::string>& keys) {
  // The last key counts as the newest, so the keys have to run from old to new. An empty list must
  // not reach back(), and gives the null value instead. The result is a reference into the log and
  // lives no longer than the log does.
  return keys.empty() ? json::kNull : json::get(log, keys.back());
}

}  // namespace

// Copies an object level by level and leaves out nulls and arrays: {"a": {"b": null, "c": 1}, "d":
// [1]} becomes {"a": {"c": 1}}. An object that loses all its members stays as an empty one.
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
  const Json::Value& notices = json::at(reply, "d", "fun", "notice");
  // A reply without notices leaves the stored ones in place, and the count below then speaks of
  // those.
  if (!notices.isNull()) DvGM::shared()->setNotice(notices);
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud) return;  // the base is still loading; the HUD will look
  hud->setMessageCenter();
  if (DvGM::shared()->getNoticeCount() < 1) return;
  openOnHud(SystemMsgUIController::create(), hud::kNotices.at(11));
}

void NetAPI::initReportListData(const Json::Value& reply) {
  DvGM* game = DvGM::shared();
  const Json::Value &defences = json::at(reply, "d", "df"), &attacks = json::at(reply, "d", "dm");
  // Mind the pairing: "df" fills the Report fields and "dm" the DfReport fields. The keys come
  // from the filtered copy, so a report that is null or an array is not listed, while the value
  // stored beside them is unfiltered. An empty log is stored as the number 0, not as an empty
  // object.
  game->setReportKeys(json::members(jsonToDictionary(defences)));
  game->setReportValue(json::isEmpty(defences) ? 0 : defences);
  game->setDfReportKeys(json::members(jsonToDictionary(attacks)));
  game->setDfReportValue(json::isEmpty(attacks) ? 0 : attacks);
  // The reports are stored by now; a quiet scene or a missing menu skips just the marks on the
  // HUD.
  if (quietScene() || !onHud(hud::kBattleLogMenu)) return;

  showOnHud(hud::kBattleLogMenu, true);
  if (Settings::shared().getBool(setting::kReplayHint)) {
    // Attacks are looked at only when there are no defences at all.
    const Json::Value& last = json::isEmpty(defences) ? newest(attacks, game->getDfReportKeys())
                                                      : newest(defences, game->getReportKeys());
    if (json::boolAt(last, "replay")) showOnHud(hud::kLogBadge, true);
  }
  if (game->getHaveNewBattleReport()) showOnHud(hud::kNewLogBadge, true);
  // Has to come last: it hides again what the lines above may have shown.
  if (game->getIsAlliance() || game->getIsAllianceBattle())
    for (int tag : {hud::kBattleLogMenu, hud::kLogBadge, hud::kNewLogBadge}) showOnHud(tag, false);
}

void NetAPI::reportCallBack(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  if (json::isEmpty(data)) return;
  toast(json::boolAt(data, "flag") ? "reportmessage_nomal" : "reportmessage_errow");
}

void NetAPI::deleteAccountCallBack(const Json::Value& reply) { Platform::sharePlantform()->deleteAccount(); }
