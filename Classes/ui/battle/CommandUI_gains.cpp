// What a battle has brought, as its report lists it.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/battle/ReportParts.h"
#include "Classes/ui/common/RewardIcon.h"

namespace {

// Writes the gains side of the battle report onto reportNode_, which must exist by then. For the
// usual report gains() works out the amounts by mode and addGains lays them out from top to
// bottom, with a counter that gives each gain the next free line. The arena and the alliance
// instance have layouts of their own, fed from AdvanceValue_ and the battle's record. Loot goes
// through addLoot, which shows what is stored at home and hands back what is lost, so that
// tellLostLoot can name the losses in one sentence.
constexpr float kIconX = 168, kValueX = 248, kMultiplierX = 336;
// Metal and oil have the first two lines; the other gains move up into those that are free.
constexpr float kLines[] = {286, 236, 186, 136, 80};

// The heights passed in lie about midway between two of kLines: 263 parts 286 from 236, and 108
// parts 136 from 80.
void addSeparator(Node* report, float y) {
  addIcon(report, kReportLine, {138, y}, {.anchor = kLeftMiddle})->setScale(0.85f, 1);
}

// `line` indexes kLines, so it must be 0 to 4. The label is returned so that more text can be set
// to its right.
Node* addValue(Node* report, int line, int value, int tag) {
  return addLabel(report, value, {kValueX, kLines[line]}, {.size = 30, .fit = 112, .z = 3, .tag = tag});
}

Node* addGain(Node* report, int line, const std::string& icon, int value, int tag) {
  addIcon(report, icon, {kIconX, kLines[line]});
  return addValue(report, line, value, tag);
}

void addMultiplier(Node* report, int line, const std::string& text) {
  addLabel(report, text, {kMultiplierX, kLines[line]}, {.color = kMultiplierColor, .fit = 56});
}

// The line names what the player will find at home, and the event's factor beside it. Returns what is lost.
int addLoot(Node* report, int line, Resource resource, int won, float factor = 1) {
  const Stored stored = storedAtHome(resource, won, factor);
  // The tag is counted from kGainRa by the resource's number, so the gain tags must follow the
  // order of Resource.
  addGain(report, line, iconOf(resource), stored.named, CommandUI::kGainRa + static_cast<int>(resource));
  if (factor > 1) addMultiplier(report, line, multiplierText(factor));
  return stored.lost;
}

void tellLostLoot(Node* report, const Resources& lost) {
  std::string amounts;
  for (const Resource resource : kResources)
    if (lost[resource] > 0)
      amounts += amountText("%s%d %s", amounts.empty() ? "" : ", ", lost[resource],
                            tr(std::string("resource.") + keyOf(resource)).c_str());
  if (!amounts.empty())
    addText(report, tr("battle.noRoom", amounts), {756, 84},
            {.size = 20, .color = kPaleYellow, .box = {300, 0}, .tag = CommandUI::kLostLoot});
}

void addCreditBonuses(Node* value) {
  // `value` is captured by reference and becomes the label just added, so a second bonus starts to
  // the right of the first instead of on top of it. The bonuses are only written beside the
  // credit; its own figure stays as it is.
  const auto append = [&value](const std::string& text) {
    value = addLabel(value->parent(), text, {value->bounds().right() + 4, value->position().y},
                     {.size = 30, .color = kPaleYellow, .anchor = kLeftMiddle, .fit = 160, .z = 3});
  };
  if (const int vip = ownVipLevel(); vip > 0)
    append(amountText("+%d(vip%d)", VipInfo::getVipAddNumberValue("cexpirecredit"), vip));
  if (const int tech = AllianceTechInfo::shareInstance()->getAllianceBuffInt(kTechBattleCredit); tech > 0)
    append(amountText("+%d", tech));
}

void addElitePrize(Node* report, int line, const Json::Value& prize, bool won) {
  const std::string name = json::textAt(prize, "name");
  addValue(report, line, won ? json::intAt(prize, "num") : 0, CommandUI::kGainPoints);
  if (won && DvGM::shared()->getrankMultiple() > 1) addMultiplier(report, line, "x1.0");
  Sprite* icon = won ? getSpriteFromKey(name) : makePicture("icon_gold.png");
  // Without a picture the line still shows its number, which was added above.
  if (!icon) return;
  // Scales the prize to a fixed width whatever the size of its picture: at 47, one that is 94 wide
  // is halved.
  if (won) icon->setScale((hasWideIcon(name) ? 60 : 47) / icon->width());
  icon->setPosition(kIconX, kLines[line]);
  report->add(icon, 1);
}

// Asks for room, not for stock, so a player whose store is empty still gets the line.
bool holdsUranium() { return capacityOf(ownAccount(), Resource::rc) > 0; }

}  // namespace

