/*
 * Plays the game's server on the local machine: one world in memory answers the API, the files and
 * scripts around it, and the chat. Every HTTP request goes through Parts::answer, which takes the
 * mutex, looks for a fault that is due, lets the API or the file part reply, and then lets the
 * fault change that reply. The public methods take the same mutex to change the world, queue
 * faults or read the noted requests, so their effect shows from the next request on. The update
 * package is set before the servers open, and both servers close before the state they use goes
 * away.
 */
#include "backend/Backend.h"

#include <png.h>

#include <algorithm>
#include <ctime>
#include <mutex>
#include <random>
#include <utility>

#include "backend/Calendar.h"
#include "backend/Codec.h"
#include "backend/Json.h"
#include "backend/Package.h"

namespace backend {

namespace {

// A mishap that waits for its request. An empty action fits any API request, and one with a slash
// in it fits files whose path contains it. keepAnswer says that the request really runs and its
// own answer is sent on.
struct Fault {
  std::string action;
  HttpReply reply;
  int times;
  bool keepAnswer;
  bool halveAnswer = false, refuse = false, deny = false;
};

constexpr int kDelayMs = 330;

Fault faultOf(const std::string& action, Trouble trouble, int times) {
  // Dropped, refused and denied requests never run. A lost, late or garbled answer belongs to a
  // request that did run, so the world has changed although the game may not learn of it.
  const bool runs = trouble != Trouble::Dropped && trouble != Trouble::Refused && trouble != Trouble::Denied;
  Fault fault{action, {}, times, runs};
  fault.reply.drop = trouble == Trouble::Dropped || trouble == Trouble::AnswerLost;
  fault.reply.delayMs = trouble == Trouble::Delayed ? kDelayMs : 0;
  fault.halveAnswer = trouble == Trouble::Garbled;
  fault.refuse = trouble == Trouble::Refused;
  fault.deny = trouble == Trouble::Denied;
  return fault;
}

// The sender's level and alliance are those of the account, where there is one.
std::string chatFrame(World& world, const ChatLine& said) {
  const Json::Value* account = world.accountById(said.sender);
  // A sender without an account reads from a null document, so the line can still be built.
  const Json::Value& info = account ? at(*account, "info") : Json::Value::nullSingleton();
  Json::Value line, content;
  content["VipLv"] = toInt(at(info, "u", "vip", "level"));
  content["level"] = toInt(at(info, "u", "level"));
  content["allianceName"] = toText(at(info, "alliance", "name"));
  content["allianceIcon"] = toInt(at(info, "alliance", "pic"));
  content["allianceMember"] = toInt(at(info, "alliance", "po"));
  content["message"] = said.message;
  content["ts"] = world.now();
  line["channel"] = said.channel;
  line["content"] = content;
  line["reciver"] = 0;
  line["recivername"] = "";
  line["sender"] = said.sender;
  line["sendername"] = said.name;
  line["type"] = "chat";
  return compact(line);
}

// A head and shoulders in a colour of its own for each name.
std::string paintHead(const std::string& name) {
  constexpr int kSide = 100;
  // The same name gives the same picture as long as the program runs; std::hash promises no more
  // than that.
  const size_t hue = std::hash<std::string>()(name);
  std::vector<uint8_t> pixels;
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x) {
      const int dx = x - 50, head = y - 40, body = y - 100;
      // The head is a circle of radius 20 around (50, 40). The shoulders are the top of a circle
      // of radius about 39 around (50, 100), whose lower half falls outside the picture.
      const bool inside = dx * dx + head * head < 400 || dx * dx + body * body < 1500;
      for (int channel = 0; channel < 3; ++channel) {
        // Seven bits of the hash for each channel, so 0 to 127. The background lies between 60 and
        // 187 and the figure between 204 and 235, so the figure is always the brighter one and
        // both fit a byte.
        const int shade = static_cast<int>(hue >> (8 * channel) & 127);
        pixels.push_back(static_cast<uint8_t>(inside ? 235 - shade / 4 : 60 + shade));
      }
    }
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = image.height = kSide;
  image.format = PNG_FORMAT_RGB;
  png_alloc_size_t size = 0;
  std::string bytes;
  // With no memory given, libpng only reports the size needed; the second call writes. If the
  // first fails, the result is an empty string.
  if (png_image_write_to_memory(&image, nullptr, &size, 0, pixels.data(), 0, nullptr)) {
    bytes.resize(size);
    png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr);
  }
  return bytes;
}

