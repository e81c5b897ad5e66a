/*
 * Makes the 900 by 80 rows for the war report's lists and the pieces placed on them. A row comes
 * back without a parent, so the caller has to add it.
 */
#include "Classes/ui/alliance/war/WarRows.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Json.h"
#include "Classes/ui/social/RankingCell.h"

Node* makeWarRow(Style style) {
  constexpr Size kRow{900, 80};
  Node* row = Node::create();
  row->setContentSize(kRow);
  row->setPosition(10, 0);
  addFrame(row, style, kRow, {}, {.anchor = kBottomLeft, .z = 0});
  return row;
}

Node* makeSignUpRow(const Json::Value& entry) {
  Node* row = makeWarRow(Style::Field);
  addForeignText(row, signerText("allianceBattleEvents_log_open", entry), {30, 30},
                 {.size = 20, .anchor = {0, 0.1f}, .fit = 660});
  return row;
}

// Keys count from 1 while places count from 0. With x 100 and step 30, the stars "1" to "3" stand
// at 100, 130 and 160.
void addStarResults(Node* row, const Json::Value& stars, Point topLeft, float step, float scale) {
  for (int i = 0; i < kStarsOfABase; ++i) {
    const int result = json::intAt(stars, std::to_string(i + 1));
    const char* picture = result == 0   ? "icon_star_black.png"
                          : result == 1 ? "icon_star_light.png"
                                        : "commadstar_black.png";
    addIcon(row, picture, topLeft + Point{step * static_cast<float>(i), 0},
            {.scale = scale, .anchor = kTopLeft, .z = 2});
  }
}

// 38 is just below the middle of a row that is 80 high.
void addRowDivider(Node* row, float x) { addIcon(row, kRowDivider, {x, 38}); }
