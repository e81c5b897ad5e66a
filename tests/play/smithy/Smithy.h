// The fixture of the smithy's tests: a rich player with just the equipment and gems that a test names.
#pragma once

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/army/smithy/StrengthenView.h"
#include "backend/Backend.h"
#include "tests/play/Play.h"

class Smithy : public Play {
 protected:
  struct Piece {
    std::string name;
    int level = 1;
    bool worn = false;  // by "c1"
  };

  // Gives the player just these pieces, with the ids 1, 2, …
  void own(const std::vector<Piece>& pieces, int troopLevel = 3) {
    editAccount([&](Json::Value& d) {
      Json::Value& all = d["a"]["equipment"] = Json::objectValue;
      d["s"]["soilders.c1"]["level"] = troopLevel;
      for (const Piece& piece : pieces) {
        // Counted before the record is added, so the first piece gets 1; the assignment above has
        // emptied the list.
        const int id = static_cast<int>(all.size()) + 1;
        Json::Value& record = all[std::to_string(id)];
        record["name"] = piece.name;
        record["level"] = piece.level;
        record["type"] = piece.name.substr(0, 1);
        // The slot's letters stand after the first letter, or after an r that follows it, and end
        // before the first 1 or 2: "sdf14" gives "df" and "srl" gives "l". Without a digit the
        // length becomes huge, and substr stops at the end of the name.
        const size_t from = piece.name[1] == 'r' ? 2 : 1;
        const std::string slot = piece.name.substr(from, piece.name.find_first_of("12") - from);
        if (piece.worn) d["s"]["soilders.c1"]["attr"][slot]["equipment"] = id;
      }
    });
  }
  void ownGems(const std::string& stock) {
    editAccount([&](Json::Value& d) { d["a"]["dia"] = json::parse(stock); });
  }

  void open() { press("mainui_btn_smith.png"); }
  void openBag() { open(), press("bag"); }
  void openGems() { open(), press("upgradeDiamond"); }
  void strengthen() { press(tag(StrengthenView::kSmithButton)); }
  // Cells are counted from 0, as one reads.
  void tapCell(int index) { tapGrid({534, 448}, 112, index); }
  void tapGem(int index) { tapGrid({545, 468}, 108, index); }

  static Target slot(int number) { return tag(3000 + number); }
  static void setHeadquarters(int level) { currentBuildingSystem(true)->setBasementLevel(level); }
  static int credit() { return ownAccount()->getCredit(); }
  static std::string piece(int id) {
    const EquipmentModel* found = outfit::piece(std::to_string(id));
    return found ? found->getName() + "/" + std::to_string(found->getLevel()) : "gone";
  }
  // Writes an id or a dash for each slot in the order of kSlots: "2-46" means that the second slot
  // is empty. Longer ids are written in full, as in "---500".
  static std::string wornBy(int troop) {  // ids by slot
    std::string ids;
    for (size_t i = 0; i < outfit::kSlots.size(); ++i) {
      const EquipmentModel* worn = outfit::worn(*outfit::troop(troop), i);
      ids += worn ? worn->getKey() : "-";
    }
    return ids;
  }
  // The key joins kind and level, as in "d1-2"; a gem that is not in the stock counts as 0.
  static int gems(const std::string& key) {
    const auto* found = DiamondManager::orEmpty()->getDiamondDic().find(key);
    return found ? found->num : 0;
  }

 private:
  // Four cells make a row, and y falls from row to row. Index 5 is one step right and one down, so
  // with a pitch of 112 from 534, 448 it is tapped at 646, 336. The first cell is given for a
  // width of 960; half of what the screen has beyond that is added, which is 231 at 1422.
  void tapGrid(Point first, float pitch, int index) {
    const Point step{static_cast<float>(index % 4), -static_cast<float>(index / 4)};
    tap(first + step * pitch + Point{static_cast<float>(given.width - 960) / 2, 0});
    wait(0.3);
  }
};
