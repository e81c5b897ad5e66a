// The alliances' championship, and the way into an alliance.
#include "Classes/STL/Countdown.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/AllianceSummary.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/RankingUIController.h"

namespace {

// One line of the banner for each prize, from the top down and ever smaller. A fourth prize has no
// line and is left out.
constexpr struct { float y, size; } kPrizes[] = {{70, 26}, {42, 22}, {17, 19}};

// The event lies inside the ranking. Its "et" is the end, compared with serverTime(), and its "r"
// holds the prizes.
const Json::Value& championshipIn(const Json::Value& rankings) { return json::at(rankings, "1", "active"); }

void addPrizes(Node* banner, const Json::Value& prizes) {
  const auto places = json::numbered(prizes);
  bool gold = false;
  for (size_t i = 0; i < std::min(places.size(), std::size(kPrizes)); ++i) {
    const auto [y, size] = kPrizes[i];
    const Json::Value& prize = *places[i].second;
    // The place shown is the number that json::numbered paired with the prize, not the index i,
    // which starts at 0.
    addLabel(banner, "No" + std::to_string(places[i].first), {600, y},
             {.size = size, .anchor = {0, 0.5f}, .fit = 80});
    addLabel(banner, json::intAt(prize, "num"), {800, y},
             {.size = size, .color = kPaleYellow, .anchor = {1, 0.5f}, .fit = 110});
    // One icon serves the whole banner, so a single gold prize among those shown is enough.
    gold = gold || json::textAt(prize, "name") == "user.gold";
  }
  for (const float y : {55.0f, 29.0f}) addIcon(banner, "line.png", {700, y})->setScale(0.45f, 0.6f);
  if (gold)
    addIcon(banner, "UI/items/gold.g2.png", {banner->width() - 15, 10}, {.scale = 0.4f, .anchor = {1, 0}});
}

}  // namespace

// --- The championship

void RankingUIController::askForAlliances() {
  alliances_ = Json::Value();
  NetAPI::shareInstance()->getAllianceRankingInfo();
}

void RankingUIController::reloadAllianceRanking(const Json::Value& reply) {
  // The reply may come after the player has changed tabs or opened an alliance. It is dropped
  // then, as is one without data, and the state stays as it was.
  if (!shows(kAlliances) || json::isEmpty(json::get(reply, "d"))) return;
  alliances_ = reply["d"];
  const Json::Value& event = championshipIn(alliances_);
  // It takes both prizes to list and an end still ahead: with "et" at 1000 the event is on at 999
  // and over at 1000.
  championship_ = !json::isEmpty(json::get(event, "r")) && json::intAt(event, "et") > serverTime();
  // Emptied on every accepted reply, so that a second ranking does not stack its banner on the
  // first and an event that has ended leaves none behind.
  banner_->removeAll();
  if (championship_) createAllianceActiveNode();
  refresh();
}

void RankingUIController::createAllianceActiveNode() {
  const Json::Value& event = championshipIn(alliances_);
  Sprite* banner = addIcon(banner_, "UI/league_banner.png", {480, 510}, {.anchor = {0.5f, 1}});
  const float top = banner->height();
  addFrame(banner, Style::Field, {366, top - 8}, {530, 4}, {.anchor = {0, 0}, .z = 0});
  addIcon(banner, "", {380, top - 6}, {.scale = 0.42f, .anchor = {0.5f, 1}})->setPicture("logo.png");
  addLabel(banner, tr("allianceChampionship"), {380, 52}, {.size = 22, .fit = 280});
  addLabel(banner, tr("allianceEndTime"), {376, 22},
           {.size = 20, .color = kPaleYellow, .anchor = {1, 0.5f}, .fit = 130});
  Label* left = addLabel(banner, "", {384, 22}, {.size = 20, .anchor = {0, 0.5f}, .fit = 136});
  // The tab is looked at again when the countdown calls back, since the player may be elsewhere by
  // then.
  Countdown::start(left, json::intAt(event, "et"), shortDurationText, [this] {
    if (showsChampionship()) refresh();
  });
  addText(banner, tr("allianceChampionshipDes"), {544, top - 12},
          {.size = 16, .color = kPaleBlue, .anchor = {0, 1}, .box = {340, 0}, .align = Align::Left});
  addPrizes(banner, json::get(event, "r"));
}

// When the championship is over, the list in its order is out of date.
void RankingUIController::updateActiveNodeTime() {
  // Nothing happens before the end time. Clearing the flag below makes showsChampionship() false,
  // so later calls stop here and the ranking is asked for once, not again and again while the
  // reply is under way.
  if (!showsChampionship() || json::intAt(championshipIn(alliances_), "et") > serverTime()) return;
  championship_ = false;
  askForAlliances();
}

// --- One alliance

void RankingUIController::addDetails() {
  AllianceSummary* summary = AllianceSummary::create();
  summary->setPosition(30, 420);
  add(summary, 4);
  summary_ = summary;
  Menu* menu = addMenu(summary);
  // The two buttons share place, caption and action and differ only in their look.
  // updateAllianceInfoNode shows at most one of them.
  const auto addJoin = [&](const ButtonLook& look) {
    Node* button =
        addButton(menu, look, tr("join"), {790, 50}, call(this, &RankingUIController::dojoinedAlliance));
    button->setScale(0.9f);
    return button;
  };
  joinButton_ = addJoin({"blue_button.png", "blue_button_selected.png"});
  refusedButton_ = addJoin({"button_disable.png"});  // it can be pressed, and then says why not
}

void RankingUIController::reloadAllianceInfo(const Json::Value& reply) {
  const Json::Value& alliance = json::at(reply, "d", "info");
  const int id = json::intAt(alliance, "id");
  // With alliance 7 opened, a reply with id 7 or id 0 passes and one with id 5 is dropped.
  if (lookedAt_ == 0 || !alliance.isObject() || (id != 0 && id != lookedAt_)) return;  // of an earlier tap
  details_ = alliance;
  // The checks and the request to join are given details_ alone, so the id has to be in it even if
  // the reply left it out.
  details_["id"] = lookedAt_;
  updateAllianceInfoNode();
  refresh();
}

void RankingUIController::updateAllianceInfoNode() {
  summary_->show(details_);
  const bool allied = ownAllianceId() != 0;
  const bool leads = allied && json::intAt(ownAccount()->getAllianceInfo(), "po") == kChairman;
  // Neither button is shown if the alliance takes no members, or if the player is chairman of his
  // own alliance and hasBastion() holds. Otherwise mayJoin decides which of the two appears.
  const bool offered = AllianceInfoMode::create(details_)->takesMembers() && !(leads && hasBastion());
  const bool may = mayJoin(details_);
  joinButton_->setVisible(offered && may);
  refusedButton_->setVisible(offered && !may);
}

void RankingUIController::dojoinedAlliance() {
  // Serves both buttons. A refusal ends it before anything is asked, and the panel closes only
  // when askToJoin returns true.
  if (!refusedToJoin(details_) && askToJoin(details_, this)) closeMenu(nullptr);
}
