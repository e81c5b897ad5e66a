// One card of the battle log.
#include "Classes/STL/Widgets.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/ui/battle/BattleReportListUICtrl.h"
#include "Classes/ui/battle/ReportParts.h"
#include "Classes/ui/common/Badges.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"

namespace {

// Two rows of five fill the space for units.
constexpr int kUnitsInRow = 5, kMostUnits = 10;
constexpr LabelLook kInPlaceOfButton{.size = 20, .color = kPaleBlue, .fit = 130};

void addOpponent(Node* card, const LoggedBattle::Opponent& opponent) {
  Node* level = addPlayerLevel(card, opponent.levelStyle, opponent.level, {70, 500});
  // Held at its right edge, so a longer level grows to the left and not into the name at 80.
  level->setAnchor(kRightMiddle);
  level->setScale(0.8f);
  // The name gives up 48 of its width when a VIP badge follows it.
  const float room = opponent.vipLevel > 0 ? 110 : 158;
  addVipBadge(addText(card, opponent.name, {80, 516}, {.size = 20, .anchor = kLeftMiddle, .fit = room}),
              opponent.vipLevel);
  if (opponent.allianceId == 0 || opponent.alliancePicture == 0) return;
  const Node* emblem = addIcon(card, allianceIconFrame(opponent.alliancePicture), {80, 487},
                               {.scale = 0.4f, .anchor = kLeftMiddle});
  // The name starts where the scaled emblem ends and may reach to 240, short of the button at 270:
  // an emblem ending at 110 leaves it 130.
  const float x = emblem->bounds().right();
  addText(card, opponent.allianceName, {x, 487},
          {.size = 18, .color = kPaleBlue, .anchor = kLeftMiddle, .fit = 240 - x});
}

void addUnits(Node* card, const std::vector<LoggedBattle::Unit>& units) {
  int shown = 0;
  for (const auto& [picture, count] : units) {
    if (shown == kMostUnits) return;
    // Skipped before shown is counted, so a missing picture neither leaves a gap nor uses up one
    // of the ten places.
    if (picture.empty() || !Files::shared().exists(picture)) continue;
    // The remainder gives the column and the whole quotient the row: the seventh unit, with shown
    // at 6, goes to 96, 368.
    const Point place{42.0f + 54 * (shown % kUnitsInRow), 435.0f - 67 * (shown / kUnitsInRow)};
    addIcon(card, "soldierkuang.png", place);
    addIcon(card, picture, place, {.scale = 0.5f});
    addLabel(card, amountText("x%d", count), place + Point{0, 30},
             {.size = 17, .anchor = {0.5f, 1}, .fit = 50, .z = 2});
    ++shown;
  }
}

void addLoot(Node* card, const LoggedBattle& battle) {
  // Chests are shown from 0 up, since only -1 means that the battle lay outside the event.
  const bool multiplied = battle.lootFactor > 1, chests = battle.chests >= 0;
  float y = 284;
  for (const Resource resource : kResources) {
    // Ends the loop instead of skipping one row, so anything placed after rc in kResources would
    // be left out as well.
    if (resource == Resource::rc && !battle.showsUranium) break;
    addIcon(card, iconOf(resource), {100, y}, {.scale = 0.9f});
    // The amount may reach 236, just short of the multiplier at 240. With chests it has to stop at
    // 212, as their icon is centred at 242.
    addLabel(card, battle.loot[resource], {140, y},
             {.size = 20, .anchor = kLeftMiddle, .fit = chests ? 72.0f : 96});
    // The event's factor is not shown for rc.
    if (multiplied && resource != Resource::rc)
      addLabel(card, multiplierText(battle.lootFactor), {240, y},
               {.size = 28, .color = kMultiplierColor, .anchor = kLeftMiddle, .fit = 52});
    y -= 40;
  }
  if (!chests) return;
  // Rows lie at 284, 244 and 204. Multipliers take the right side of the first two, so the chests
  // move down to the third; without multipliers they stand beside the first.
  y = multiplied ? 204 : 282;
  addIcon(card, kChestIcon, {242, y}, {.scale = 0.8f});
  addLabel(card, battle.chests, {270, y}, {.size = 20, .anchor = kLeftMiddle, .fit = 24});
}

void addResult(Node* card, const LoggedBattle& battle) {
  addIcon(card, battle.won ? "UI/battlereportlist/success_bg.png" : "UI/battlereportlist/lose_bg.png",
          {150, 158});
  addLabel(card, tr(battle.won ? "battle.youGet" : "battle.youLost"), {150, 158},
           {.size = 18, .color = battle.won ? kPaleBlue : kSoftRed, .fit = 180, .z = 2});
  // With 2 stars, two light ones and a black one are drawn at 60, 92 and 124. With none the row
  // stays empty instead of showing three black ones.
  for (int star = 0; star < 3 && battle.stars > 0; ++star)
    addIcon(card, star < battle.stars ? "icon_star_light.png" : "icon_star_black.png",
            {60 + 32.0f * star, 100});
  addLabel(card, battle.points, {190, 97}, {.size = 26, .anchor = kRightMiddle, .fit = 46});
  // Factors of 0 and 1 both mean that there is nothing to show.
  if (battle.pointFactor > 1)
    addLabel(card, multiplierText(battle.pointFactor), {232, 97},
             {.size = 26, .color = kMultiplierColor, .anchor = kRightMiddle, .fit = 40});
  addIcon(card, "fighticon.png", {260, 100}, {.scale = 0.8f});
}

}  // namespace

