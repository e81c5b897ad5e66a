#include "backend/GameApi.h"

#include <algorithm>
#include <cstdio>

#include "backend/Codec.h"
#include "backend/Json.h"
#include "backend/actions/Alliance.h"

namespace backend {

namespace {
constexpr int64_t kMostDrift = 10;  // seconds; a status reply corrects the game's clock beyond that

// Gives a guest's base, by its number, to a player who has none yet: the guest has joined a network.
void bindBase(Json::Value& accounts, const std::string& pid, int64_t guest) {
  for (const std::string& old : accounts.getMemberNames()) {
    if (accounts.isMember(pid) || toInt(at(accounts, old, "id")) != guest) continue;
    accounts.removeMember(old, &accounts[pid]);
    accounts[pid]["info"]["u"]["pId"] = pid;
  }
}

}  // namespace

Json::Value refusal(const std::string& action, int64_t now) {
  Json::Value reply;
  reply["t"] = now;
  reply["s"]["u"]["action"] = action;
  reply["c"] = -1;
  return reply;
}

Json::Value denial(const std::string& action, int64_t now) {
  constexpr int kLowRank = 4;
  Json::Value reply = refusal(action, now);
  reply["c"] = 1;
  reply["d"]["eid"] = kLowRank;
  return reply;
}

GameApi::GameApi(World& world) : world_(world) {
  for (const Action& action : allActions()) actions_[action.name] = action.run;
}

// Returns why the request is refused, or nothing.
std::string GameApi::check(const ApiRequest& request, const std::string& text) {
  const Json::Value& params = request.params;
  const bool login = request.action == "init.getUserinfo";
  const std::string pid = toText(at(params, "testerid"));
  const std::string stamp = toText(at(request.document, "ts"));
  if (pid.empty() || !at(request.document, "ts").isInt() || !at(params, "testerid").isString())
    return "envelope";
  if (toText(at(params, "mid")) != world_.tables.word("accessWord")) return "access word";

  // Stamp 0 is a client that is about to log in; once an account has a session, nothing else may carry it.
  const Json::Value& account = at(world_.data, "accounts", pid);
  const bool known =
      stamp == "0" ? login || at(account, "stamps").empty() : at(account, "stamps", stamp).isBool();
  if (!known ||
      toText(at(request.document, "sessionid")) != md5(stamp + pid + world_.tables.word("sessionSalt"))) {
    return "session id";
  }

  if (login) {
    const bool named = toText(at(params, "name")) == world_.tables.word("signatureWord") &&
                       toText(at(params, "id")) == pid && at(params, "retF").isBool();
    return named ? "" : "log-in parameters";
  }

  const auto field = [&request](const char* name) {
    const auto found = request.fields.find(name);
    return found == request.fields.end() ? std::string() : found->second;
  };
  const std::string rid = field("rid");
  const std::string count = rid.substr(0, stamp.size()) == stamp ? rid.substr(stamp.size()) : "";
  if (count.empty() || count[0] == '0' || count.find_first_not_of("0123456789") != std::string::npos) {
    return "request id";
  }
  if (field("sig") != md5(text + rid + world_.tables.word("signatureWord"))) return "signature";
  if (stamp != "0" && toInt(at(params, "id")) != toInt(at(account, "id"))) return "player id";
  if (!at(params, "id").isInt() || !at(params, "t").isInt() || !at(params, "ng").isBool())
    return "public parameters";
  if (!seen_[pid].insert(rid).second) return "repeated request id";
  return "";
}

Json::Value GameApi::answer(const std::string& body, ApiRequest& request) {
  request.fields = parseForm(body);
  const std::string& text = request.fields[kDocumentField];
  parse(text, request.document);
  request.action = toText(at(request.document, "action"));
  request.params = at(request.document, "params");

  Json::Value reply = refusal(request.action, world_.now());
  request.refusal = check(request, text);
  if (!request.refusal.empty()) {
    std::fprintf(stderr, "backend: refused \"%s\": wrong %s\n", request.action.c_str(),
                 request.refusal.c_str());
    return reply;
  }

  const std::string pid = toText(request.params["testerid"]);
  const bool fresh = request.action == "init.getUserinfo" && toInt(request.document["ts"]) == 0;
  if (fresh && toBool(at(world_.data, "accounts", pid, "deleted"))) world_.data["accounts"].removeMember(pid);
  if (fresh) bindBase(world_.data["accounts"], pid, toInt(at(request.params, "changeid")));
  Json::Value& account = world_.account(pid);
  if (fresh) {
    account["stamps"] = Json::objectValue;
    account["stamps"][toText(reply["t"])] = true;
    seen_.erase(pid);
  }

  reply["c"] = 1;
  const auto action = actions_.find(request.action);
  if (action == actions_.end()) {
    if (unknown_.insert(request.action).second) {
      std::fprintf(stderr, "backend: no handler for \"%s\"\n", request.action.c_str());
    }
    reply["d"] = Json::objectValue;
    return reply;
  }
  // A job that ends in these seconds still runs for the player, who may cancel it.
  const int64_t asked = toInt(at(request.params, "t"));
  if (asked > 0) world_.behind = std::clamp<int64_t>(world_.now() - std::max(asked, latest_), 0, kMostDrift);
  latest_ = world_.now();
  Call call(world_, account, request.params);
  call.reply = reply;
  try {
    settle(world_, call.info);  // every action meets the account as the player sees it now
    noticeResearch(call);
    Json::Value data = action->second(call);
    countProgress(call, request.action, data);
    call.reply["d"] = std::move(data);
  } catch (const Json::Exception& error) {  // a value of a kind that the handler did not reckon with
    std::fprintf(stderr, "backend: \"%s\" failed: %s\n", request.action.c_str(), error.what());
    call.reply["c"] = -1;
  }
  world_.behind = 0;
  return call.reply;
}

}  // namespace backend