World makeWorld(const Options& options) {
  World world;
  // The settings, clock and paths are all in place before world.load runs, and the phase starts
  // only after it, on the loaded data. A phase that the calendar lacks is reported, but the world
  // is still returned.
  world.tables.settings = options.settings;
  world.tables.load(options.settingsPath);
  world.clock = options.clock ? options.clock : [] { return static_cast<int64_t>(std::time(nullptr)); };
  world.newAccount = options.account;
  world.statePath = options.statePath;
  world.turnSeconds = options.turnSeconds;
  world.load();
  if (!options.event.empty() && !startPhase(world, options.event, options.phase)) {
    std::fprintf(stderr, "backend: the calendar has no phase \"%s\" of \"%s\"\n", options.phase.c_str(),
                 options.event.c_str());
  }
  return world;
}

}  // namespace

// The order of the members matters, because they are built from top to bottom: api refers to
// world, and chat reads its words from the tables in world. The HTTP server comes last because its
// handler uses everything above it, and so it is also destroyed first.
struct Backend::Parts {
  explicit Parts(const Options& options) : world(makeWorld(options)) {}

  HttpReply answer(const HttpRequest& request);
  HttpReply answerApi(const HttpRequest& request, const std::string& action, bool spoiled);
  HttpReply answerFile(const HttpRequest& request);
  Json::Value answerScript(const std::string& script, const std::string& query);
  Json::Value serverList(const std::string& pid);
  void drawMishap(const std::string& action);

  mutable std::mutex mutex;  // guards everything but the HTTP server
  World world;
  GameApi api{world};
  std::vector<ApiRequest> requests;
  std::vector<Fault> faults;
  unsigned oneIn = 0;  // one request in so many meets a mishap; 0: none
  std::mt19937 chance;
  int mishaps = 0;
  std::string version, package;
  std::function<void(const std::string&, Json::Value&)> editReply;
  Signer signer;
  std::map<std::string, int> paidOrders;
  ChatServer chat{world.tables.word("rc4Word"), world.tables.word("chatToken")};
  HttpServer http{[this](const HttpRequest& request) { return answer(request); }};
};

// A spoiled request is noted, but does nothing.
HttpReply Backend::Parts::answerApi(const HttpRequest& request, const std::string& action, bool spoiled) {
  // The entry is made first and filled through this reference, which holds only while no other
  // request is added; the mutex held by answer sees to that.
  ApiRequest& received = requests.emplace_back();
  HttpReply reply;
  if (!spoiled) {
    Json::Value document = api.answer(request.body, received);
    // The edit works on the document before it is turned into text, so it changes what the game
    // receives but not the world that is saved next.
    if (editReply) editReply(action, document);
    reply.body = compact(document);
    world.save();
    // The lines are taken out of the world as they are sent, so that the next request does not
    // announce them again.
    for (const ChatLine& line : std::exchange(world.said, {}))
      chat.announce(line.channel, chatFrame(world, line));
    return reply;
  }
  // The API did not see this request, so the note that it would have filled in is written here by
  // hand.
  received.action = action;
  received.fields = parseForm(request.body);
  parse(received.fields[kDocumentField], received.document);
  received.params = at(received.document, "params");
  received.refusal = "spoiled";
  return reply;
}

Json::Value Backend::Parts::serverList(const std::string& pid) {
  const std::string host = "127.0.0.1:" + std::to_string(http.port());
  Json::Value list;
  const std::pair<const char*, int> servers[] = {{"Harbor", 0}, {"Lighthouse", 2}};
  for (const auto& [name, state] : servers) {
    // The servers are keyed "1", "2" and so on, from the size of the list before the new entry is
    // made.
    Json::Value& server = list[std::to_string(list.size() + 1)];
    server["name"] = name;
    server["state"] = state;
    server["user"] = Json::objectValue;
    server["backurl"] = "http://" + host + kApiPath;
    server["imurl"] = "127.0.0.1:" + std::to_string(chat.port());
  }
  // Only the first server shows the player, and only for an account that exists; otherwise "user"
  // stays an empty object.
  if (const Json::Value& user = at(world.data, "accounts", pid, "info", "u"); user.isObject()) {
    for (const char* key : {"name", "level", "loginDay"}) list["1"]["user"][key] = at(user, key);
  }
  return list;
}

