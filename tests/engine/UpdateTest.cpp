// Update packages: sound, broken and hostile ones, and managers that go away in the middle.
#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <zip.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <map>
#include <thread>

#include "backend/Http.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/RenderThread.h"
#include "engine/system/Files.h"
#include "engine/system/Package.h"
#include "engine/system/Settings.h"
#include "engine/system/UpdateManager.h"
#include "tests/support/TempFolder.h"

using namespace engine;
using support::TempFolder;

namespace {

// Builds zip packages in memory, serves them from a local HTTP server and runs UpdateManager
// against it, then checks the outcome, the target folder, the search paths and the settings. A
// test fills the server's replies and calls update(), which waits for the worker to end and then
// runs the posted callbacks on the test's own thread, where they set outcome and progress. Files
// and Settings are shared objects, so the fixture points them at fresh temporary folders for each
// test. Replies may change only while no update is running, because the server's handler looks
// them up.
struct Entry {
  std::string name, text;
  // File type and permission bits as Unix keeps them. The default is a regular file; tests pass
  // 040755 for a folder, 0120777 for a symbolic link and 0020666 for a character device.
  unsigned mode = 0100644;
};

std::string zipOf(const std::vector<Entry>& entries, int method = ZIP_CM_STORE) {
  const TempFolder folder;
  zip_t* zip = zip_open((folder.path() + "x.zip").c_str(), ZIP_CREATE, nullptr);
  for (const Entry& entry : entries) {
    // libzip does not copy the buffer and reads it only in zip_close, so the entries must live
    // until then. ZIP_FL_OVERWRITE replaces an entry of the same name, which is why the case of
    // one file twice has to spell its names differently.
    const auto index = static_cast<zip_uint64_t>(
        zip_file_add(zip, entry.name.c_str(), zip_source_buffer(zip, entry.text.data(), entry.text.size(), 0),
                     ZIP_FL_OVERWRITE));
    zip_set_file_compression(zip, index, method, 0);
    // With the Unix system code, the mode sits in the upper 16 bits of the attributes: 0100644
    // becomes 0x81A40000.
    zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_UNIX, entry.mode << 16);
  }
  EXPECT_EQ(zip_close(zip), 0) << zip_strerror(zip);
  return folder.read("x.zip");
}

// The search goes on behind the inserted text, so a replacement that contains the searched text
// does not loop. The searched text must not be empty, since an empty one is found everywhere.
std::string replaced(std::string text, const std::string& from, const std::string& to) {
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
    text.replace(at, from.size(), to);
  return text;
}

class Update : public testing::Test {
 protected:
  // The target starts with three entries as count() sees them: old, map and map/sea. Later checks
  // on the count build on this.
  Update() {
    EXPECT_TRUE(server.open());
    Files::shared().setPackagedDirectory(packaged.path());
    Settings::shared().load(packaged.path() + "settings.json");
    target.put("old", "kept");
    target.put("map/sea", "old");
  }

  // The limits are small so that faults show quickly: one second for each of the two times, and 1
  // MiB for the package. Paths from TempFolder end in a slash, as file names are appended to them
  // directly.
  UpdateManager::Source source() const {
    const std::string base = "http://127.0.0.1:" + std::to_string(server.port());
    return {.package = base + "/package.zip",
            .version = base + "/version",
            .directory = target.path(),
            .shortSeconds = 1,
            .slowSeconds = 1,
            .mostBytes = 1 << 20,
            .publicKey = publicKey};
  }

  void watch(UpdateManager* manager) {
    manager->onProgress = [this](int percent) { progress.push_back(percent); };
    manager->onSuccess = [this] { outcome = "success"; };
    manager->onError = [this](UpdateManager::Error error) {
      // The error's number is the index into this list, so the texts must stay in the order of
      // UpdateManager::Error, and a new error needs a text here.
      outcome = std::vector{"network", "no new version", "create file", "unpack"}[static_cast<size_t>(error)];
    };
  }

  // Runs one update to its end.
  std::string update() {
    // Results of an earlier run are dropped, so what is returned was told by this update alone.
    outcome.clear();
    progress.clear();
    RefPtr<UpdateManager> manager = UpdateManager::create(source());
    watch(manager);
    manager->start();
    // busy() belongs to the class and not to one manager. Only when it is false has the news been
    // posted, so runPosted() must come after it, and the manager must still be held then or its
    // callbacks stay silent.
    waitUntil([] { return !UpdateManager::busy(); });
    RenderThread::runPosted();
    return outcome;
  }

