/*
 * Frames chat lines as enciphered JSON and passes them on to the clients of a channel. Each
 * connection runs serve, which collects bytes, takes out whole frames and gives their text to
 * handle. A log-in enters the socket in channels_, which sendTo consults for every delivery, and
 * lines announced to an empty channel wait in unheard_ until somebody joins it. One mutex covers
 * this state. sendTo and sendUnheard expect it to be held already, since it cannot be locked twice
 * by the same thread.
 */
#include "backend/Chat.h"

#include <sys/socket.h>
#include <sys/time.h>

#include <algorithm>
#include <cstdio>
#include <utility>

#include "backend/Codec.h"
#include "backend/Json.h"

namespace backend {

constexpr size_t kHeader = 5;
constexpr int64_t kWorld = 1;

std::string encodeFrame(const std::string& key, const std::string& text) {
  // The length counts the header too: a text of 300 bytes gives 305, sent as 49 and 1 (49 + 256).
  // Two bytes hold at most 65535, so the text may have up to 65530.
  const size_t length = text.size() + kHeader;
  const char header[kHeader] = {'*', static_cast<char>(length & 255), static_cast<char>(length >> 8), 3, 0};
  return std::string(header, kHeader) + rc4(key, text);
}

bool takeFrame(const std::string& key, std::string& buffer, std::string& text) {
  if (buffer.size() < kHeader) return false;
  const size_t length = static_cast<uint8_t>(buffer[1]) | static_cast<uint8_t>(buffer[2]) << 8;
  if (length < kHeader) {
    buffer.clear();  // no frame begins here, and nothing tells where the next one does
    return false;
  }
  // An incomplete frame stays in the buffer untouched, so that the next call can try again with
  // more bytes.
  if (buffer.size() < length) return false;
  text = rc4(key, buffer.substr(kHeader, length - kHeader));
  buffer.erase(0, length);
  return true;
}

ChatServer::ChatServer(std::string key, std::string token)
    : key_(std::move(key)), token_(std::move(token)), listener_([this](int socket) { serve(socket); }) {}

void ChatServer::serve(int socket) {
  // A client that reads nothing holds the others up for a second at most.
  const timeval patience{1, 0};
  // Sends happen while mutex_ is held, so one blocked send would stop every other client's lines
  // as well.
  setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
  std::string buffer, text;
  // One read may bring part of a frame or several, so the buffer outlives each round and is
  // emptied of whole frames before the next read.
  while (receiveSome(socket, buffer)) {
    while (takeFrame(key_, buffer, text)) handle(socket, text);
  }
  const std::lock_guard<std::mutex> lock(mutex_);
  channels_.erase(socket);
}

void ChatServer::handle(int socket, const std::string& text) {
  Json::Value line;
  if (!parse(text, line) || !line.isObject()) {
    std::fprintf(stderr, "backend: chat frame of %zu bytes is no document\n", text.size());
    return;
  }
  const std::lock_guard<std::mutex> lock(mutex_);
  // Kept before any check, so received also shows refused log-ins and lines for channels not
  // joined.
  received_.push_back(line);
  const std::string type = toText(at(line, "type"));
  const int64_t channel = toInt(at(line, "channel"));
  if (type == "login" || type == "quit") {
    if (toText(at(line, "access_token")) != token_) {
      std::fprintf(stderr, "backend: chat log-in refused: wrong token\n");
      return;
    }
    // The line goes out to the whole channel next, and the token must not go with it.
    line.removeMember("access_token");
    if (type == "login") channels_[socket].insert({kWorld, channel});
    // Sent after a log-in is entered but before a quit is carried out, so the client concerned
    // gets its own line in both cases.
    sendTo(channel, encodeFrame(key_, compact(line)), SIZE_MAX);
    sendUnheard();
    // Leaving the world ends all of the client's channels; leaving another removes just that one.
    if (type == "quit" && channel == kWorld) channels_.erase(socket);
    if (type == "quit" && channel != kWorld && channels_.count(socket)) channels_[socket].erase(channel);
  } else if (const auto member = channels_.find(socket);
             member != channels_.end() && member->second.count(channel)) {
    sendTo(channel, encodeFrame(key_, text), SIZE_MAX);
  } else {
    std::fprintf(stderr, "backend: chat line for a channel without log-in\n");
  }
}

void ChatServer::sendTo(int64_t channel, const std::string& bytes, size_t piece) {
  for (const auto& [socket, channels] : channels_) {
    if (!channels.count(channel)) continue;
    // With 12 bytes and a piece of 5 the writes are 5, 5 and 2. A piece of 0 would never advance.
    for (size_t at = 0; at < bytes.size(); at += std::min(piece, bytes.size() - at)) {
      if (sendAll(socket, bytes.substr(at, piece))) continue;
      // The entry stays in channels_, which is being walked here; serve erases it when its reading
      // ends.
      shutdown(socket, SHUT_RDWR);  // half a frame cannot be mended
      break;
    }
  }
}

void ChatServer::broadcast(int64_t channel, const std::string& text, size_t piece) {
  const std::lock_guard<std::mutex> lock(mutex_);
  sendTo(channel, encodeFrame(key_, text), piece);
}

void ChatServer::announce(int64_t channel, const std::string& text) {
  const std::lock_guard<std::mutex> lock(mutex_);
  unheard_[channel] += encodeFrame(key_, text);
  sendUnheard();
}

void ChatServer::sendUnheard() {
  // Waiting frames were joined in the order of their announcement and go out in one call, then are
  // forgotten.
  std::erase_if(unheard_, [this](const auto& waiting) {
    const bool heard = std::ranges::any_of(
        channels_, [&](const auto& client) { return client.second.contains(waiting.first); });
    if (heard) sendTo(waiting.first, waiting.second, SIZE_MAX);
    return heard;
  });
}

void ChatServer::sendRaw(const std::string& bytes) {
  const std::lock_guard<std::mutex> lock(mutex_);
  sendTo(kWorld, bytes, SIZE_MAX);
}

std::vector<Json::Value> ChatServer::received() const {
  const std::lock_guard<std::mutex> lock(mutex_);
  return received_;
}

size_t ChatServer::clients(int64_t channel) const {
  const std::lock_guard<std::mutex> lock(mutex_);
  return static_cast<size_t>(std::count_if(channels_.begin(), channels_.end(), [channel](const auto& client) {
    return client.second.count(channel);
  }));
}

}  // namespace backend