// The parts share the card by fixed heights, measured from its lower edge: opponent near 500,
// units at 435 and 368, time at 317, loot from 284 down to 204, result from 158 to 97, buttons at
// 30. Moving one part means checking its neighbours.
void BattleReportListUICtrl::fillCard(TableCell* card, int index) {
  const LoggedBattle& battle = battles_.at(index);
  addFrame(card, Style::Field, kCard, {}, {.anchor = {0, 0}, .z = 0});
  for (const float y : {172.0f, 336.0f}) addIcon(card, kReportLine, {150, y})->setScale(0.85f, 1);
  addIcon(card, "UI/alliance/line_vertical.png", {150, 32}, {.anchor = kLeftMiddle});
  addOpponent(card, battle.opponent);
  addUnits(card, battle.units);
  addLabel(card, pastTimeText(battle.time), {150, 317}, {.size = 14, .color = kPaleBlue, .fit = 270});
  addLoot(card, battle);
  addResult(card, battle);
  addCardButtons(card, index);
}

void BattleReportListUICtrl::addCardButtons(TableCell* card, int index) {
  using Panel = BattleReportListUICtrl;
  const LoggedBattle& battle = battles_.at(index);
  Menu* menu = addMenu(card);
  // The tag is what battleOf reads, so each button that acts on a battle has to carry the index.
  addButton(menu, {"icon_list.png"}, "", {270, 500}, call(this, &Panel::visitMenu), {.tag = index});

  // In the log of defences a tip fills the place of a missing revenge button; in that of attacks
  // the place stays empty.
  if (battle.offersRevenge)
    addButton(menu, {"UI/battlereportlist/smallBtn_red.png"}, tr("battle.revenge"), {230, 30},
              call(this, &Panel::Revenge), {.tag = index, .costs = true});
  else if (kind_ == LogKind::Defences)
    addLabel(card, tr("battle.revengeTip"), {225, 30}, kInPlaceOfButton);

  if (!battle.offersReplay) {
    addLabel(card, tr("battle.playTip"), {75, 30}, kInPlaceOfButton);
    return;
  }
  Node* replay = addButton(menu, {"UI/battlereportlist/smallBtn_green.png"}, tr("battle.play"), {75, 30},
                           call(this, &Panel::doReplay), {.tag = index});
  // Only the newest battle carries the hint, until doReplay turns the setting off. The icon is a
  // child of the button, at its upper right corner, so it moves along with it.
  if (index == 0 && Settings::shared().getBool(setting::kReplayHint))
    addIcon(replay, "attention_icon.png", {replay->width() - 6, replay->height()});
}