// The plain scripts for accounts and payments.
Json::Value Backend::Parts::answerScript(const std::string& script, const std::string& query) {
  std::map<std::string, std::string> fields = parseForm(query);
  Json::Value reply;
  if (script == "reg.php" && fields["mid"] == world.tables.word("accessWord") &&
      !fields["testerid"].empty()) {
    reply["id"] = at(world.account(fields["testerid"]), "id");
    reply["testerid"] = fields["testerid"];
  } else if (script == "ucreg.php") {
    // Any session of the partner store stands for one account there.
    reply["data"]["ucid"] = static_cast<int>(std::hash<std::string>()(fields["sid"]) % 900000) + 100000;
  } else if (script == "getuser.php") {
    // Looks only at accounts already there, while reg.php above goes through world.account.
    reply["id"] = toText(at(world.data, "accounts", fields["id"], "id"));
  } else if (script == "uccallback.php") {
    // An order counts as paid once payOrder has booked it. It is not used up by the question, so
    // asking again gives the same reply.
    const auto paid = paidOrders.find(fields["orderid"]);
    reply["flag"] = paid != paidOrders.end() ? 1 : 0;
    reply["gold"] = paid != paidOrders.end() ? paid->second : 0;
  }
  return reply;
}

HttpReply Backend::Parts::answerFile(const HttpRequest& request) {
  const auto has = [&request](const char* part) { return request.path.find(part) != std::string::npos; };
  HttpReply reply;
  if (has("/packageVersion")) {
    reply.body = version;
    reply.type = "text/plain";
  } else if (has("/updatePackage") && request.path.ends_with(".zip") && !package.empty()) {
    reply.body = package;
    reply.type = "application/zip";
  } else if (has("/updatePackage") && request.path.ends_with(".zip.sig")) {
    // Signed when asked for, so the signature belongs to the package set at that moment.
    reply.body = signer.sign(package);
    reply.type = "application/octet-stream";
  } else if (has("/heads/")) {
    reply.body = paintHead(request.path);
    reply.type = "image/png";
  } else if (has("/platlist_3.4.php")) {
    reply.body = compact(serverList(parseForm(request.query)["uid"]));
  } else if (has("/app/admin/")) {
    // The script's name is what follows the last slash: "/app/admin/reg.php" runs "reg.php".
    reply.body = compact(answerScript(request.path.substr(request.path.rfind('/') + 1), request.query));
  } else {
    std::fprintf(stderr, "backend: no file %s\n", request.path.c_str());
    reply.status = 404;
    reply.body = "not found";
  }
  return reply;
}

void Backend::Parts::drawMishap(const std::string& action) {
  constexpr Trouble kMishaps[] = {Trouble::Dropped, Trouble::AnswerLost, Trouble::Refused, Trouble::Garbled,
                                  Trouble::Denied};
  // With oneIn at 0 no number is drawn. With 1 every request meets a mishap, with 10 about every
  // tenth. The draws depend only on the seed and the order of requests, so a run can be repeated.
  if (oneIn == 0 || chance() % oneIn != 0) return;
  // Joins the end of the queue, so a fault queued earlier for the same request goes first and this
  // one waits for the next that fits.
  faults.push_back(faultOf(action, kMishaps[chance() % std::size(kMishaps)], 1));
  ++mishaps;
}

HttpReply Backend::Parts::answer(const HttpRequest& request) {
  const std::lock_guard<std::mutex> lock(mutex);
  const bool isApi = request.method == "POST" && request.path == kApiPath;
  std::string action;
  if (isApi) {
    // Parsed here only to learn the action, since the fault must be known before the request may
    // run.
    Json::Value document;
    parse(parseForm(request.body)[kDocumentField], document);
    action = toText(at(document, "action"));
  }
  drawMishap(isApi ? action : request.path);
  // The first fault that fits wins, in the order they were added. "/heads/" fits every head
  // picture; an empty action never fits a file.
  const auto fault = std::find_if(faults.begin(), faults.end(), [&](const Fault& candidate) {
    return isApi ? candidate.action.empty() || candidate.action == action
                 : candidate.action.find('/') != std::string::npos &&
                       request.path.find(candidate.action) != std::string::npos;
  });
  // For an API call this keeps the world unchanged. A file is still read, but its contents are
  // then left out of the reply.
  const bool spoiled = fault != faults.end() && !fault->keepAnswer;
  HttpReply reply = isApi ? answerApi(request, action, spoiled) : answerFile(request);
  if (fault == faults.end()) return reply;

  HttpReply other = fault->reply;
  // The kept body goes into the fault's own reply, whose status, delay and drop still hold.
  // Halving cuts 200 bytes to 100, which leaves broken JSON. A refusal or denial replaces the body
  // after that.
  if (fault->keepAnswer) other.body = reply.body.substr(0, reply.body.size() / (fault->halveAnswer ? 2 : 1));
  if (fault->refuse) other.body = compact(refusal(action, world.now()));
  if (fault->deny) other.body = compact(denial(action, world.now()));
  // Counted down only when it was used: with times 2 it meets two requests and is then removed.
  // The iterator is still valid because neither answerApi nor answerFile touches faults.
  if (--fault->times == 0) faults.erase(fault);
  return other;
}

