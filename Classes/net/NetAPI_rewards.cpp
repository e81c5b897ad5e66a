// Replies of the sign-in calendar, chests, gift codes and daily rewards.
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/Orders.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Forward.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/events/DVChestUIController.h"
#include "Classes/ui/events/SignInUICtrol.h"
#include "Classes/ui/hero/FusionHeroNode.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/social/CDKEYPanel.h"
#include "Classes/ui/social/DVSystemRewardNode.h"

namespace {

constexpr const char* kChestDays[] = {"7", "15", "30"};
// Values of a chest's "flag" in the sign-in part of the message config.
enum ChestFlag { kPending = 1, kClaimed = 2 };

void showSignInMark() {
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setSignInItemVisible();
}

}  // namespace

void NetAPI::intoChest(const Json::Value& reply) { forward(&DVChestUIController::reloadChest, reply); }
void NetAPI::reloadSmeltHero(const Json::Value& reply) { FusionHeroNode::answered(reply); }
void NetAPI::infoCDKEY(const Json::Value& reply) { CDKEYPanel::doCDKEYRequest(reply); }
void NetAPI::requestCollectChest(const Json::Value& reply) { addRewardsWithToast(json::at(reply, "d", "r")); }

void NetAPI::infoSystemReward(const Json::Value& reply) {
  DVSystemRewardNode::doSystemRewardRequest(json::at(reply, "d", "r"));
}

void NetAPI::infoNewAward(const Json::Value& reply) {
  const Json::Value& rewards = json::at(reply, "d", "r");
  const std::string name = json::textAt(rewards, 0, "name");
  // The part before the first dot decides: "equipment.5" gives "equipment", and a name without a
  // dot is compared whole. Just the first entry is tested, but the full list is then added.
  if (name.substr(0, name.find('.')) == "equipment") addRewardsWithToast(rewards);
}

void NetAPI::intoSignIn(const Json::Value& reply) {
  const Json::Value& news = json::at(reply, "d", "r");
  // The config is brought up to date before the calendar and the mark on the HUD are refreshed, so
  // both can already read the new state.
  updateMessageConfig([&](Json::Value& config) {
    for (const char* day : kChestDays) json::into(config, "sign", "reward", day) = json::at(news, "box", day);
    config["sign"]["q"] = json::get(news, "qd");
  });
  forward(&SignInUICtrol::getSigninReward, reply);
  showSignInMark();
}

void NetAPI::intoSignInBox(const Json::Value& reply) {
  // Ends as one more than the number of chests still pending.
  int next = 1;
  updateMessageConfig([&](Json::Value& config) {
    Json::Value& chests = json::into(config, "sign", "reward");
    json::into(chests, std::to_string(json::intAt(reply, "d", "tid")), "flag") = kClaimed;
    // Counted after this chest has been marked: if "7" is claimed while "15" and "30" are pending,
    // next is 3 and the function returns. After the last claim it is 1, the reset below runs, and
    // the calendar is given 1.
    for (const char* day : kChestDays) next += json::intAt(chests, day, "flag") == kPending;
    if (next > 1) return;
    // All three are claimed: the calendar starts again.
    for (const char* day : kChestDays) json::into(chests, day, "flag") = kPending;
    config["sign"]["q"] = 0;
  });
  // The calendar tells what finds room, and so speaks before it is added.
  if (SignInUICtrol* calendar = SignInUICtrol::shared()) calendar->getSigninBoxReward(reply, next);
  addRewards(json::at(reply, "d", "r", "ling"));
  showSignInMark();
}

// Builds one text out of the rewards while adding them. Two kinds are handled, names containing
// "diamond" and exactly "user.order"; an entry of another kind is neither added nor named in the
// text.
void NetAPI::completeVipDailyReward(const Json::Value& reply) {
  const Json::Value& rewards = json::at(reply, "d", "r");
  ItemConfig* items = currentItemConfig(true);
  std::string text;
  for (const Json::Value& entry : rewards) {
    const std::string key = json::textAt(entry, "name");
    const int count = json::intAt(entry, "num");
    const std::string counted = " x" + amountText(count) + " ";
    // The diamond's level lies in the nested "n" object, apart from its count, and goes into both
    // the text and the item.
    if (key.find("diamond") != std::string::npos) {
      const int level = json::intAt(entry, "n", "level");
      text += tr("vipleveldiamond", level) + tr(key) + counted;
      if (items) items->addItem(key, count, level, 0);
    } else if (key == "user.order") {
      // With "num" 3 this adds three orders and names them once in the text.
      text += tr("order") + counted;
      addOrders(count);
    }
  }
  // For an empty list the loop has done nothing; leaving here avoids an empty cheer and keeps the
  // VIP reward tag unchanged.
  if (json::isEmpty(rewards)) return;
  showCheer(text);
  DvGM::shared()->setVipRewardTag(2);
}
