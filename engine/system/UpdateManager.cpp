/*
 * Brings a directory of game files up to date from a server. `start` makes a `Work` and gives it a
 * thread, where `run` asks for the version, downloads the package if needed, checks its signature
 * and unpacks it. Results go back through `post`, so settings are changed and callbacks called on
 * the rendering thread. The threads take turns under one lock, and cancelling a work silences it
 * at once while its thread winds down.
 */
#include "engine/system/UpdateManager.h"

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <list>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/RenderThread.h"
#include "engine/system/Files.h"
#include "engine/system/HttpTransfer.h"
#include "engine/system/Package.h"
#include "engine/system/Settings.h"

namespace engine {
namespace {

constexpr const char* kInstalled = "current-version-code";
constexpr const char* kFetched = "downloaded-version-code";  // a package that waits to be unpacked

constexpr size_t kShortAnswer = 16 << 10;  // bytes, headers included; a package goes to a file

std::atomic<int> underWay{0};

std::string trimmed(const std::string& text) {
  const char* blanks = " \t\r\n";
  const size_t start = text.find_first_not_of(blanks);
  return start == text.npos ? "" : text.substr(start, text.find_last_not_of(blanks) - start + 1);
}

}  // namespace

// One update. The worker runs `run`; what touches the settings, the search path or the manager is posted to
// the rendering thread, and does nothing once the update is cancelled.
struct UpdateManager::Work : std::enable_shared_from_this<Work> {
  const Source source;
  const std::string installed, fetched;
  const std::string package = source.directory + ".update.zip";
  const std::vector<std::string> guarded = Files::shared().guarded();
  HttpTransfer transfer;
  UpdateManager* manager;  // rendering thread only; null once it has gone
  bool over = false;       // rendering thread only
  std::atomic<bool> done{false};

  Work(UpdateManager* manager, Source source)
      : source(std::move(source)),
        installed(Settings::shared().getText(kInstalled)),
        fetched(Settings::shared().getText(kFetched)),
        manager(manager) {}

  void cancel() {
    manager = nullptr;
    transfer.cancelled = true;
  }

  void post(std::function<void(UpdateManager&)> function) {
    RenderThread::post([self = shared_from_this(), function = std::move(function)] {
      // The reference keeps the manager alive through the call, as a callback may release it.
      if (RefPtr<UpdateManager> keep = self->manager) function(*keep);
    });
  }

  void fail(Error error) {
    post([self = shared_from_this(), error](UpdateManager& manager) {
      // Set before the callback, so that a handler may call `start` again.
      self->over = true;
      // There is nothing new to unpack, but the files of the earlier update still have to be found
      // first.
      if (error == Error::NoNewVersion) Files::shared().putFirst(self->source.directory);
      manager.onError(error);
    });
  }

  HttpResponse get(const std::string& url, int totalSeconds) {
    return transfer.run({.url = url,
                         .connectSeconds = source.connectSeconds,
                         .totalSeconds = totalSeconds,
                         .slowSeconds = source.slowSeconds,
                         .mostBytes = kShortAnswer});
  }

  void remember(const char* key, const std::string& version) {
    post([key, version](UpdateManager&) {
      Settings::shared().setText(key, version);
      Settings::shared().flush();
    });
  }

  void run() {
    const HttpResponse answer = get(source.version, source.shortSeconds);
    const std::string version = trimmed(answer.body);
    if (!answer.ok || version.empty()) return fail(Error::Network);
    if (version == installed) return fail(Error::NoNewVersion);
    std::error_code error;
    // A package left by an earlier run is used again if its version matches. The file is looked
    // for as well, since `run` removes it at once while the matching change in the settings is
    // only posted, and is dropped on cancelling.
    if (version != fetched || !std::filesystem::exists(package, error)) {
      if (!download()) return;
      remember(kFetched, version);
    }
    if (!hasGoodSignature()) return;
    const bool unpacked = unpack(package, source.directory, guarded, transfer.cancelled);
    if (transfer.cancelled) return;  // the package stays for the next time
    // A refused package goes too, or each later run would fail on the same file.
    std::filesystem::remove(package, error);
    remember(kFetched, "");
    if (!unpacked) return fail(Error::Unpack);
    remember(kInstalled, version);
    post([self = shared_from_this()](UpdateManager& manager) {
      self->over = true;
      Files::shared().putFirst(self->source.directory);
      manager.onSuccess();
    });
  }

