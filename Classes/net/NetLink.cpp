/*
 * Turns parameters into a signed form post and brings the answer back, at once or through a
 * callback. request() and requestWith() add the public parameters, messageToServerWithParams()
 * registers the request, send() decides whether and how it goes out, and seal() writes the body. A
 * registered request can be looked up by its action and be given a cost or an undo, which reach
 * onRequestCompleted() along with the answer. Session id and request number both build on the
 * login stamp, and the sealed requests other than the log-in share one counter.
 */
#include "Classes/net/NetLink.h"

#include <algorithm>
#include <climits>
#include <string_view>

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/Loss.h"
#include "Classes/net/Md5.h"
#include "Classes/net/SynHttpClient.h"
#include "Classes/ui/common/ActivityIndicatorView.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/system/HttpClient.h"

namespace {

constexpr std::string_view kLogIn = "init.getUserinfo";

// While these are under way, the busy mark is shown: the player waits for the answer.
constexpr std::string_view indicatorActions[] = {
    "fun.getPRankInfo",  "alliance.initAlliance", "alliance.getAllianceInfo",
    "fun.getARankInfo",  "fun.getFriends",        "fun.getRankingfaceInfo",
    "fun.getRankerInfo", "active.getA233Details", "fun.deleteUserData",
};

// All that is sent while the beginner's tutorial runs.
constexpr std::string_view tutorialActions[] = {
    "user.initAttackBarrier", "fun.newGuildStep",   "fun.newGuildRecord", "fun.changeUserName",
    "init.getUserinfo",       "fun.setUserCountry", "fun.jumpGuildStep",
};

template <size_t N>
bool contains(const std::string_view (&list)[N], std::string_view action) {
  return std::find(std::begin(list), std::end(list), action) != std::end(list);
}

// The document stands inside a form field: no character of it may end the field or start another. Outside of
// texts only an exponent has a "+", and can do without.
std::string formSafe(const std::string& document) {
  std::string safe;
  safe.reserve(document.size() + 16);
  // A quote after a single backslash belongs to the text, but after a doubled one it ends the
  // text, because the second backslash is itself the escaped character.
  bool inText = false, escaped = false;
  for (char c : document) {
    if (c == '"' && !escaped) inText = !inText;
    escaped = c == '\\' && !escaped;
    if (c == '&') {
      safe += "\\u0026";
    } else if (c == '%') {
      safe += "\\u0025";
    } else if (c != '+') {
      safe += c;
    } else if (inText) {
      safe += "\\u002B";
    }
  }
  return safe;
}

}  // namespace

std::string NetLink::getSessionid(int stamp, const std::string& pid) {
  return md5(std::to_string(stamp) + pid + ServerSettings::shared().sessionSalt);
}

void NetLink::putPublicDataToParams(Json::Value& request) const {
  Json::Value& params = json::into(request, "params");
  if (!params.isObject()) params = Json::objectValue;
  params["id"] = userId_;
  params["t"] = getTimeStamp();
  params["testerid"] = userPid_;
  params["mid"] = userMid_;
  params["ng"] = false;
}

Json::Value NetLink::request(const char* action, Parameters parameters, bool sync) {
  Json::Value request;
  putPublicDataToParams(request);
  // Written after the public data, so a parameter of the same name, such as "id", replaces the
  // public one.
  for (const auto& [key, value] : parameters) request["params"][key] = value;
  return messageToServerWithParams(std::move(request), action, sync);
}

// Fills in the caller's own object, which keeps the public data afterwards; what is sent is a
// copy.
Json::Value NetLink::requestWith(const char* action, Json::Value& request, bool sync) {
  putPublicDataToParams(request);
  return messageToServerWithParams(request, action, sync);
}

// Adds the envelope and writes the body: the document and, except for the log-in, its signature and number.
std::string NetLink::seal(Json::Value& request, const std::string& action) {
  const bool logsIn = action == kLogIn;
  // Zero just for a log-in while getIfLogin() is set; a later init.getUserinfo carries the login
  // stamp.
  request["ts"] = logsIn && DvGM::shared()->getIfLogin() ? 0 : getLoginStamp();
  request["sessionid"] = getSessionid(getLoginStamp(), userPid_);
  request["action"] = action;
  const std::string document = formSafe(json::compact(request));
  // Stamp and counter are joined as text: stamp 1700 and a count of 4 so far give "17005". A
  // log-in does not use up a number.
  const std::string id = logsIn ? "" : std::to_string(getLoginStamp()) + std::to_string(++requestCount_);
  log("reqeust data: %s, id %s, %zu bytes", action.c_str(), id.c_str(), document.size());
  std::string body = "N2JkNWVmMj=" + document;
  // The signature covers the document after formSafe(), exactly as it stands in the body, so
  // nothing may alter it in between.
  if (!logsIn) body += "&sig=" + md5(document + id + ServerSettings::shared().signatureWord) + "&rid=" + id;
  return body;
}

