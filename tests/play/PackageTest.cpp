// An update's texts, tables, descriptions and pictures belong together, whenever and however the game is
// loaded.
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Scramble.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "backend/Backend.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "tests/play/Play.h"

namespace {

class Packages : public Play {
 protected:
  static constexpr int kGround = 10;  // the tag of its left half

  // Reads by the full path in the packaged directory, so what an earlier update brought does not
  // get into the next one. A missing file gives an empty text.
  static std::string shipped(const std::string& name) {
    return Files::shared().read(Files::shared().packagedDirectory() + name).value_or("");
  }
  // Runs unscramble() with both settings negated, so that unscrambling with the settings
  // themselves gives the text back. The casts wrap: a setting of 3 becomes 253, and 3 + 253 is
  // 256, which is 0 in a byte.
  static std::string scrambled(std::string text) {
    const ServerSettings& settings = ServerSettings::shared();
    return unscramble(std::move(text), static_cast<uint8_t>(-settings.scrambleEven),
                      static_cast<uint8_t>(-settings.scrambleOdd));
  }
  // Brings the house "h9", a bar higher above "h1", and another ground.
  void publish(const std::string& version) {
    const ServerSettings& settings = ServerSettings::shared();
    Json::Value tables =
        json::parse(unscramble(shipped("config.dat"), settings.scrambleEven, settings.scrambleOdd));
    tables["house"]["h9"] = tables["house"]["h1"];
    Json::Value texts = json::parse(shipped("i18n/lang_en.txt"));
    texts["house.h9"] = "Tower house";
    std::string house = shipped("buildings/house_h1.json");
    const std::string bar = R"("ProgressBar":{"x":0,"y":56})";
    // The search goes on from the place just replaced. It ends because the new text has 77 where
    // the old one has 56, and so is not found again.
    for (size_t at = 0; (at = house.find(bar, at)) != house.npos;)
      house.replace(at, bar.size(), R"("ProgressBar":{"x":0,"y":77})");
    server().setUpdatePackage(version, {{"config.dat", scrambled(json::compact(tables))},
                                        {"i18n/lang_en.txt", json::compact(texts)},
                                        {"buildings/house_h1.json", house},
                                        {"buildings/house_h9.json", house},
                                        {"mainui/mapBgLeft1.jpg", shipped("logo.png")}});
  }
  // One of the houses is of the new kind.
  void buildIt() {
    // removeMember() hands the removed value to the entry under h9, so the house keeps its id and
    // data. Another h1 must be left, for expectThePackage() looks for one.
    editAccount([](Json::Value& d) {
      Json::Value& houses = d["b"]["house"];
      const std::string bid = houses["h1"]["_ab"].getMemberNames().front();
      houses["h1"]["_ab"].removeMember(bid, &houses["h9"]["_ab"][bid]);
    });
  }
  static DVBuilding* house(const char* name) {
    return currentBuildingSystem(true)->getBuildingByInfo("house", name);
  }
  // Proportions do not change with the scale, so the ground can be compared with a fresh sprite of
  // the picture.
  static float shapeOf(const Node* picture) { return picture->width() / picture->height(); }
  static float groundShape() { return shapeOf(currentBody(true)->getMapLayer()->child(kGround)); }
  // Checks one sign for each kind of file in the package. A failed ASSERT_TRUE leaves only this
  // function; the test goes on.
  void expectThePackage() {
    EXPECT_EQ(tr("house.h9"), "Tower house");
    EXPECT_TRUE(json::has(DvConfig::shared()->getBuildingConfig()["house"], "h9"));
    ASSERT_TRUE(house("h1"));
    EXPECT_EQ(house("h1")->getProgressPoint().y, 77);
    EXPECT_FLOAT_EQ(groundShape(), shapeOf(Sprite::create("logo.png")));
  }
};

TEST_F(Packages, AllOfItCountsAfterAReload) {
  logIn();
  const float before = groundShape();
  EXPECT_EQ(house("h1")->getProgressPoint().y, 56);
  publish("9");
  logIn();
  EXPECT_NE(groundShape(), before);
  expectThePackage();
}

TEST_F(Packages, ItsBuildingsStandThoughALaterCheckFails) {
  logIn();
  publish("9");
  buildIt();
  logIn();
  ASSERT_TRUE(house("h9"));
  const Point place = house("h9")->getUnitPosition();

  // The app is closed; when it is started again, nobody answers for the updates.
  Files::shared().setSearchPaths({Files::shared().packagedDirectory()});
  // With this answer the version check brings no package, so the new house can stand only by what
  // the log-in before has fetched.
  server().misbehave("/packageVersion", {.status = 500, .body = "down"});
  logIn();
  expectThePackage();
  ASSERT_TRUE(house("h9"));
  EXPECT_EQ(house("h9")->getUnitPosition(), place);
  EXPECT_GT(Pathing::getPlaceInfo(static_cast<int>(place.x), static_cast<int>(place.y), true), 0);

  // The contents are those of version 9, for publish() starts from the shipped files each time.
  publish("10");  // and the next time somebody does
  logIn();
  expectThePackage();
  EXPECT_EQ(house("h9")->getUnitPosition(), place);
  // Nothing in this test clears the requests, so this speaks for all four log-ins.
  EXPECT_TRUE(sent("fun.autoMoveBuild").empty());
}

}  // namespace
