// Files, settings and notifications.
#include "engine/system/Files.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/system/Notifications.h"
#include "engine/system/Settings.h"
#include "tests/support/TempFolder.h"

using namespace engine;
using support::TempFolder;

// A claim shuts out a second Files object on the same folder, even within one process. Pointing
// the first at another folder gives up its claim, so the second then succeeds.
TEST(Files, OneGameAtATimeHasAPlayersFolder) {
  const TempFolder folder, another;
  Files first, second;
  for (Files* game : {&first, &second}) game->setWritableDirectory(folder.path());
  EXPECT_TRUE(first.claimWritableDirectory());
  EXPECT_FALSE(second.claimWritableDirectory());
  first.setWritableDirectory(another.path());
  EXPECT_TRUE(first.claimWritableDirectory());
  EXPECT_TRUE(second.claimWritableDirectory());
}

TEST(Files, FirstSearchPathWinsAtOnce) {
  TempFolder packaged, writable;
  Files& files = Files::shared();
  // Densities go by the start of the name, and the longer match wins: "buildings/icon.png" fits
  // both entries and gets 3, "buildings/wall.png" gets 1, and a name that fits neither gets the
  // general 2.
  packaged.put(
      "resources.json",
      R"({"density": 2, "densities": {"buildings/": 1, "buildings/icon": 3}, "fonts": ["Arial.ttf", "Hans.ttf"]})");
  packaged.put("map/sea.png", "old");
  // Handed over without its closing slash, which must be put back: searchPaths() below is compared
  // with the path that has one.
  files.setPackagedDirectory(packaged.path().substr(0, packaged.path().size() - 1));
  files.setWritableDirectory(writable.path());
  EXPECT_EQ(files.density(), 2);
  EXPECT_EQ(files.density("UI/a.png"), 2);
  EXPECT_EQ(files.density("buildings/wall.png"), 1);
  EXPECT_EQ(files.density("buildings/icon.png"), 3);
  // The entries are relative, so a leading search folder, writable folder or "./" has to come off
  // before they are compared.
  for (const std::string& start : {packaged.path(), writable.path(), std::string("./")})
    EXPECT_EQ(files.density(start + "buildings/wall.png"), 1) << start;
  EXPECT_EQ(files.fonts(), (std::vector<std::string>{"Arial.ttf", "Hans.ttf"}));
  EXPECT_EQ(files.read("map/sea.png"), "old");
  // Asked before the file exists, so that a remembered miss would show up further down.
  EXPECT_FALSE(files.exists("map/new.png"));

  writable.put("map/sea.png", "new");
  writable.put("map/new.png", "more");
  EXPECT_EQ(files.read("map/sea.png"), "old") << "the writable folder is no search path yet";
  // Looks into the writable folder even while read() does not yet do so.
  EXPECT_EQ(files.newestPath("map/sea.png"), writable.path() + "map/sea.png");
  files.putFirst(writable.path());
  // Repeated on purpose: a path already in the list must not be entered twice.
  files.putFirst(writable.path());
  EXPECT_EQ(files.searchPaths(), (std::vector<std::string>{writable.path(), packaged.path()}));
  EXPECT_EQ(files.read("map/sea.png"), "new");
  EXPECT_EQ(files.read("map/new.png"), "more") << "a name that was missing is looked for again";
  // A full path given back to fullPath() must come out unchanged, not be joined to a folder again.
  EXPECT_EQ(files.fullPath(files.fullPath("map/sea.png")), writable.path() + "map/sea.png");
}

TEST(Files, NamesThatLeadElsewhereAreRefused) {
  TempFolder outside, packaged, writable;
  const std::string secret = outside.put("secret", "s");
  Files& files = Files::shared();
  files.setPackagedDirectory(packaged.path());
  files.setWritableDirectory(writable.path());
  writable.put("a..b", "fine");
  // Cuts the path down to the temporary folder's own name, which gives a way to the file from a
  // folder beside it.
  const std::string up = "../" + secret.substr(secret.find("dovrane."));
  // The file outside is named absolutely, relatively, and by climbing out of each allowed folder.
  // The "-else" name begins with the same letters as the writable folder but is a different
  // folder, so comparing without the slash would let it through. The empty name is refused as
  // well.
  for (const std::string& name :
       {secret, up, packaged.path() + up, std::string("/etc/passwd"), writable.path() + "x/../" + up,
        writable.path().substr(0, writable.path().size() - 1) + "-else/x", std::string()}) {
    EXPECT_EQ(files.fullPath(name), "") << name;
    EXPECT_FALSE(files.read(name)) << name;
    EXPECT_FALSE(files.write(name, "overwritten")) << name;
  }
  EXPECT_EQ(outside.read("secret"), "s");
  // Two dots within a name are harmless; only ".." as a whole step leads upwards.
  EXPECT_EQ(files.read(writable.path() + "a..b"), "fine");
}