  template <class Condition>
  static void waitUntil(Condition condition) {
    // Gives up after 20,000 sleeps of a millisecond, at least 20 seconds, and reports a failed
    // check instead of hanging the test run.
    for (int i = 0; i < 20000 && !condition(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(condition());
  }

  bool searchedFirst() const { return Files::shared().searchPaths().front() == target.path(); }
  std::string setting(const char* key) const { return Settings::shared().getText(key, "none"); }

  // Counter and replies are declared before the server, so they are destroyed after it and its
  // handler never touches a dead member.
  std::atomic<int> packages{0};
  std::map<std::string, backend::HttpReply> replies;  // changed only while no update runs
  backend::HttpServer server{[this](const backend::HttpRequest& request) {
    if (request.path == "/package.zip") ++packages;
    const auto reply = replies.find(request.path);
    // A path without a reply answers 404, so a test makes a file missing simply by not setting it.
    return reply == replies.end() ? backend::HttpReply{.status = 404, .body = "no"} : reply->second;
  }};
  TempFolder packaged, target;
  std::string publicKey, outcome;
  std::vector<int> progress;
};

}  // namespace

TEST_F(Update, UnpacksOnceAndThenKnowsTheVersion) {
  // The line end must not become part of the version: the setting is expected to hold a bare 7.
  replies["/version"].body = "7\n";
  // The package has a folder with an entry of its own, folders that only a file's path implies, a
  // large file and an empty one.
  replies["/package.zip"].body = zipOf(
      {{"map/", "", 040755}, {"map/sea", "new"}, {"deep/er/x", std::string(300000, 'x')}, {"empty", ""}});
  EXPECT_EQ(update(), "success");
  EXPECT_EQ(Files::shared().read("map/sea"), "new");
  EXPECT_EQ(target.read("deep/er/x").size(), 300000u);
  EXPECT_TRUE(target.has("empty"));
  EXPECT_EQ(target.read("old"), "kept");
  // The seven are old, map, map/sea, deep, deep/er, deep/er/x and empty.
  EXPECT_EQ(target.count(), 7u) << "neither the package nor a folder of ours is left";
  EXPECT_EQ(setting("current-version-code"), "7");
  ASSERT_FALSE(progress.empty());
  EXPECT_EQ(progress.back(), 100);
  EXPECT_TRUE(std::ranges::is_sorted(progress));

  // The target is taken out of the search paths, so the second run has to put it first itself,
  // although it finds nothing new and fetches no package.
  Files::shared().setSearchPaths({packaged.path()});
  EXPECT_EQ(update(), "no new version");
  EXPECT_TRUE(searchedFirst());
  EXPECT_EQ(packages, 1);
}

TEST_F(Update, FailedOnesChangeNothing) {
  // The entries are stored without compression, so their text can be found in the archive.
  // Swapping one letter there keeps every length and offset right and leaves only the checksum
  // wrong.
  const std::string good = zipOf({{"map/sea", "new"}, {"more", "new text"}});
  // Text of a harmless entry put in front of the bad one. If files were written to their place one
  // by one, map/sea would already be changed when the bad entry is met.
  const std::string hostile = "the entry before must not stay either";
  // Each case downloads well and must fail in unpacking. The swelling one holds 20 MiB of zeros
  // that deflate to some 20 kB, far below the download limit, so only its unpacked size can give
  // it away.
  const struct {
    const char* name;
    std::string package;
    const char* outcome = "unpack";
  } cases[] = {
      {"upwards", zipOf({{"map/sea", hostile}, {"../escaped", "x"}})},
      {"upwards inside", zipOf({{"map/sea", hostile}, {"map/../../escaped", "x"}})},
      {"absolute", zipOf({{"map/sea", hostile}, {"/tmp/dovrane-escaped", "x"}})},
      {"link", zipOf({{"map/sea", hostile}, {"link", "/etc/passwd", 0120777}})},
      {"through a link", zipOf({{"link", "/tmp", 0120777}, {"link/dovrane-escaped", "x"}})},
      {"device", zipOf({{"device", "", 0020666}})},
      {"file in place of a folder", zipOf({{"old2", "x"}, {"map", "x"}})},
      {"folder in place of a file", zipOf({{"map/sea", hostile}, {"old/x", "x"}})},
      {"one file twice", zipOf({{"map/sea", hostile}, {"a.txt", "x"}, {"./a.txt", "y"}})},
      {"the player's settings", zipOf({{"map/sea", hostile}, {"./preferences.json", "{}"}})},
      {"a folder in place of a file of the system", zipOf({{"map/sea", hostile}, {"servers.json/x", "{}"}})},
      {"into the folder it is unpacked in", zipOf({{"map/sea", hostile}, {".update/x", "x"}})},
      {"swelling", zipOf({{"map/sea", hostile}, {"zeros", std::string(20 << 20, 0)}}, ZIP_CM_DEFLATE)},
      {"wrong checksum", replaced(good, "new text", "new tExt")},
      {"cut short", good.substr(0, good.size() / 2)},
      {"no zip", "<html>hello</html>"},
      {"empty", ""},
  };
  // The settings file now lies in the target, where a package could overwrite it. It also raises
  // the expected count from three to four.
  Settings::shared().load(target.put("preferences.json", "{}"));
  Files::shared().guard(target.path() + "servers.json");  // not written yet
  for (const auto& c : cases) {
    replies["/version"].body = "8";
    replies["/package.zip"].body = c.package;
    EXPECT_EQ(update(), c.outcome) << c.name;
    EXPECT_EQ(target.count(), 4u) << c.name;
    EXPECT_EQ(target.read("map/sea"), "old") << c.name;
    EXPECT_EQ(target.read("old"), "kept") << c.name;
    EXPECT_FALSE(searchedFirst()) << c.name;
    EXPECT_EQ(setting("current-version-code"), "none") << c.name;
  }
  // The absolute entry and the one through a link both aim at the first path, the two upward ones
  // at the second.
  EXPECT_FALSE(std::filesystem::exists("/tmp/dovrane-escaped"));
  EXPECT_FALSE(std::filesystem::exists(target.path() + "../escaped"));

  // The version is still 8, so a failed package must not have marked it as installed.
  replies["/package.zip"].body = good;
  EXPECT_EQ(update(), "success") << "a broken package is fetched anew";
}

TEST_F(Update, APackageHasNotEndlesslyManyFiles) {
  std::vector<Entry> crowd;
  for (int i = 0; i <= 20'000; ++i) crowd.push_back({"x" + std::to_string(i), ""});
  // The package lies outside the target and goes to unpack() directly. Its 20,001 entries need at
  // least 76 bytes of headers each, over 1.5 MB, so an update would already refuse the download
  // for its size.
  const std::string package = packaged.put("crowd.zip", zipOf(crowd));
  EXPECT_FALSE(unpack(package, target.path(), {}, false));
  EXPECT_EQ(target.count(), 3u);
}

TEST_F(Update, NetworkAndDiskFaults) {
  const std::string good = zipOf({{"map/sea", "new"}});
  // The replies build on each other: each step mends the fault before it and brings in the next
  // one.
  const auto expect = [&](const char* what, const char* error) {
    EXPECT_EQ(update(), error) << what;
    EXPECT_EQ(target.read("map/sea"), "old") << what;
    EXPECT_FALSE(searchedFirst()) << what;
  };
  expect("no version file", "network");
  replies["/version"].body = " ";
  expect("a version file that says nothing", "network");
  replies["/version"].body = "8";
  expect("no package", "network");
  replies["/package.zip"] = {.status = 500, .body = good};
  expect("a package that comes as an error page", "network");
  // Assigning a whole reply also resets the fields that are not named, here the status 500 of the
  // step before.
  replies["/package.zip"] = {.body = good, .cutAt = 20};
  expect("a connection that ends early", "network");
  // Two MiB of stored text against a limit of one; the transfer is refused, so this counts as a
  // network error and not as one of unpacking.
  replies["/package.zip"] = {.body = zipOf({{"map/sea", std::string(2 << 20, 'x')}})};
  expect("a package larger than any", "network");
  EXPECT_EQ(target.count(), 3u);
  replies["/package.zip"] = {.body = good};
  // A folder with a file in it cannot be opened for writing, nor taken away by a plain remove.
  std::filesystem::create_directory(target.path() + ".update.zip");
  target.put(".update.zip/x", "in the way");
  expect("no place for the package", "create file");
}

TEST_F(Update, NobodyWaitsLongForASlowServer) {
  const backend::HttpReply silent{.delayMs = 60'000},
      trickling{.body = std::string(60'000, '8'), .trickleMs = 1};
  for (const char* path : {"/version", "/package.zip"})
    for (const backend::HttpReply& slow : {silent, trickling}) {
      // The version is restored on each round, so that a slow package is reached at all; for the
      // other path the next line replaces it again.
      replies["/version"] = {.body = "8"};
      replies[path] = slow;
      const double before = Clock::steady();
      EXPECT_EQ(update(), "network") << path;
      EXPECT_LT(Clock::steady() - before, 8) << path;
      EXPECT_EQ(target.count(), 3u) << path;
    }
  replies["/version"] = {.body = std::string(1 << 20, '8')};
  EXPECT_EQ(update(), "network") << "no version is that long";
}

TEST_F(Update, APackageThatIsNotYetUnpackedIsNotFetchedAgain) {
  replies["/version"].body = "9";
  // No reply is set for the package, so the update can only succeed with the file that is already
  // there.
  target.put(".update.zip", zipOf({{"map/sea", "new"}}));
  Settings::shared().setText("downloaded-version-code", "9");
  EXPECT_EQ(update(), "success");
  EXPECT_EQ(packages, 0);
  EXPECT_EQ(target.read("map/sea"), "new");

  replies["/version"].body = "10";
  replies["/package.zip"].body = zipOf({{"map/sea", "newer"}});
  // The file left over belongs to version 9 while the server offers 10, so it must be fetched anew
  // and its text must not show up.
  target.put(".update.zip", zipOf({{"map/sea", "of another version"}}));
  Settings::shared().setText("downloaded-version-code", "9");
  EXPECT_EQ(update(), "success");
  EXPECT_EQ(target.read("map/sea"), "newer");
}

TEST_F(Update, DestroyingTheManagerSilencesItAtOnce) {
  replies["/version"].body = "8";
  replies["/package.zip"] = {.body = zipOf({{"map/sea", "new"}}), .delayMs = 30000};
  // The worker logs that its transfer was broken off. It is held there until the manager has gone, so a
  // manager that waited for its worker would be found out.
  std::atomic<bool> gone = false;
  // A manager that waits for its worker would block while the worker waits here; waitUntil then
  // gives up and fails the check, so the test still ends.
  watchLog([&](const std::string&) { waitUntil([&] { return gone.load(); }); });
  {
    RefPtr<UpdateManager> manager = UpdateManager::create(source());
    watch(manager);
    manager->start();
    // The request has reached the server, whose reply is held back, so the manager goes in the
    // middle of a transfer.
    waitUntil([&] { return packages == 1; });
    manager = nullptr;
    // The release pool may still hold the manager after the last reference here is dropped, so it
    // is drained before gone is set.
    ReleasePool::drain();
    gone = true;
  }
  // The log watcher refers to gone, a local variable, so the worker must have ended before the
  // watcher is removed and the test goes on.
  waitUntil([] { return !UpdateManager::busy(); });
  watchLog(nullptr);

  // The second update is done when its manager goes, but its news has not been delivered yet.
  replies["/package.zip"].delayMs = 0;
  RefPtr<UpdateManager> manager = UpdateManager::create(source());
  watch(manager);
  manager->start();
  waitUntil([] { return !UpdateManager::busy(); });
  manager = nullptr;
  ReleasePool::drain();
  RenderThread::runPosted();
  EXPECT_EQ(outcome, "");
  EXPECT_FALSE(searchedFirst());
  EXPECT_EQ(update(), "success") << "the next update does the work again";
}

TEST_F(Update, WithAPublicKeyOnlySignedPackagesCount) {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  BIO* text = BIO_new(BIO_s_mem());
  PEM_write_bio_PUBKEY(text, key);
  char* data = nullptr;
  const long size = BIO_get_mem_data(text, &data);
  // The memory belongs to the BIO, so the key text is copied out of it before BIO_free.
  publicKey.assign(data, static_cast<size_t>(size));
  const auto sign = [key](const std::string& bytes) {
    EVP_MD_CTX* context = EVP_MD_CTX_new();
    EVP_DigestSignInit(context, nullptr, EVP_sha256(), nullptr, key);
    std::string signature(256, '\0');
    // Goes in as the room in the buffer and comes back as the signature's real length. An ECDSA
    // signature varies in length, so the unused rest is cut off.
    size_t size = signature.size();
    EVP_DigestSign(context, reinterpret_cast<unsigned char*>(signature.data()), &size,
                   reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    EVP_MD_CTX_free(context);
    return signature.substr(0, size);
  };
  const std::string package = zipOf({{"map/sea", "new"}});
  replies["/version"].body = "8";
  replies["/package.zip"].body = package;
  EXPECT_EQ(update(), "network") << "no signature to be had";
  // A proper signature by the right key, but over one byte more than the package has.
  replies["/package.zip.sig"].body = sign(package + "x");
  EXPECT_EQ(update(), "unpack");
  replies["/package.zip.sig"].body = "";
  EXPECT_EQ(update(), "unpack");
  EXPECT_EQ(target.read("map/sea"), "old");
  replies["/package.zip.sig"].body = sign(package);
  EXPECT_EQ(update(), "success");
  EXPECT_EQ(target.read("map/sea"), "new");

  publicKey = "no key";
  // A higher version is needed, as 8 is installed by now and the update would stop before the
  // package. The signature still matches, so only the key can be the reason for the refusal.
  replies["/version"].body = "9";
  EXPECT_EQ(update(), "unpack") << "a key that cannot be read does not open the door";
  BIO_free(text);
  EVP_PKEY_free(key);
}
