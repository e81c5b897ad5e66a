// Play-throughs of the hero halls and the command centre, with a small roster whose heroes are known by id.
#pragma once

#include "Classes/STL/Widgets.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/HeroRules.h"
#include "backend/Backend.h"
#include "backend/Base.h"
#include "engine/scene/Director.h"
#include "tests/play/reports/Reports.h"

class Heroes : public Reports {
 protected:
  struct Hero {
    int id;
    const char* type;  // o1 to o12 fight near, the others from afar
    int level = 5;
  };
  // Gives the player these heroes and no others. The first one of each hall stands at it; no places are
  // bought.
  void roster(const std::vector<Hero>& heroes) {
    editAccount([&](Json::Value& d) {
      d["hero"]["window"]["jf"] = d["hero"]["window"]["yf"] = 0;
      for (const char* name : {"h1", "h2"}) d["hero"]["d"][name] = json::parse(R"({"at": {"id": 0}})");
      for (const Hero& hero : heroes) {
        const char* name = std::atoi(hero.type + 1) > 12 ? "h2" : "h1";
        Json::Value& list = d["hero"]["d"][name];
        if (!list.isMember("data")) list["at"]["id"] = hero.id, list["at"]["st"] = 1;
        list["data"][std::to_string(hero.id)] =
            backend::makeHero(support::tables(), name, hero.type, hero.level);
      }
    });
  }
  void editHero(int id, const Edit& change) {
    editAccount([&](Json::Value& d) { change(d["hero"]["d"]["h1"]["data"][std::to_string(id)]); });
  }
  void post(int position, const Json::Value& id, const char* type, const char* hall = "h1") {
    editAccount([&](Json::Value& d) {
      Json::Value& entry = d["hero"]["deploy"][std::to_string(position)];
      entry["hid"] = id, entry["type"] = hall, entry["c"] = type;
    });
  }

  static SoldierConfig& troops() { return *currentSoldierConfig(true); }
  static HeroModel* hero(int id) { return troops().getHeroModel(std::to_string(id)); }
  static int uranium() { return ownAccount()->getRc(); }

  void openHall(const std::string& name = "h1") { press("herohall." + name), press("action_commander"); }
  void openCenter() { press("commandCenter.cc"), press("action_commandercenter"); }
  void pressPosition(int position) {
    tap(designOrigin() + Point{183.0f * static_cast<float>(position) - 68, 405});
  }
  void back() { press("back_button.png"); }
  // Taps the hero's icon, which is no button, in the uppermost window.
  void pick(int id) {
    ASSERT_TRUE(iconIn(Director::shared().running(), hero(id))) << "no icon of hero " << id;
    tap(iconMiddle(id));
  }
  static Point iconMiddle(int id) {
    return iconIn(Director::shared().running(), hero(id))->toWorld(DVHeroIcon::kMiddle);
  }

 private:
  static const DVHeroIcon* iconIn(const Node* node, const HeroModel* hero) {
    const auto* found = dynamic_cast<const DVHeroIcon*>(node);
    if (found) return found->getModel() == hero ? found : nullptr;
    for (const auto& child : node->children())
      if (const DVHeroIcon* icon = child->visible() ? iconIn(child, hero) : nullptr) found = icon;
    return found;
  }
};