Backend::Backend(const Options& options) : parts_(std::make_unique<Parts>(options)) {
  setUpdatePackage(kPackageVersion, standardPackage(parts_->world.tables));
  parts_->http.open();
  parts_->chat.open();
}

Backend::~Backend() {
  parts_->http.close();
  parts_->chat.close();
}

std::string Backend::updateKey() const { return parts_->signer.publicKey(); }
int Backend::chatPort() const { return parts_->chat.port(); }

ChatServer& Backend::chat() { return parts_->chat; }

void Backend::sendChatLine(int64_t channel, int64_t sender, const std::string& name,
                           const std::string& message) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  // Sent straight to the chat server; it does not pass through world.said and is not noted as a
  // request.
  parts_->chat.broadcast(channel, chatFrame(parts_->world, {sender, name, message, channel}));
}

std::string Backend::apiHost() const { return "127.0.0.1:" + std::to_string(parts_->http.port()); }

// Returns a copy, so the caller can read it at leisure while further requests come in.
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
  // The flags for halving, refusing and denying stay false here; only faultOf sets them.
  parts_->faults.push_back({action, std::move(reply), times, keepAnswer});
}

void Backend::spoil(const std::string& action, Trouble trouble, int times) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->faults.push_back(faultOf(action, trouble, times));
}

// Returns the mishaps drawn so far. The count is not reset, so a call with 0 both ends the mishaps
// and tells how many there were.
int Backend::spoilOneIn(int requests, unsigned seed) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->oneIn = static_cast<unsigned>(requests);
  parts_->chance.seed(seed);
  return parts_->mishaps;
}

bool Backend::startPhase(const std::string& event, const std::string& phase) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  // The namespace must be named, or the call would find this method instead of the free function.
  return backend::startPhase(parts_->world, event, phase);
}

void Backend::editReplies(std::function<void(const std::string&, Json::Value&)> edit) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  // The function is later called with the mutex held, so it must not call a method of Backend that
  // locks it, or the thread would wait for itself.
  parts_->editReply = std::move(edit);
}

void Backend::askNeighboursTurn() {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->world.turnAsked = true;
}

void Backend::refuseConnections(bool refuse) {
  // Only the HTTP server is closed and opened again; the chat and the world go on as they are.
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

Receipt Backend::bookPurchase(const std::string& pid, const std::string& product) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  const Receipt receipt = sellGold(parts_->world, parts_->world.account(pid)["info"], product);
  // Saved at once, because a purchase booked here does not pass through answerApi, which saves
  // after each request that runs.
  parts_->world.save();
  return receipt;
}

void Backend::payOrder(const std::string& order, int gold) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  parts_->paidOrders[order] = gold;
}

void Backend::withAlliance(int64_t id, const std::function<void(Json::Value&)>& change) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  change(into(parts_->world.data, "alliances", std::to_string(id)));
}

void Backend::withWorld(const std::function<void(Json::Value&)>& change) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  // Runs under the mutex, so change must not call back into a locking method, nor keep the
  // reference after it returns. Nothing is saved here; the change reaches the state with the next
  // save. The same goes for withAlliance and withAccount.
  change(parts_->world.data);
}

void Backend::withAccount(const std::string& pid, const std::function<void(Json::Value&)>& change) {
  const std::lock_guard<std::mutex> lock(parts_->mutex);
  change(parts_->world.account(pid)["info"]);
}

}  // namespace backend