CommandUI::Gains CommandUI::gains() const {
  const DvGM* game = DvGM::shared();
  if (mode_ == BattleMode::Advanced) {
    // Entry 1 of AdvanceValue_ holds one amount that counts for both resources; entry 0 is the
    // prize that addGains shows. A defeat brings zero.
    const int amount = isWon() ? json::intAt(AdvanceValue_, 1, "num") : 0;
    return {.loot = {amount, amount, 0}};
  }
  if (mode_ == BattleMode::Contest) {
    const Json::Value factors = game->getRankingResFix();
    // In a qualifying match the factors themselves are the amounts. Otherwise the score is held
    // between 2,000 and 15,000: a score of 1,500 with a factor of 2 brings 4,000.
    const int score = game->getQualifying() ? 1 : std::clamp(game->getRankingBattleScore(), 2000, 15000);
    const int amount = truncated(static_cast<double>(json::intAt(factors, isWon() ? "rs" : "rf")) * score);
    return {.loot = {amount, amount, 0},
            .credit = truncated(json::floatAt(factors, isWon() ? "cs" : "cf") * static_cast<float>(score)),
            .points = rankingPointGetTrue()};
  }
  // The other modes read the battle itself, so battleLogic_ must be set. The factors are passed on
  // beside the boosted amounts, because addGains has to show them as multipliers.
  const BattlePay& pay = battleLogic_->getPay();
  return {.loot = pay.boosted(battleLogic_->getRecord()->loot()),
          .credit = battleLogic_->getCredit(),
          .points = pay.boosted(warpointget()),
          .lootFactor = pay.lootFactor(),
          .pointFactor = pay.pointFactor()};
}

void CommandUI::addGains() {
  const DvGM* game = DvGM::shared();
  const Gains won = gains();
  const bool againstPlayer = attackLevel_ == 0, contest = mode_ == BattleMode::Contest;
  const bool plunder = againstPlayer && !contest;
  Node* report = reportNode_;
  addLabel(report, tr("battle.youGet"), {kValueX, 336}, {.fit = 260});
  for (const float y : {263.0f, 213.0f, 163.0f}) addSeparator(report, y);

  int line = 0;
  Resources lost;
  for (const Resource resource : {Resource::ra, Resource::rb})
    lost[resource] = addLoot(report, line++, resource, won.loot[resource], won.lootFactor);
  if (mode_ == BattleMode::Player && game->getIsRevenge() == 0 && game->getIsboxActivities()) {
    addIcon(report, kChestIcon, {398, 280});
    addLabel(report, battleLogic_->getRecord()->boxnum, {478, 286}, {.size = 30, .z = 3});
  }
  if (plunder && holdsUranium()) lost.rc = addLoot(report, line++, Resource::rc, won.loot.rc);
  tellLostLoot(report, lost);
  // The elite prize takes the line after the two resources, and neither credit nor points follow.
  if (mode_ == BattleMode::Advanced) return addElitePrize(report, line, json::get(AdvanceValue_, 0), isWon());
  if (mode_ == BattleMode::AllianceWar) return;

  Node* credit = addGain(report, line++, "icon_credit.png", won.credit, kGainCredit);
  if (plunder && won.credit > 0) addCreditBonuses(credit);
  // A stage and a qualifying match end with the credit, as no points are at stake in them.
  if (!againstPlayer || (contest && game->getQualifying())) return;
  addSeparator(report, 108);
  addGain(report, line, contest ? "icon_rankingpoint.png" : "icon_score.png", won.points, kGainPoints);
  // Lost points carry no multiplier, even while an event raises the factor.
  if (won.points >= 0 && won.pointFactor > 1) addMultiplier(report, line, multiplierText(won.pointFactor));
}

