/*
 * Builds the war report window with four tabs and a page for each, then asks the server for the
 * report once the pages are in place. A page is found again by its tab's tag plus kPageTag, which
 * is how reloadData hands one reply to all four. Until the fighting starts, the first two tabs
 * answer with a toast and the window turns to the own members. The statistics page lays a fixed
 * table of sections out in a scroll view, and each section brings the function that turns a row
 * number into text.
 */
#include "Classes/ui/alliance/war/AllianceBattleReportUICtrl.h"

#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/war/AllianceBattleEventsNode.h"
#include "Classes/ui/alliance/war/AllianceBattleMembersNode.h"
#include "Classes/ui/alliance/war/WarPieces.h"

namespace {

// The order is that of the pages in init, which counts the tags up from kStatistics, and
// doButtonAction needs the two member tabs to come last.
enum Tab { kStatistics = 101, kEvents, kOwnMembers, kEnemyMembers };

constexpr Size kView{900, 360}, kContent{900, 720};
constexpr int kScrollTag = 1111;

// The key is a template argument, so that each instance is a plain function that fits
// Section::value. Row 2 of kAttacks reads the entry "2" under "tjjg".
template <const char* member>
std::string countText(const Json::Value& team, int row) {
  return std::to_string(json::intAt(team, member, std::to_string(row)));
}

std::string averageText(const Json::Value& team, int row) {
  return row == 1   ? formatText("%0.1f", json::toDouble(json::get(team, "avgAddStar")))
         : row == 2 ? destructionText(json::get(team, "pt"))
                    : shortDurationText(json::intAt(team, "t"));
}

constexpr char kAttacks[] = "tjjg", kStars[] = "tjStart";
constexpr struct Section {
  const char* title;
  float fromTop;
  int rows;
  std::string (*value)(const Json::Value& team, int row);
} kSections[] = {
    {.title = "allianceBattleReportTitle1", .fromTop = 30, .rows = 4, .value = countText<kAttacks>},
    {.title = "allianceBattleReportTitle2", .fromTop = 300, .rows = 3, .value = countText<kStars>},
    {.title = "allianceBattleReportTitle3", .fromTop = 520, .rows = 3, .value = averageText}};

void addSection(Node* content, const Section& section, const Json::Value& own, const Json::Value& enemy) {
  const float y = kContent.height - section.fromTop;
  addIcon(content, "tip_line.png", {460, y})->setScaleX(2.5f);
  addIcon(content, "UI/battlereportlist/lose_bg.png", {450, y}, {.scale = 1.3f});
  addLabel(content, tr(section.title), {450, y}, {.color = kPaleBlue, .fit = 230});
  // Rows count from 1, as the keys in the reply do. The last section has y = 720 - 520 = 200, so
  // its third row starts at 200 - 28 - 156 = 16; a fourth would start at -36, below the content.
  for (int number = 1; number <= section.rows; ++number) {
    constexpr Point kAnchor{0.5f, 0.65f};
    NineSlice* row = addFrame(content, Style::Notice, {900, 50},
                              {0, y - 28 - 52 * static_cast<float>(number)}, {.anchor = kBottomLeft});
    const std::string caption = section.title + ("Content" + std::to_string(number));
    addLabel(row, tr(caption), {450, 30}, {.color = kPaleBlue, .anchor = kAnchor, .fit = 360});
    addLabel(row, section.value(own, number), {180, 30}, {.anchor = kAnchor, .fit = 160});
    addLabel(row, section.value(enemy, number), {720, 30}, {.anchor = kAnchor, .fit = 160});
  }
}

}  // namespace

bool AllianceBattleReportUICtrl::init() {
  if (!initUI()) return false;
  setTitle("AllianceBattle");
  const std::pair<const char*, Node*> pages[] = {
      {"allianceBattleStatistics", AllianceBattleStatisticsNode::create()},
      {"allianceBattleEvents", AllianceBattleEventsNode::create()},
      {"myAlliance", AllianceBattleMembersNode::create()},
      {"allianceBattleEnemyAlliance", AllianceBattleMembersNode::create()}};
  int tag = kStatistics;
  for (const auto& [title, page] : pages) {
    add(page, 1, tag + kPageTag);
    addTab(tr(title), tag++);
  }
  setSelectedTab(kStatistics);
  NetAPI::shareInstance()->getAllianceBattleReport();
  return true;
}

void AllianceBattleReportUICtrl::doButtonAction(Node* tab) {
  if (warPhase() < kWarFighting && tab->tag() < kOwnMembers) return toast("AllianceBattleNotOpen");
  TabUIController::doButtonAction(tab);
}

bool AllianceBattleReportUICtrl::reloadData(const Json::Value& reply) {
  if (json::isEmpty(reply)) return false;
  // Leaves the statistics tab that init selected, since doButtonAction refuses it in this phase.
  if (warPhase() < kWarFighting) setSelectedTab(kOwnMembers);
  child<AllianceBattleStatisticsNode>(kStatistics + kPageTag)->reloadData(reply);
  child<AllianceBattleEventsNode>(kEvents + kPageTag)->reloadData(reply);
  child<AllianceBattleMembersNode>(kOwnMembers + kPageTag)->reloadData(reply, true);
  child<AllianceBattleMembersNode>(kEnemyMembers + kPageTag)->reloadData(reply, false);
  return true;
}

void AllianceBattleStatisticsNode::reloadData(const Json::Value& reply) {
  // A second reply would otherwise pile its nodes on those of the first.
  removeAll();
  const Json::Value& teams = json::at(reply, "d", "teamInfo");
  const Json::Value &own = json::get(teams, "myTeam"), &enemy = json::get(teams, "enemy");
  addVersusHeader(this, own, enemy, 450);
  ScrollView* view = ScrollView::create(kView);
  view->setDirection(ScrollView::Direction::Vertical);
  view->setContentExtent(kContent);
  view->setPosition(30, 25);
  add(view, 1, kScrollTag);
  for (const Section& section : kSections) addSection(view->container(), section, own, enemy);
  // Shows the top of the content first: 360 - 720 = -360 pushes its lower half below the view.
  view->setOffset({0, kView.height - kContent.height});
}