TEST(Files, WritingReplacesTheWholeFileOrNothing) {
  TempFolder writable;
  Files& files = Files::shared();
  files.setWritableDirectory(writable.path());
  // The length is given because the text contains a zero byte, where the string would otherwise
  // end.
  const std::string bytes("a\0b\n", 4);
  EXPECT_TRUE(files.write("deep/er/table", "first and longer"));
  // Shorter than what it replaces, so a leftover tail of the old text would show.
  EXPECT_TRUE(files.write("deep/er/table", bytes));
  EXPECT_EQ(files.read(writable.path() + "deep/er/table"), bytes);
  EXPECT_FALSE(files.write("deep/er", "a folder stands here"));
  EXPECT_FALSE(files.write("deep/er/table/below", "a file stands here"));
  EXPECT_EQ(files.read(writable.path() + "deep/er/table"), bytes);
  // The two folders and the one file: the count takes in folders, and the failed writes have added
  // nothing.
  EXPECT_EQ(writable.count(), 3u) << "nothing is left lying about";
}

TEST(Settings, SurviveARunAndKeepTheCallersDefaults) {
  TempFolder folder;
  Settings settings;
  settings.load(folder.path() + "settings.json");
  settings.setBool("on", true);
  settings.setInt("low", -2147483648);
  settings.setDouble("big", 1e300);
  // JSON has no number for infinity, so this value needs a form of its own to come back unchanged.
  settings.setDouble("endless", INFINITY);
  settings.setText("name", "Дом \"家\"\n\xF0\x9F\x98\x80");
  // Setters change memory only; the file appears with flush().
  EXPECT_FALSE(folder.has("settings.json"));
  settings.flush();

  Settings later;
  later.load(folder.path() + "settings.json");
  EXPECT_TRUE(later.getBool("on"));
  EXPECT_EQ(later.getInt("low"), -2147483648);
  // 1e300 is far beyond an int and is held at the largest one instead of overflowing.
  EXPECT_EQ(later.getInt("big"), 2147483647);
  EXPECT_EQ(later.getDouble("endless"), INFINITY);
  EXPECT_EQ(later.getText("name"), "Дом \"家\"\n\xF0\x9F\x98\x80");
  EXPECT_EQ(later.getInt("name", 7), 7) << "a text is no number";
  EXPECT_EQ(later.getText("missing", "x"), "x");
  EXPECT_TRUE(later.getBool("missing", true));
}

TEST(Settings, ADamagedFileIsKeptAside) {
  TempFolder folder;
  // Breaks off in the middle of a key. The entry for gold before it is whole, yet nothing is taken
  // over: the caller's default 1 comes back, not 5.
  const std::string damaged = R"({"gold": 5, "na)";
  const std::string path = folder.put("settings.json", damaged);
  Settings settings;
  settings.load(path);
  EXPECT_EQ(settings.getInt("gold", 1), 1);
  settings.setInt("gold", 2);
  settings.flush();
  // flush() writes a new file under the old name, so the damaged text has to survive under
  // another.
  EXPECT_EQ(folder.read("settings.json.broken"), damaged);
  settings.load(path);
  EXPECT_EQ(settings.getInt("gold"), 2);
}

namespace {

// Leaves, or makes another leave, from within its own call, while the post that called it is still
// under way.
struct Listener : Object {
  CREATE(Listener)
  bool init() { return true; }
  void hear(const std::string& payload) {
    heard += payload;
    if (other) Notifications::shared().stopAll(other);
    // A newly built call has to match the one registered earlier, so calls are compared by object
    // and method.
    if (once) Notifications::shared().stop("news", call(this, &Listener::hear));
  }
  std::string heard;
  Listener* other = nullptr;
  bool once = false;
};

}  // namespace

TEST(Notifications, ListenersMayLeaveWhileOthersHear) {
  auto& center = Notifications::shared();
  RefPtr<Listener> first = Listener::create(), second = Listener::create(), third = Listener::create();
  for (Listener* listener : {first.get(), first.get(), second.get(), third.get()})
    center.listen("news", call(listener, &Listener::hear));
  first->other = second;
  first->once = true;
  center.post("other", "-");
  // First is told first: it removes second, whose turn has not come, and then itself. Third must
  // still be reached, and only third is left for "b".
  center.post("news", "a");
  center.post("news", "b");
  EXPECT_EQ(first->heard, "a") << "registered twice, told once, then gone";
  EXPECT_EQ(second->heard, "") << "stopped before its turn";
  EXPECT_EQ(third->heard, "ab");

  // Third never stopped listening. Dropping the pointer and draining the pool lets go of it, so
  // the registration alone must neither keep it alive nor lead to it.
  third = nullptr;
  ReleasePool::drain();
  center.post("news", "c");  // the address sanitizer sees a call to the dead
}
