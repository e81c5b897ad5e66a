// Look-ups of accounts and orders at plain addresses of the game server, without envelope or signature.
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Md5.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rc4.h"
#include "Classes/net/SynHttpClient.h"
#include "Classes/net/ZBase64.h"
#include "engine/base/Log.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/HttpClient.h"

namespace {

// Set when an order starts to wait, so that a later check can tell whether the same player is
// still logged in.
std::string payer;  // of the order that is still open

// The script text already ends in its parameter's name and "=", and only the value is encoded.
// Callers that append more parameters must encode those themselves.
std::string address(const char* script, const std::string& value) {
  return ServerSettings::shared().apiAddress() + script + HttpTransfer::encode(value);
}

}  // namespace

// Waits for the answer in place: the body is read as soon as Get returns, and any result other
// than 0 gives null.
Json::Value NetAPI::lookUp(const std::string& url) {
  std::string reply;
  if (SynHttpClient().Get(url, reply) == 0) return readReply(reply);
  warn("response error");
  return Json::Value();
}

// A reply that is no object also becomes null, so callers have a single case of failure to test.
Json::Value NetAPI::login() {
  const Json::Value reply = lookUp(address("app/admin/reg.php?testerid=", getUserPid()) +
                                   "&mid=" + HttpTransfer::encode(getUserMid()));
  return reply.isObject() ? jsonToDictionary(reply) : Json::Value();
}

// Does more than look up: a found account restarts the game. An id of 57 reloads it as "UC57",
// while the caller gets "57".
std::string NetAPI::getUcid(const std::string& sid) {
  const int id = json::intAt(lookUp(address("app/admin/ucreg.php?sid=", sid)), "data", "ucid");
  if (id == 0) return "";  // no account to start
  const std::string ucid = std::to_string(id);
  reloadGameAs("UC" + ucid, ServerSettings::shared().partnerPassword);
  return ucid;
}

std::string NetAPI::getUserIdByMid(const std::string& mid) {
  return json::textAt(lookUp(address("/app/admin/getuser.php?id=", mid)), "id");
}

// The order is kept in the member for repeated checks, but the callback holds its own copy, as
// another order may replace the member before the answer comes. The RefPtr keeps this object alive
// until then.
void NetAPI::getUcidPay(const std::string& orderId) {
  ucOrderId_ = orderId;
  HttpClient::shared().send({.url = address("app/admin/uccallback.php?orderid=", orderId)},
                            [self = RefPtr<NetAPI>(this), orderId](const HttpResponse& response) {
                              self->onHttpRequestUC(orderId, response);
                            });
}

void NetAPI::getUcidPayWithNoParam() {
  // Another player has logged in: the gold is not his, and is there when the first one comes back.
  if (payer != getUserPid()) ucPayPending_ = false;
  if (ucPayPending_) getUcidPay(ucOrderId_);
}

// Flag 1 pays the order, flag 0 makes it wait for further checks, and other values change nothing.
// An unreadable reply is only logged and then goes through the same tests.
void NetAPI::onHttpRequestUC(const std::string& orderId, const HttpResponse& response) {
  bool readable = false;
  const Json::Value reply = readReply(response.body, &readable);
  if (!readable) warn("============ json parse error in json in http response");
  const int flag = json::intAt(reply, "flag");
  if (flag == 1) {
    // Cleared before the test for a repeated order, so that a duplicate answer ends the waiting
    // too.
    ucPayPending_ = false;
    // Checks may have overlapped: an order pays once.
    if (std::exchange(ucPaidOrderId_, orderId) == orderId) return;
    if (NetAccount* account = ownAccount())
      account->setGold(addClamped(account->getGold(), json::intAt(reply, "gold")));
  } else if (flag == 0 && !ucPayPending_) {
    // Set before scheduling: further answers with flag 0 then find the order waiting and add no
    // second schedule.
    ucPayPending_ = true;
    payer = getUserPid();
    Scheduler::shared().schedule(call(this, &NetAPI::getUcidPayWithNoParam), 3, 3);
  }
}

// Joins game id and time, as in "12,1000", encrypts that in place and encodes it as text. In front
// go the last 4 of the 32 hex digits of the time's MD5. Both parts must use the same reading of
// the clock, hence the single variable.
std::string NetAPI::getClientId() const {
  const std::string now = std::to_string(getTimeStamp());
  const NetAccount* account = shownAccount();
  std::string text = std::to_string(account ? account->getGameId() : 0) + "," + now;
  rc4(text.data(), text.size(), ServerSettings::shared().rc4Word);
  return md5(now).substr(28) + ZBase64::Encode(text.data(), static_cast<int>(text.size()));
}

void NetAPI::callbackWithPayID(const std::string& text) { log("%s", text.c_str()); }