Json::Value NetLink::messageToServerWithParams(Json::Value request, const std::string& action, bool sync) {
  // The callback owns this record and underWay_ holds it weakly. When the callback goes, answered
  // or not, the entry expires and is swept out by the next request.
  const auto sent = std::make_shared<Sent>(Sent{.action = action});
  std::erase_if(underWay_, [](const auto& each) { return each.expired(); });
  underWay_.push_back(sent);
  return send(std::move(request), action, sync,
              [link = WeakPtr<NetLink>(this), sent](const HttpResponse& response) {
                // Marked before the handler runs, so that isUnderWay() no longer counts this
                // request there. The mark is set even if the link itself is gone.
                sent->answered = true;
                if (link) link->onRequestCompleted(*sent, response);
              });
}

bool NetLink::isUnderWay(std::string_view action) const {
  return std::ranges::any_of(underWay_, [=](const auto& each) {
    const auto sent = each.lock();
    return sent && !sent->answered && sent->action == action;
  });
}

void NetLink::noteCost(const Resources& resources, int gold) {
  // Meant for the request just made, so call it before another one starts. If that one was
  // blocking or held back by the tutorial, its entry has expired and nothing is noted, rather than
  // charging an older request.
  const auto last = underWay_.empty() ? nullptr : underWay_.back().lock();
  if (last) last->resources = resources, last->gold = gold;
}

void NetLink::noteUndo(Callback<> undo) {
  const auto last = underWay_.empty() ? nullptr : underWay_.back().lock();
  if (last) last->undo = std::move(undo);
}

Json::Value NetLink::send(Json::Value request, const std::string& action, bool sync,
                          Callback<const HttpResponse&> done) {
  DvGM* game = DvGM::shared();
  game->setisGetChat(false);
  if (Scene* scene = Director::shared().running(); scene && contains(indicatorActions, action))
    scene->add(ActivityIndicatorView::create(), INT_MAX, kSpinnerTag);
  // Held back during the tutorial: the callback is dropped without being called, and the caller
  // gets 0, just as for an asynchronous request that did go out.
  if (game->getCurNewTask() && !contains(tutorialActions, action)) return 0;

  const std::string body = seal(request, action);
  const std::string address = ServerSettings::shared().apiAddress();
  if (!sync) {
    HttpClient::shared().send({.url = address, .method = HttpRequest::Method::Post, .body = body},
                              std::move(done));
    return 0;
  }
  std::string reply;
  const bool lost = SynHttpClient().Post(address, body, reply) != 0;
  // A failed post is given a reply of its own, so that it takes the same path as a real one and
  // reaches onBlockingLost(). The callback is not used for blocking requests; their answer is the
  // return value.
  if (lost) reply = "{\"c\":" + std::to_string(kNoAnswer) + "}";
  log("response: %s, %zu bytes", action.c_str(), reply.size());
  const Json::Value answer = readReply(reply);
  if (isNoAnswer(json::intAt(answer, "c"))) onBlockingLost(action);
  return answer;
}

Json::Value NetLink::readReply(const std::string& body, bool* readable) {
  bool whole = false;
  Json::Value reply = json::parse(body, whole);
  if (readable) *readable = whole;
  // Discards whatever a broken document has yielded so far, so that callers see null and not half
  // a reply.
  if (!whole) reply = Json::Value();
  return reply;
}

// Bypasses send(): the tutorial does not hold it back, it is not listed in underWay_, and its
// answer goes nowhere. It still takes a number from the shared counter.
void NetLink::messageToServerWithParamsWithoutCallback(Json::Value request, const std::string& action) {
  HttpClient::shared().send({.url = ServerSettings::shared().apiAddress(),
                             .method = HttpRequest::Method::Post,
                             .body = seal(request, action)},
                            nullptr);
}
