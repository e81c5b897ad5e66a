/*
 * Holds the drawing and the phase lookup that the war panels have in common. Sizes and places are
 * fixed numbers around a middle line at x 480, except for the board, which is measured from its
 * picture.
 */
#include "Classes/ui/alliance/war/WarPieces.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/ui/common/Badges.h"

namespace {

constexpr char kBoard[] = "commadkuang.png";

}  // namespace

int warPhase() { return ask(DvGM::shared()->getAllianceBattle(), &AllianceBattleBody::getStepForBattle); }

// The box hangs from y + 60 and is 120 high, so `y` is its middle. Names are anchored on their
// inner edge: the own one ends at 420 and the enemy's begins at 540, and both grow outwards.
NineSlice* addVersusHeader(Node* parent, const Json::Value& own, const Json::Value& enemy, float y) {
  NineSlice* box = addFrame(parent, Style::Field, {900, 120}, {480, y + 60}, {.anchor = {0.5f, 1}, .z = 0});
  addIcon(parent, "ribbon.png", {480, y})->setScaleX(1.5f);
  addLabel(parent, "-", {480, y}, {.size = 28, .anchor = {0.5f, 1}, .z = 2});
  for (const float side : {-1.0f, 1.0f}) {
    const Json::Value& team = side < 0 ? own : enemy;
    const Point anchor{side < 0 ? 1.0f : 0.0f, 1};
    addIcon(parent, allianceIconFrame(json::intAt(team, "pic")), {480 + 30 * side, y + 20}, {.scale = 0.6f});
    addForeignText(parent, json::textAt(team, "name"), {480 + 60 * side, y + 10},
                   {.anchor = anchor, .fit = 240, .z = 2, .outlined = true});
    addLabel(parent, json::intAt(team, "areadyStart"), {side < 0 ? 463.0f : 500.0f, y - 4},
             {.color = kGolden, .anchor = anchor, .fit = 36, .z = 2});
  }
  return box;
}

// Takes a fraction, not a percentage: 0.4567 becomes "45.7%".
std::string destructionText(const Json::Value& share) {
  return formatText("%0.1f%%", json::toDouble(share) * 100);
}

Size warBoardSize() {
  const Frame* frame = Pictures::shared().frame(kBoard);
  return frame ? frame->size : Size{};
}

// `stretch` multiplies the picture's own size, and the nine slices keep the border from being
// distorted. If the picture is not found, warBoardSize() is empty and so is the board.
NineSlice* addWarBoard(Node* parent, Point middle, Point stretch) {
  return addSlice(parent, kBoard, {30, 30, 120, 50},
                  {warBoardSize().width * stretch.x, warBoardSize().height * stretch.y}, middle, {.z = -1});
}
