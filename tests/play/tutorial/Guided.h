// Follows the tutorial and the equipment guide by what the screen shows, and knows none of their steps.
#pragma once

#include <optional>

#include "Classes/core/DvGM.h"
#include "engine/scene/Node.h"
#include "host/player/Screen.h"
#include "tests/play/Play.h"

class Guided : public Play {
 protected:
  static int step() { return DvGM::shared()->getCurTaskIndex(); }
  static bool guided() { return DvGM::shared()->getCurNewTask() || DvGM::shared()->getInEquipTask(); }

  // The arrow of the guide, not the one with which the HUD points at a building.
  static Node* arrow() {
    const host::Screen screen;
    for (const host::Sight* sight : screen.find("guide_arrow.png"))
      if (!sight->onMap && screen.isSeen(*sight)) return sight->node;
    return nullptr;
  }

  // The place that a bouncing arrow points at: a little beyond its tip, when that is at its lowest.
  Point pointedAt(RefPtr<Node> arrow) {
    Point tip{0, 9999};
    for (int tenth = 0; tenth < 13 && arrow->parent(); ++tenth) {
      const Point now = arrow->parent()->toWorld(arrow->position());
      tip = {now.x, std::min(tip.y, now.y)};
      wait(0.1, 0.1);
    }
    return tip + Point{0, arrow->rotation() == 0 ? -20.0f : 20.0f};
  }

  // Does the one thing that the screen asks for.
  void obey() {
    if (sees("guide_hand.png") && !dropPlace_) {
      const Node* hand = nodeOf("guide_hand.png");
      dropPlace_ = hand->parent()->toWorld(hand->position() + Point{-62, 108});  // its fingertip
    }
    if (sees("name_input_box.png")) {
      type("name_input_box.png", "Ada\n");
      press("confirm");
    } else if (sees("btn_play_speed.png") && sees("guide_dialog.png") && !arrow()) {
      press("btn_play_speed.png");
    } else if (arrow()) {
      if (sees("battle.goHome")) noteReport();
      const Point place = pointedAt(arrow());
      sees("hold") ? drag(place, place, 0.1, 4) : tap(place);
    } else if (dropPlace_) {
      drag(*dropPlace_, *dropPlace_, 0.05, 1);
      wait(3, 0.05);
    }
    wait(0.7, 0.05);
    // The clouds part, or the report's stars fall.
    if (sees("cloud.png") || sees("battle.goHome")) wait(4, 0.05);
  }

  void noteReport() {
    if (std::exchange(dropPlace_, std::nullopt)) victories += sees("100%");
  }

  // `meanwhile` runs once for each thing that the worker says.
  void followUntil(
      const std::function<bool()>& done, const std::function<void()>& meanwhile = [] {}) {
    std::string said;
    for (int patience = 0; !done(); ++patience) {
      ASSERT_LT(patience, 60) << "Stuck at step " << step() << ":\n" << seen();
      const std::string says = sees("guide_dialog.png") ? textOf("guide_dialog.png")
                               : sees("battle.goHome")  ? "report"
                                                        : "";
      if (std::exchange(said, says) != says) patience = 0, meanwhile();
      obey();
    }
  }
  void follow(const std::function<void()>& meanwhile = [] {}) {
    followUntil([] { return !guided(); }, meanwhile);
  }

  int victories = 0;

 private:
  std::optional<Point> dropPlace_;
};
