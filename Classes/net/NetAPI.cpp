#include "Classes/net/NetAPI.h"

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"

NetAPI* NetAPI::shareInstance() { return Singleton<NetAPI>::get(); }
NetAPI* NetAPI::create(const std::string& pid, const std::string& mid) {
  NetAPI* api = shareInstance();
  api->setUserPid(pid);
  api->setUserMid(mid);
  api->setLoginStamp(0);
  return api;
}
void NetAPI::onHttpRequestCompleted(const HttpResponse& response) { NOT_BUILT(); }
void NetAPI::sendGetUserInfo() { NOT_BUILT(); }
void NetAPI::updatestatusBySp(bool unused, int isIn) { NOT_BUILT(); }
void NetAPI::timerStamp(float seconds) { NOT_BUILT(); }
void NetAPI::checkTimeOut() { NOT_BUILT(); }
void NetAPI::intoAttack(const Json::Value& reply) { NOT_BUILT(); }
