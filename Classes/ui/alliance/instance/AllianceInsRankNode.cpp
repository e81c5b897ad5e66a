/*
 * Lists the alliances by rank, in blocks that are parted by blank rows, under a banner with the
 * remaining time and the prizes. reloadTabelView stores the alliances, renews the banner and sets
 * the number of rows; fillRow then turns a row's index back into a rank. instanceRankInRow and
 * instanceRankRows both follow kBlockEnds and have to agree on where the blank rows are.
 */
#include "Classes/ui/alliance/instance/AllianceInsRankNode.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/social/RankingCell.h"

namespace {

// The last ranks of the blocks, in ascending order, which instanceRankInRow relies on. The last of
// them is also the lowest rank shown.
constexpr int kBlockEnds[] = {10, 50, 100, 150, 200};
constexpr int kBannerTag = 1, kBlankRowTag = -100;
constexpr struct {
  float y, size;
} kPrizeLines[] = {{.y = 53, .size = 24}, {.y = 25, .size = 20}, {.y = 0, .size = 18}};

void addPrizes(Node* banner) {
  addSlice(banner, "UI/building_tips_Bg.png", {20, 15, 150, 4}, {370, banner->height()}, {530, 0},
           {.anchor = kBottomLeft, .z = 0});
  addText(banner, tr("AllianceIns_winnerDesc"), {540, banner->height() - 3},
          {.size = 20, .color = kPaleBlue, .anchor = kTopLeft, .box = {350, 0}});
  int rank = 0;
  // The lines go from the first prize down, each smaller than the one before. The icon is scaled
  // by size / 40, so 24 gives 0.6 and 18 gives 0.45.
  for (const auto& [bottom, size] : kPrizeLines) {
    const std::string number = std::to_string(++rank);
    const float y = bottom + 15;
    addIcon(banner, "UI/alliance/allianceIns_top" + number + ".png", {550, y},
            {.scale = size / 40, .anchor = kLeftMiddle});
    addLabel(banner, "No" + number, {600, y}, {.size = size, .color = kGolden, .anchor = {0.3f, 0.5f}});
    addLabel(banner, tr("AllianceIns_winner" + number), {650, y},
             {.size = size, .anchor = kLeftMiddle, .fit = 235});
  }
  for (const float y : {52.0f, 25.0f})
    addIcon(banner, "line.png", {700, y + 1}, {.z = 0})->setScale(0.6f, 0.5f);
}

void addBanner(Node* page, int end) {
  // Each reload builds a new banner, so the former one has to go first or they would pile up.
  page->remove(kBannerTag);
  Sprite* banner = addIcon(page, "UI/alliance/allianceAct_banner.png", {480, 510},
                           {.anchor = {0.5f, 1}, .tag = kBannerTag});
  if (Sprite* logo = Sprite::create("logo.png")) {
    logo->setScale(0.5f);
    logo->setPosition(360, 90);
    banner->add(logo);
  }
  addLabel(banner, tr("AllianceInstance"), {360, 25}, {.color = kGolden, .fit = 220});
  const int left = secondsUntil(end);
  // The results stand during the last day, so the countdown runs to its start: with 90000 seconds
  // left it shows 3600, and from 86400 on the text for the end.
  const std::string ending =
      left > AllianceInstanceUICtrl::kLastDay
          ? tr("allianceIns_EndTime") + shortDurationText(left - AllianceInstanceUICtrl::kLastDay)
          : tr("allianceIns_End");
  addLabel(banner, ending, {128, 25}, {.size = 20, .fit = 220});
  addPrizes(banner);
}

}  // namespace

// Takes one off the rank for each blank row passed. Row 9 is rank 10; row 10 would be 11, drops to
// 10, the end of the block, and so is blank; row 11 drops from 12 to 11 and is found in the next
// block. Rows past the last block give 0 too.
int instanceRankInRow(int row) {
  int rank = row + 1;
  for (const int end : kBlockEnds) {
    if (rank <= end) return rank;
    if (--rank == end) break;
  }
  return 0;
}

// Only a block with ranks after it gets its blank row: 10 entries take 10 rows, 11 take 12, and
// 200 or more take 204.
int instanceRankRows(int entries) {
  const int shown = std::min(entries, *std::rbegin(kBlockEnds));
  return shown + static_cast<int>(std::ranges::count_if(kBlockEnds, [=](int end) { return end < shown; }));
}

// The name, the member and the points start empty or at 0; the caller fills them afterwards
// through the getters, which is why this has to run first.
bool AllianceInsRankCell::initWithIndex(const std::string& rank, bool isOwn) {
  addRowBackground(this, isOwn);
  addRankBadge(this, rank);
  addIcon(this, kRowDivider, {125, 26});
  setNameLabel(addForeignText(this, "", {178, 28}, {.size = 18, .anchor = kLeftMiddle, .fit = 390}));
  setMemberLabel(addLabel(this, "", {600, 2}, {.size = 18, .color = kPaleBlue}));
  setAnpLabel(addPointsPlate(this, isOwn, 0));
  addIcon(this, AllianceInstanceUICtrl::kPointsIcon, {880, 28}, {.anchor = kRightMiddle});
  return true;
}

bool AllianceInsRankNode::init() {
  list_ = addList(this, {30, 30, 900, 320}, {933, 59}, 0, call(this, &AllianceInsRankNode::fillRow));
  return true;
}

void AllianceInsRankNode::reloadTabelView(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  // A reply without data leaves the former list and banner as they are.
  if (json::isEmpty(data)) return;
  alliances_ = json::get(data, "o");
  addBanner(this, json::intAt(data, "et"));
  list_->setCount(instanceRankRows(json::size(alliances_)));
}

void AllianceInsRankNode::fillRow(TableCell* row, int index) {
  const int number = instanceRankInRow(index);
  const std::string rank = std::to_string(number);
  row->setTag(number == 0 ? kBlankRowTag : -1);
  // The alliances are keyed by rank as text, "1" and up. A rank that the reply leaves out gives an
  // empty row.
  if (number == 0 || !json::has(alliances_, rank)) return;
  const Json::Value& alliance = json::get(alliances_, rank);
  AllianceInsRankCell* cell = AllianceInsRankCell::create();
  // The id has to be set before initWithIndex is called, as its second argument compares it with
  // the own alliance.
  cell->setPid(json::intAt(alliance, "id"));
  cell->initWithIndex(rank,
                      ownAccount() && cell->getPid() == json::intAt(ownAccount()->getAllianceInfo(), "id"));
  cell->setAllianceIconSprite(json::intAt(alliance, "pic"));
  cell->getNameLabel()->setText(json::textAt(alliance, "n"));
  cell->getAnpLabel()->setText(amountText(json::intAt(alliance, "v")));
  row->add(cell);
}
