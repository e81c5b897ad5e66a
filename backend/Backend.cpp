#include "backend/Backend.h"

#include <zip.h>

#include <algorithm>
#include <ctime>
#include <mutex>

#include "backend/Codec.h"
#include "backend/Json.h"

namespace backend {

namespace {

struct Fault {
  std::string action;
  HttpReply reply;
  int times;
  bool keepAnswer;
};

std::string zipped(const std::map<std::string, std::string>& files) {
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  zip_source_keep(target);
  zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
  for (const auto& [name, content] : files) {
    zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
    if (zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) < 0) zip_source_free(source);
  }
  std::string bytes;
  if (zip_close(archive) == 0 && zip_source_open(target) == 0) {
    zip_stat_t stat;
    zip_source_stat(target, &stat);
    bytes.resize(stat.size);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
  }
  zip_source_free(target);
  return bytes;
}

bool endsWith(const std::string& text, const std::string& end) {
  return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

World makeWorld(const Options& options) {
  World world;
  world.tables.settings = options.settings;
  world.tables.load(options.settingsPath);
  world.clock = options.clock ? options.clock : [] { return static_cast<int64_t>(std::time(nullptr)); };
  world.newAccount = options.account;
  world.statePath = options.statePath;
  world.load();
  return world;
}

}  // namespace

struct Backend::Parts {
  explicit Parts(const Options& options) : world(makeWorld(options)) {}

  HttpReply answer(const HttpRequest& request);
  HttpReply answerApi(const HttpRequest& request);
  Json::Value serverList(const std::string& pid);

  mutable std::mutex mutex;  // guards everything but the HTTP server
  World world;
  GameApi api{world};
  std::vector<ApiRequest> requests;
  std::vector<Fault> faults;
  std::string version, package;
  ChatServer chat{world.tables.word("rc4Word"), world.tables.word("chatToken")};
  HttpServer http{[this](const HttpRequest& request) { return answer(request); }};
};

HttpReply Backend::Parts::answerApi(const HttpRequest& request) {
  ApiRequest& received = requests.emplace_back();
  // A fault names the action, so the request is read before it is looked for.
  Json::Value document;
  parse(parseForm(request.body)["N2JkNWVmMj"], document);
  const std::string action = toText(at(document, "action"));
  const auto fault = std::find_if(faults.begin(), faults.end(), [&action](const Fault& candidate) {
    return candidate.action.empty() || candidate.action == action;
  });

  HttpReply reply;
  if (fault == faults.end() || fault->keepAnswer) {
    reply.body = compact(api.answer(request.body, received));
    world.save();
  } else {
    received.action = action;
    received.params = at(document, "params");
    received.document = document;
    received.fields = parseForm(request.body);
    received.refusal = "fault";
  }
  if (fault != faults.end()) {
    const std::string answered = reply.body;
    reply = fault->reply;
    if (fault->keepAnswer) reply.body = answered;
    if (--fault->times == 0) faults.erase(fault);
  }
  return reply;
}

Json::Value Backend::Parts::serverList(const std::string& pid) {
  const std::string host = "127.0.0.1:" + std::to_string(http.port());
  Json::Value list;
  const std::pair<const char*, int> servers[] = {{"Harbor", 0}, {"Lighthouse", 2}};
  for (const auto& [name, state] : servers) {
    Json::Value& server = list[std::to_string(list.size() + 1)];
    server["name"] = name;
    server["state"] = state;
    server["user"] = Json::objectValue;
    server["backurl"] = "http://" + host + "/backend-3.5/";
  }
  if (const Json::Value& user = at(world.data, "accounts", pid, "info", "u"); user.isObject()) {
    for (const char* key : {"name", "level", "loginDay"}) list["1"]["user"][key] = at(user, key);
  }
  return list;
}

HttpReply Backend::Parts::answer(const HttpRequest& request) {
  const std::lock_guard<std::mutex> lock(mutex);
  if (request.method == "POST" && request.path == "/backend-3.5/") return answerApi(request);

  HttpReply reply;
  if (request.path.find("/packageVersion") != std::string::npos) {
    reply.body = version;
    reply.type = "text/plain";
  } else if (request.path.find("/updatePackage") != std::string::npos && endsWith(request.path, ".zip") &&
             !package.empty()) {
    reply.body = package;
    reply.type = "application/zip";
  } else if (request.path == "/platlist_3.4.php") {
    reply.body = compact(serverList(parseForm(request.query)["uid"]));
  } else {
    std::fprintf(stderr, "backend: no file %s\n", request.path.c_str());
    reply.status = 404;
    reply.body = "not found";
  }
  return reply;
}

Backend::Backend(const Options& options) : parts_(std::make_unique<Parts>(options)) {
  parts_->http.open();
  parts_->chat.open();
}

Backend::~Backend() {
  parts_->http.close();
  parts_->chat.close();
}

int Backend::chatPort() const { return parts_->chat.port(); }

ChatServer& Backend::chat() { return parts_->chat; }

void Backend::sendChatLine(int64_t channel, int64_t sender, const std::string& name,
                           const std::string& message) {
  Json::Value line, content;
  content["VipLv"] = content["allianceIcon"] = content["allianceMember"] = 0;
  content["allianceName"] = "";
  content["level"] = 7;
  content["message"] = message;
  content["ts"] = parts_->world.now();
  line["channel"] = channel;
  line["content"] = content;
  line["reciver"] = 0;
  line["recivername"] = "";
  line["sender"] = sender;
  line["sendername"] = name;
  line["type"] = "chat";
  parts_->chat.broadcast(channel, compact(line));
}

std::string Backend::apiHost() const { return "127.0.0.1:" + std::to_string(parts_->http.port()); }

std::vector<ApiRequest> Backend::requests() const {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  return parts_->requests;
}

size_t Backend::countRequests(const std::string& action) const {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  return static_cast<size_t>(
      std::count_if(parts_->requests.begin(), parts_->requests.end(),
                    [&](const ApiRequest& request) { return request.action == action; }));
}

void Backend::clearRequests() {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->requests.clear();
}

void Backend::misbehave(const std::string& action, HttpReply reply, int times, bool keepAnswer) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->faults.push_back({action, std::move(reply), times, keepAnswer});
}

void Backend::behave() {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->faults.clear();
}

void Backend::refuseConnections(bool refuse) {
  if (refuse) {
    parts_->http.close();
  } else {
    parts_->http.open();
  }
}

void Backend::setUpdatePackage(const std::string& version, const std::map<std::string, std::string>& files) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->version = version;
  parts_->package = zipped(files);
}

void Backend::withAccount(const std::string& pid, const std::function<void(Json::Value&)>& change) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  change(parts_->world.account(pid)["info"]);
}

}  // namespace backend
