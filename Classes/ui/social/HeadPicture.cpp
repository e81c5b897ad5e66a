/*
 * Shows a friend's picture in a frame, from a file if it is already there and otherwise after a
 * download. init tries show() first; if that finds nothing, it starts a thread and schedules
 * awaitDownload, which polls the future and calls show() again once the file is written. The
 * thread only fetches, checks and writes the file, while the nodes are touched by init and the
 * scheduled call. underWay is shared by all pictures and limits the threads to eight at once.
 */
#include "Classes/ui/social/HeadPicture.h"

#include <atomic>

#include "Classes/STL/Widgets.h"
#include "engine/base/Log.h"
#include "engine/draw/SizesOnly.h"
#include "engine/system/Files.h"

namespace {

// Photos have a folder of their own, or one could pass for a file of the game.
constexpr const char* kFolder = "friendPhotos/";
constexpr int kSeconds = 10;
constexpr size_t kMostBytes = 4 << 20;
constexpr float kSide = 88;
constexpr int kMostPixels = 1024;  // a side: a few bytes may claim a picture that takes 64 MB

// Id and address come from outside.
bool isSafe(const std::string& id, const std::string& ending, const std::string& address) {
  // Id and ending become part of a file path, so neither may lead out of the folder. The length 3
  // is needed because the literal would otherwise end at its zero byte.
  return !id.empty() && Files::isPlainName(id) && !ending.empty() &&
         ending.find_first_of(std::string("/\\\0", 3)) == std::string::npos &&
         (address.starts_with("http://") || address.starts_with("https://"));
}

bool isPhoto(const std::string& bytes) {
  const auto photo = decodeSize(bytes);
  return photo && photo->width <= kMostPixels && photo->height <= kMostPixels;
}

// Whoever scrolls through hundreds of friends would start as many threads.
constexpr int kMostAtOnce = 8;
std::atomic<int> underWay = 0;

}  // namespace

// The flag comes first: destroying download_ waits for the thread, which is still using this
// object.
HeadPicture::~HeadPicture() { transfer_.cancelled = true; }

bool HeadPicture::init(const std::string& id, const std::string& ending, const std::string& address) {
  addIcon(this, "UI/PhotoBg.png", {0, 0}, {.scale = 0.8f});
  if (!isSafe(id, ending, address)) return true;
  path_ = Files::shared().writableDirectory() + kFolder + id + ending;
  if (show()) return true;
  address_ = address;
  startDownload();
  schedule(call(this, &HeadPicture::awaitDownload));
  return true;
}

void HeadPicture::startDownload() {
  if (underWay >= kMostAtOnce) return;
  ++underWay;
  download_ = std::async(std::launch::async, [this] {
    const bool done = downloadHeadPicture(path_, address_);
    --underWay;
    return done;
  });
}

bool HeadPicture::downloadHeadPicture(const std::string& path, const std::string& address) {
  std::string bytes;
  // The bytes gather in memory, so nothing reaches the folder before isPhoto has seen it. Beyond 4
  // MiB the callback answers false.
  transfer_.write = [&](const char* data, size_t size) {
    return bytes.append(data, size).size() <= kMostBytes;
  };
  if (!transfer_.run({.url = address, .connectSeconds = kSeconds, .totalSeconds = kSeconds}).ok) {
    log("error when download package");
    return false;
  }
  if (!isPhoto(bytes)) {
    log("no photo, or too large a one: %s", path.c_str());
    return false;
  }
  if (!Files::replace(path, bytes)) {
    log("can not create file %s", path.c_str());
    return false;
  }
  log("succeed downloading package %s", path.c_str());
  return true;
}

void HeadPicture::awaitDownload() {
  if (!download_.valid()) return startDownload();
  if (download_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
  // Must stop before get(), which leaves the future invalid: another call would take that for a
  // download not yet started and begin a new one.
  unscheduleAll();
  if (download_.get()) show();
}

bool HeadPicture::show() {
  Sprite* photo = isPhoto(Files::shared().read(path_).value_or("")) ? Sprite::create(path_) : nullptr;
  if (!photo) return false;
  // The longer side becomes 88: a photo of 176 x 100 is scaled by 0.5. The 1 prevents a division
  // by zero.
  photo->setScale(kSide / std::max({photo->width(), photo->height(), 1.0f}));
  add(photo, 2);
  return true;
}
