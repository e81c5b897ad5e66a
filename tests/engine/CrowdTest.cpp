// The largest battle, put together from the real pictures: what it costs in draw calls and texture memory.
#include <filesystem>
#include <pugixml.hpp>

#include "engine/base/Random.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "engine/system/JsonText.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

using Frames = std::vector<RefPtr<Frame>>;

// Loads the atlases and loose pictures whose names begin with `start`; of an atlas it returns the first
// frame.
Frames load(const std::string& start) {
  namespace fs = std::filesystem;
  const std::string root = Files::shared().packagedDirectory();
  // A sorted set makes the loading order independent of the file system, so equal random numbers
  // pick equal pictures. It also answers whether a picture has an atlas beside it.
  std::set<std::string> names;
  for (const auto& entry : fs::recursive_directory_iterator(root))
    names.insert(entry.path().string().substr(root.size()));
  Frames frames;
  for (const std::string& name : names) {
    if (!name.starts_with(start)) continue;
    if (name.ends_with(".plist")) {
      Pictures::shared().loadAtlas(name);
      pugi::xml_document atlas;
      atlas.load_file((root + name).c_str());
      // The first key among the atlas's frames is looked up by name, which works only after
      // `loadAtlas`.
      frames.push_back(
          Pictures::shared().frame(atlas.first_element_by_path("plist/dict/dict/key").child_value()));
    } else if (name.ends_with(".png") &&
               !names.contains(fs::path(name).replace_extension("plist").string())) {
      // A picture with a .plist of the same name is an atlas sheet and was skipped here; the rest
      // are loose pictures.
      frames.push_back(Pictures::shared().picture(name));
    }
  }
  return frames;
}

// Needs a list that isn't empty, and a random number below 1, or the index would run past the end.
Frame* anyOf(const Frames& frames) { return frames[static_cast<size_t>(Random::unit() * frames.size())]; }

class Crowd : public support::DrawnStage {};

}  // namespace

TEST_F(Crowd, ThreeHundredBuildingsAndTwoHundredUnitsStayWithinTheirBudget) {
  // The key must be set before the first picture is loaded, since packed ones can't be read
  // without it.
  const Json::Value key = parseJsonObject(*Files::shared().read("settings.json"))["textureKey"];
  Image::setPackKey({key[0].asUInt(), key[1].asUInt(), key[2].asUInt(), key[3].asUInt()});
  const PixelFormatScope format(PixelFormat::Rgba4444);  // as the game loads them
  const Frames buildings = load("buildings/"), units = load("UI/soldierres/soldier_c"),
               shadows = load("UI/soldierres/shadow"), shots = load("UI/soldierEffect/"),
               bars = load("pvr/Main_UI");
  // These are never drawn; they are loaded so that they count in the texture memory measured at
  // the end.
  for (const char* rest : {"UI/towerBullet/", "pvr/"}) load(rest);

  Node* map = Node::create();
  show(map);
  // 300 buildings and 200 units of three sprites each make 1500 quads, and every tenth thing adds
  // a shot: 1550 in all.
  for (int i = 0; i < 500; ++i) {
    const bool building = i < 300;
    Node* thing = Node::create();
    for (const Frames* part : {&shadows, building ? &buildings : &units, &bars})
      thing->add(Sprite::create(anyOf(*part)));
    if (i % 10 == 0) thing->add(Sprite::create(anyOf(shots)));
    thing->setScale(0.2f);
    thing->setPosition(960 * Random::unit(), 640 * Random::unit());
    // The order follows the height on the map, so buildings and units mix. Their textures take
    // turns, which is what makes draw calls hard to save.
    map->add(thing, -static_cast<int>(thing->position().y));
  }
  shot();
  const int whole = Renderer::shared().drawCalls();
  EXPECT_GE(Renderer::shared().quads(), 1500);
  EXPECT_LE(whole, 150);
  // Three times as large, the map reaches far beyond the stage. The calls fall below half only if
  // what lies outside is not drawn.
  map->setScale(3);
  shot();
  EXPECT_LT(Renderer::shared().drawCalls(), whole / 2);
  EXPECT_LE(Texture::totalBytes(), 150'000'000u);
}