  bool download() {
    std::error_code error;
    std::filesystem::create_directories(source.directory, error);
    std::FILE* file = std::fopen(package.c_str(), "wb");
    if (!file) {
      warn("cannot create %s: %s", package.c_str(), std::strerror(errno));
      fail(Error::CreateFile);
      return false;
    }
    bool written = true;
    size_t bytesLeft = source.mostBytes;
    int shown = -1;
    transfer.write = [&](const char* bytes, size_t count) {
      // With 100 bytes allowed, a chunk of 60 leaves 40 and one of 50 is then refused. `written`
      // stays true, so this is not reported as a file error.
      if (count > bytesLeft) return false;
      bytesLeft -= count;
      written = std::fwrite(bytes, 1, count, file) == count;
      return written;
    };
    transfer.progress = [&](double done, double total) {
      // 1999 of 2000 bytes make 99. While the total is unknown nothing is posted, and otherwise
      // only a changed number, which spares the rendering thread.
      const int percent = total > 0 ? static_cast<int>(done / total * 100) : shown;
      if (percent == shown) return;
      shown = percent;
      post([percent](UpdateManager& manager) { manager.onProgress(percent); });
    };
    const HttpResponse answer = get(source.package, 0);
    // Both closures refer to locals of this function, and the same transfer fetches the signature
    // next.
    transfer.write = nullptr;
    transfer.progress = nullptr;
    // Closing flushes the last bytes, so a full disk may show only here; `fclose` stands first so
    // that it runs in any case.
    written = std::fclose(file) == 0 && written;
    if (answer.ok && written) return true;
    log("no update package: status %d %s", answer.status,
        written ? answer.error.c_str() : "the file cannot be written");
    std::filesystem::remove(package, error);
    fail(written ? Error::Network : Error::CreateFile);
    return false;
  }

  bool hasGoodSignature() {
    if (source.publicKey.empty()) return true;
    const HttpResponse signature = get(source.package + ".sig", source.shortSeconds);
    if (signature.ok && isSigned(package, signature.body, source.publicKey)) return true;
    // A cancelled request can look like a missing signature, and must not cost the package.
    if (transfer.cancelled) return false;
    warn("update package without a valid signature");
    // Only a signature that came and did not fit condemns the package. If none came, the package
    // stays for the next try.
    if (signature.ok) {
      std::error_code error;
      std::filesystem::remove(package, error);
      remember(kFetched, "");
    }
    fail(signature.ok ? Error::Unpack : Error::Network);
    return false;
  }
};

// The threads of all updates. A cancelled one ends by itself; the process waits for it only at its end.
struct UpdateManager::Workers {
  std::list<std::pair<std::shared_ptr<Work>, std::thread>> all;
  std::mutex oneAtATime;  // a cancelled update may still be leaving the directory that the next one uses

  static Workers& shared() {
    static Workers workers;
    return workers;
  }

  ~Workers() {
    for (auto& [work, thread] : all) work->cancel();
    for (auto& [work, thread] : all) thread.join();
  }

  void start(const std::shared_ptr<Work>& work) {
    // Finished threads are joined here, since destroying a joinable one would terminate the
    // process. `done` is the worker's last step, so the wait is short.
    std::erase_if(all, [](auto& entry) {
      if (entry.first->done) entry.second.join();
      return !entry.second.joinable();
    });
    // Counted here and not in the thread, so `busy` does not miss a thread that has yet to begin.
    ++underWay;
    all.emplace_back(work, std::thread([this, work] {
                       {
                         std::lock_guard lock(oneAtATime);
                         // A work cancelled while it waited for its turn never begins.
                         if (!work->transfer.cancelled) work->run();
                       }
                       --underWay;
                       work->done = true;
                     }));
  }
};

bool UpdateManager::init(Source source) {
  source_ = std::move(source);
  // Paths are built by plain joining: "/data/up" becomes "/data/up/", and the package
  // "/data/up/.update.zip".
  if (!source_.directory.ends_with('/')) source_.directory += '/';
  return true;
}

UpdateManager::~UpdateManager() {
  if (work_) work_->cancel();
}

void UpdateManager::start() {
  if (work_ && !work_->over) return;
  work_ = std::make_shared<Work>(this, source_);
  Workers::shared().start(work_);
}

bool UpdateManager::busy() { return underWay > 0; }

}  // namespace engine
