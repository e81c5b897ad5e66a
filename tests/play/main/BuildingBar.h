// Play-throughs of the action bar of a selected building.
#pragma once

#include "Classes/STL/DVLabel.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "engine/nodes/Menu.h"
#include "tests/play/map/MapPlay.h"

// Drives the bar that appears when a building is selected. A test first changes the server's
// account with set(), editEach() or giveJob(), then logs in, since a change reaches the game only
// with a login. After that it goes on with select(), act() and confirm(), and compares the bar's
// captions or the requests sent.
class BuildingBar : public MapPlay {
 protected:
  using Bar = BuildingOpUICtrl;

  // Splits the kind at its dot: "defense.d1" leads to d["b"]["defense"]["d1"]["_ab"]. The result
  // is a reference into d, so changes made through it stay in the account.
  static Json::Value& recordsOf(Json::Value& d, const std::string& kind) {
    const size_t point = kind.find('.');
    return d["b"][kind.substr(0, point)][kind.substr(point + 1)]["_ab"];
  }
  void editEach(const std::string& kind, const Edit& change) {
    editAccount([&](Json::Value& d) {
      // Without this a misspelt kind would change nothing and the test would go on. It ends only
      // the edit, not the test.
      ASSERT_FALSE(recordsOf(d, kind).empty()) << kind;
      for (Json::Value& record : recordsOf(d, kind)) change(record);
    });
  }
  void set(const std::string& kind, const char* member, const Json::Value& value) {
    editEach(kind, [&](Json::Value& record) { record[member] = value; });
  }
  void setUser(const char* member, int value) {
    editAccount([&](Json::Value& d) { d["u"][member] = value; });
  }
  void setVip(int level) {
    editAccount([&](Json::Value& d) { d["u"]["vip"]["level"] = level; });
  }
  // Small things stand behind large ones in the rich base.
  void moveIntoTheOpen(const std::string& kind, Point cell) {
    // Moves only the first building of the kind, and there has to be one. The record holds map
    // coordinates in whole numbers, hence toISO() and the casts.
    editAccount([&](Json::Value& d) {
      Json::Value& record = *recordsOf(d, kind).begin();
      record["x"] = static_cast<int>(Pathing::toISO(cell).x),
      record["y"] = static_cast<int>(Pathing::toISO(cell).y);
    });
  }
  void giveJob(const std::string& kind, tBuildingState state, int seconds) {
    editEach(kind, [&](Json::Value& record) {
      // An upgrade starts from level 1 whatever the rich base has, so there is a higher level to
      // reach.
      if (state == kStateUpgrade) record["level"] = 1;
      record["status"] = state, record["start"] = now(), record["st"] = now() + seconds;
    });
  }
  void editHero(const Edit& change) {
    editAccount([&](Json::Value& d) {
      // Changes only the hero who is in hall h1: the roster's "at" entry gives the id under which
      // the data is kept.
      Json::Value& roster = d["hero"]["d"]["h1"];
      change(roster["data"][json::toText(roster["at"]["id"])]);
    });
  }

  // Selects a building. The first tap on a producer may only collect what it holds.
  void select(const Target& building) {
    press(building);
    // Presses again only if the bar does not yet belong to this building, because a second press
    // on a selected one can undo the selection.
    if (building.name.starts_with("producer") && (!lit() || lit()->kindKey() != building.name))
      press(building);
    wait(0.3);
  }
  void act(const std::string& name) {
    press(key(name));
    wait(0.3);
  }
  // Captions that begin with "rebuild" are used as they are, others get a prefix: "flip" becomes
  // "action_flip".
  static std::string key(const std::string& name) {
    return name.starts_with("rebuild") ? name : "action_" + name;
  }
  // Presses the dialog's yellow button, which may show a price.
  void confirm() { press("button_yellow.png"); }

  void expectButtons(const Texts& names, const std::string& of) {
    Texts wanted, captions;
    for (const std::string& name : names) wanted.push_back(tr(key(name)));
    // Sorted by x, so captions are compared from left to right whatever the order of the menu's
    // children.
    std::map<float, std::string> row;
    if (const Node* menu = Bar::shared()->child(Bar::kRow))
      for (const Node* button : menu->children())
        row[button->position().x] = button->child<DVLabel>(100)->text();
    for (const auto& [x, caption] : row) captions.push_back(caption);
    EXPECT_TRUE(Bar::isVisable()) << of;
    EXPECT_EQ(captions, wanted) << of;
  }
  void expectRows(const std::vector<std::pair<std::string, Texts>>& rows) {
    for (const auto& [kind, names] : rows) {
      select(kind);
      expectButtons(names, kind);
    }
  }
  // The cast is unchecked, so call it only while a tower is selected.
  static DVTower* tower() { return static_cast<DVTower*>(lit()); }

  void logInWithWalls(const std::vector<Site>& others = {}) {
    // Bids follow this order: 1 and 2 for these two, 3 to 6 for the walls, 7 onwards for the
    // others. wallCells() depends on it.
    std::vector<Site> sites{{"basement", "basement", {30, 30}}, {"storage", "s1", {30, 23}}};
    for (float x : {20, 21, 22, 23}) sites.push_back({"defense", "d1", {x, 22}});
    sites.insert(sites.end(), others.begin(), others.end());
    set("defense.d1", "level", 2);
    setUser("ra", 1000), setUser("rb", 1000), setUser("rc", 0);
    logInWith(sites);
    select(Target("defense.d1").nth(1));
  }
  static std::vector<Point> wallCells() {
    std::vector<Point> cells;
    // Measured from bid 4, the wall that logInWithWalls() selects and about which the row turns.
    // Its own entry is always {0, 0}.
    for (int bid = 3; bid <= 6; ++bid)
      cells.push_back(building(bid)->getUnitPosition() - building(4)->getUnitPosition());
    return cells;
  }
};
