// The stage of the game core's tests: tables of a test's own, the server's clock, and bases whose parts it
// puts in itself.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "engine/system/Files.h"
#include "tests/support/Phone.h"
#include "tests/support/Stage.h"

// A building whose level is simply what the test says; `level` may be changed at any time and
// counts at once.
struct Building : DVBuilding {
  explicit Building(int level) : level(level) {}
  int getLevel() const override { return level; }
  int level;
};

// Stands in for the real building system with a plain map under "category.name", such as
// "herohall.h1". A building nobody put in is answered with nullptr, and lists by category are
// always empty.
struct Buildings : DVBuildingSystem {
  DVBuilding* getBuildingByInfo(const std::string& category, const std::string& name) const override {
    const auto found = all.find(category + "." + name);
    return found == all.end() ? nullptr : found->second.get();
  }
  std::vector<DVBuilding*> getBuildArrayByCategory(const std::string&, const std::string&) const override {
    return {};
  }
  std::map<std::string, RefPtr<DVBuilding>> all;
};

// A base with a map, an account and buildings from the start.
template <class Body>
struct BaseOf : Body {
  // Puts in the parts that code under test asks a base for. The members belong to a base class
  // that depends on the template parameter, so they can only be reached through `this->`.
  explicit BaseOf(bool own) {
    this->mapLayer_ = MapLayer::create();
    this->account_ = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
    this->account_->setBelongPlayer(own);
    this->buildingSystem_ = RefPtr<DVBuildingSystem>::adopt(new Buildings);
  }
  void setItems(const Json::Value& g, const Json::Value& a) {
    this->itemConfig_ = ItemConfig::createWithData(g, a);
  }
  // The base owns the army; the pointer returned is good until the next call replaces it.
  SoldierConfig* setArmy(const Json::Value& troops) {
    this->soldierConfig_ = SoldierConfig::createWithData(troops);
    return this->soldierConfig_;
  }
  // Takes a buff's name with the second at which it ends on the server's clock, for example
  // "heroBuff" with kNow + 10.
  void setBuffs(const Json::Value& ends) { this->buffInfo_ = DVBuffInfo::create(ends); }
  // Makes a building and files it under its key, replacing one that stood there. The map keeps it
  // alive after the pool lets go. The cast holds because the constructor put in a `Buildings`, so
  // buildingSystem_ must not be exchanged for another kind.
  template <class Kind = Building, class... Args>
  Kind* build(const std::string& key, Args... args) {
    auto* made = ReleasePool::add(new Kind(args...));
    static_cast<Buildings*>(this->buildingSystem_.get())->all[key] = made;
    return made;
  }
};
using OwnBase = BaseOf<PlayerBody>;
using OtherBase = BaseOf<GhostBody>;

class CoreStage : public support::Stage {
 protected:
  static constexpr int kNow = 1'700'000'000;  // on the server's clock

  // By default the tables are an empty object, so a test that needs none still does not read the
  // game's own.
  explicit CoreStage(std::string tables = "{}") : tables_(std::move(tables)) {}

  // The order counts: the tables must lie in the folder before the stage starts, as the game may
  // read them from then on, and the clock is set last so that each test begins at kNow.
  void SetUp() override {
    ServerSettings::shared().apiHost = "127.0.0.1:1";  // nobody answers there
    if (!tables_.empty()) putTables(tables_);
    Stage::SetUp();
    NetAPI::shareInstance()->setTimeStamp(kNow);
  }

  // Takes effect only before anything has asked for a table.
  void putTables(std::string text) {
    const ServerSettings& settings = ServerSettings::shared();
    for (size_t i = 0; i < text.size(); ++i)
      text[i] = static_cast<char>(text[i] + (i % 2 ? settings.scrambleOdd : settings.scrambleEven));
    folder.put("config.dat", text);
  }

  // The base is the current one when this returns.
  static OwnBase* ownBase() {
    auto* base = ReleasePool::add(new OwnBase(true));
    DvGM::shared()->setPlayer(base);
    DvGM::shared()->setCurIsPlayer(true);
    DvGM::shared()->setCurPlace(kPlaceOwnBase);
    return base;
  }
  // Shows another base without removing the own one: the player stays set, and only the flag
  // turns.
  static OtherBase* otherBase() {
    auto* base = ReleasePool::add(new OtherBase(false));
    DvGM::shared()->setGhost(base);
    DvGM::shared()->setCurIsPlayer(false);
    return base;
  }

  // Declared before `folder`, which refers into it and could not be bound otherwise.
  support::Phone phone;
  const support::TempFolder& folder = phone.folder;  // where update packages are unpacked

 private:
  std::string tables_;
};
