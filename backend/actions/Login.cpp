#include "backend/actions/Actions.h"

namespace backend {

static Json::Value getUserInfo(Call& call) {
  settle(call.world, call.info);
  call.user["loginCount"] = toInt(call.user["loginCount"]) + 1;
  return call.info;
}

static Json::Value updateStatus(Call& call) {
  settle(call.world, call.info);
  call.reply["s"]["u"]["xp"] = call.user["xp"];
  Json::Value data;
  data["vip"]["level"] = call.user["vip"]["level"];
  return data;
}

const std::vector<Action> kLoginActions = {
    {"init.getUserinfo", getUserInfo},
    {"c.updateStatus", updateStatus},
};

}  // namespace backend