void CommandUI::addCommanderXp() {
  constexpr int kZ = 50026;
  DvGM* game = DvGM::shared();
  if (mode_ != BattleMode::Player || game->getBattledTimes() >= game->getMaxBattleGetXp() ||
      !ask(currentSoldierConfig(true), &SoldierConfig::isHasCommander))
    return;
  const int lifePerPoint = game->getBattleXpVar();
  // Whole points only: 4,500 life at 1,000 a point gives 4. The test for a positive divisor keeps
  // an unset value from dividing by zero.
  game->setCommanderBattleXp(lifePerPoint > 0 ? battleLogic_->getRecord()->destroyedLife / lifePerPoint : 0);
  Node* button = addButton(addMenu(reportNode_, priority::kPanelMenu, kZ), {"UI/integralIcon.png"}, "",
                           {130, 500}, call(this, &CommandUI::lookoverCommanderXp));
  addLabel(button, tr("commanderGetXp"), {button->width() / 2, -20}, {.fit = 190});
}

void CommandUI::addArenaGains() {
  constexpr struct {
    const char *caption, *member;
    float y;
  } kRanks[] = {{"maxRankstr", "hrank", 355}, {"nowRankstr", "rank", 325}};
  Node* report = reportNode_;
  for (const auto& [caption, member, y] : kRanks) {
    const Node* label = addLabel(report, tr(caption), {200, y}, {.fit = 240, .z = 3});
    // The number starts 8 past the caption's right edge, so a longer translation pushes it along
    // instead of running into it.
    addLabel(report, json::intAt(AdvanceValue_, member), {label->bounds().right() + 8, y},
             {.color = kPaleYellow, .anchor = kLeftMiddle, .fit = 150, .z = 3});
  }
  addLabel(report, tr("battle.youGet"), {208, 286}, {.fit = 260});
  for (const float y : {213.0f, 163.0f}) addSeparator(report, y);
  int line = 1;
  const Resources won = Resources::from(json::get(AdvanceValue_, "res"));
  Resources lost;
  lost.rb = addLoot(report, line++, Resource::rb, won.rb);
  if (holdsUranium()) lost.rc = addLoot(report, line++, Resource::rc, won.rc);
  tellLostLoot(report, lost);
  addGain(report, line, "icon_credit.png", json::intAt(AdvanceValue_, "credit"), kGainCredit);
}

void CommandUI::addInstanceGains() {
  constexpr int kDamagePerPoint = 4000, kPointsForTakingPart = 10;
  const BattleRecordMgr* record = battleLogic_->getRecord();
  // The member is tested for, not its value, so a given 0 is kept. Without it the points come from
  // the damage: 10,000 makes 2 + 10 = 12.
  const int points = json::has(AdvanceValue_, "jf")
                         ? json::intAt(AdvanceValue_, "jf")
                         : record->damageDealt / kDamagePerPoint + kPointsForTakingPart;
  // The first row is the destruction of the whole target, the second the share of its life that
  // this battle took.
  const std::pair<const char*, std::string> rows[] = {
      {"allianceDamageAll", formatText("%0.2f%%", record->dPert() * 100)},
      {"allianceDamage", formatText("%0.2f%%", percent(record->damageDealt, record->totalLife))},
      {"allianceGetRank", amountText(points)}};
  float y = 355;
  for (const auto& [caption, value] : rows) {
    addLabel(reportNode_, tr(caption), {200, y}, {.fit = 210, .z = 3});
    addLabel(reportNode_, value, {360, y}, {.color = kPaleYellow, .fit = 100, .z = 3});
    y -= 30;
  }
  // This report has no stars and no result, so these words stand on its ribbon.
  addLabel(reportNode_, tr("battle.over"), {480, 410}, {.size = 35, .fit = 360, .z = 3});
}
