/*
 * Shows the alliance's technologies as a list and runs the one research that can be under way. The
 * page reads the alliance's data into the shared technology models, keeps the target and end time
 * of the research, and checks the clock every second. A tap on a row either starts a research,
 * paid with contribution, or leads to the question whether to finish the running one for gold.
 * Both the clock and the gold end in finishResearch, which books the experience on the model and
 * redraws that row.
 */
#include "Classes/ui/alliance/AllianceTechListNode.h"

#include <cmath>

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceTechNode.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/base/Log.h"
#include "engine/nodes/ProgressBar.h"

namespace {

constexpr int kClosed = -1;  // the "ablevel" of a technology that the alliance cannot use yet
constexpr float kFactsX = 134, kBarX = 570, kBarWidth = 280, kButtonX = 812;
constexpr ButtonLook kResearchButton = kLitButton.withTextSize(20);

const Json::Value& config() { return DvConfig::shared()->getAllianceTechConfig(); }
std::string techKey(int id) { return "s" + std::to_string(id); }
// The number of level entries in the configuration serves as the highest level.
int topLevel(int id) { return json::size(json::at(config(), "skill", techKey(id))); }
// Takes 64 bits so that callers can ask for the level after the largest int.
const Json::Value& levelOf(int id, int64_t level) {
  return json::at(config(), "skill", techKey(id), std::to_string(level));
}
AllianceTechModel* modelOf(int id) { return AllianceTechInfo::shareInstance()->getAllianceTechInfo(id); }

}  // namespace

// The experience at which the present stage is full. At level 3 with an ablevel of 5 it is the
// "xp" of level 4; with an ablevel of 3 it stays at that of level 3. At the top, where no further
// entry exists, it is that of the level itself.
int nextTechXp(int id, const AllianceTechModel& tech) {
  const int64_t level = tech.getLevel();
  const bool isTop = levelOf(id, level + 1).isNull();
  return json::intAt(levelOf(id, isTop ? level : std::min<int64_t>(level + 1, tech.getBlevel())), "xp");
}

void addResearch(int id, AllianceTechModel& tech) {
  // Both are worked out before the level changes, since they depend on it.
  const int next = nextTechXp(id, tech), levelsLeft = addClamped(topLevel(id), -int64_t{tech.getLevel()});
  int xp = addClamped(tech.getSkillXp(), json::intAt(config(), "train", "addxp"));
  // Experience is a running total that is not set back at a new level: with 90 points, 20 added
  // and 100 needed, the level rises by one and 110 remain. One research brings at most one level.
  // On reaching the last level, or when already there, the total is cut to what is needed, so the
  // bar ends up exactly full.
  if (xp >= next) {
    if (levelsLeft <= 1) xp = next;
    if (levelsLeft > 0) tech.setLevel(tech.getLevel() + 1);
  }
  tech.setSkillXp(xp);
  tech.setIsTrain(false);
}

// --- The page

AllianceTechListNode* AllianceTechListNode::createWithData(const Json::Value& alliance) {
  auto* page = ReleasePool::add(new AllianceTechListNode);
  return page->initWithData(alliance) ? page : nullptr;
}

bool AllianceTechListNode::initWithData(const Json::Value& alliance) {
  // Target and end time must be known before the technologies are read, because these decide which
  // of them is marked as running.
  TargetSkill_ = json::textAt(alliance, "train", "target");
  TrainEndTime_ = json::intAt(alliance, "train", "time");
  readTechnologies(json::get(alliance, "skill"));
  if (NetAccount* account = ownAccount()) account->setAllianceCtv(json::intAt(alliance, "ctv"));

  contribution_ = addContributionStrip(this);
  // The text and its button share a group, so that showTimeLeft can hide both at once.
  clock_ = addGroup(this, 2);
  timeLeft_ =
      addLabel(clock_, "", {790, 498}, {.size = 20, .color = kPaleYellow, .anchor = {1, 0.5f}, .fit = 210});
  addButton(clock_, {"ArenaRanking_Jump.png"}, "", {828, 502},
            call(this, &AllianceTechListNode::onTouchMenuCoolDown));
  showTimeLeft();
  schedule(call(this, &AllianceTechListNode::tick), 1);
  // The number of rows comes from ids_, which readTechnologies has filled by now.
  list_ = addList(this, {30, 30, 900, 440}, {900, 140}, static_cast<int>(ids_.size()),
                  call(this, &AllianceTechListNode::fillRow));
  return true;
}

void AllianceTechListNode::readTechnologies(const Json::Value& skills) {
  for (int id = 1; id <= kTechCount; ++id) {
    const Json::Value& skill = json::get(skills, techKey(id));
    // Closed technologies get no row, so a row's index and a technology's id can drift apart; ids_
    // translates between them. It is only added to, so a second reading would double the rows.
    if (json::intAt(skill, "ablevel") == kClosed) continue;
    ids_.push_back(id);
    AllianceTechModel* tech = modelOf(id);
    tech->setBlevel(json::intAt(skill, "ablevel"));
    // An end time of 0 means that nothing is being researched, whatever the target says.
    tech->setIsTrain(techKey(id) == TargetSkill_ && TrainEndTime_ != 0);
    tech->setSkillXp(json::intAt(skill, "xp"));
    tech->setLevel(json::intAt(skill, "level"));
  }
}

void AllianceTechListNode::fillRow(TableCell* row, int index) {
  auto* cell = ReleasePool::add(new AllianceTechListCell(this));
  // The cell takes an index from 0 and adds the 1 again. With ids_ holding 1, 3 and 4, row 2
  // stands for technology 4 and passes 3.
  cell->initWithIndex(ids_[static_cast<size_t>(index)] - 1);
  row->add(cell);
}

void AllianceTechListNode::refresh() { contribution_->setText(amountText(ownContribution())); }

// Fills only this row anew, so that the list stays where the player has scrolled it.
void AllianceTechListNode::refreshRow(int id) {
  // An id that has no row gives the index just past the last one. A row for which the list has no
  // cell is left alone.
  const int row = static_cast<int>(std::ranges::find(ids_, id) - ids_.begin());
  if (list_->cellAt(row)) list_->updateRow(row);
}

int AllianceTechListNode::targetId() const {
  // Drops the leading letter of the key, so "s12" gives 12. Without a target the answer is 0,
  // which is no technology, as ids begin at 1.
  return TargetSkill_.empty() ? 0 : json::toInt(TargetSkill_.substr(1));
}

int AllianceTechListNode::secondsLeft() const { return secondsUntil(TrainEndTime_); }

void AllianceTechListNode::showTimeLeft() {
  // Time that has run out counts as 0, which hides the clock. 3725 seconds are shown as 01:02:05.
  const int left = std::max(secondsLeft(), 0);
  clock_->setVisible(left > 0);
  timeLeft_->setText(formatText("%s %02d:%02d:%02d", tr("AllianceSkillTrainLeft").c_str(), left / 3600,
                                left / 60 % 60, left % 60));
}

void AllianceTechListNode::tick() {
  // finishResearch sets the end time to 0, so this line also keeps a research from being booked
  // again a second later.
  if (TrainEndTime_ == 0) return;
  showTimeLeft();
  if (secondsLeft() <= 0) finishResearch();
}

// Checks neither price nor level; onResearchClicked has done so. The flag, end time and target are
// set before the redrawing and the request, which read them.
void AllianceTechListNode::startResearch(int id, int price) {
  modelOf(id)->setIsTrain(true);
  if (NetAccount* account = ownAccount()) account->setAllianceCtv(account->getAllianceCtv() - price);
  // Reckoned from the configured duration, without waiting for the server's own end time.
  TrainEndTime_ = addClamped(serverTime(), json::intAt(config(), "train", "t"));
  TargetSkill_ = techKey(id);
  showTimeLeft();
  refresh();
  refreshRow(id);
  NetAPI::shareInstance()->researchAllianceSkill(TargetSkill_);
}

void AllianceTechListNode::onTouchMenuCoolDown(Node* sender) {
  // Another member may have forestalled it: gold would finish his. After a refusal the window asks whose it
  // is.
  const NetAPI* server = NetAPI::shareInstance();
  if (refused(
          {{server->isUnderWay("alliance.trainAllianceSkill") || server->isUnderWay("alliance.initAlliance"),
            "serverIsAsked"}}))
    return;
  openOnHudOnce(speedUpQuestion(), hud::kResearchSpeedUp);
}

SmallDialog* AllianceTechListNode::speedUpQuestion() {
  // The question stands on the HUD and can outlive this page, hence the weak pointer. Once the
  // page is gone, the price is kOver.
  const auto price = [page = WeakPtr(this)] { return page ? goldForTime(page->secondsLeft()) : kOver; };
  SmallDialog* question =
      SmallDialog::createTechSpeedUp(call(this, &AllianceTechListNode::speedUpTrain), price());
  // The last argument makes a new question through this same method, so a replacement follows the
  // price as well.
  followPrice(question, price(), price,
              [page = WeakPtr(this)]() -> ModalWindow* { return page ? page->speedUpQuestion() : nullptr; });
  return question;
}

void AllianceTechListNode::speedUpTrain(Node* sender) {
  // If the time ran out while the question was open, the research ends without costing gold.
  if (secondsLeft() <= 0 || !modelOf(targetId())) return finishResearch();
  removeFromHud(hud::kResearchSpeedUp);
  NetAccount* account = ownAccount();
  // Worked out once, so that the amount compared with the player's gold is the amount taken from
  // it.
  const int gold = goldForTime(secondsLeft());
  if (!account || account->getGold() < gold)
    return openOnHud(SmallDialog::creatUICtrlJumpShop(), hud::kDialog.at(101));
  // Asked after the check of the gold, so that a player who cannot pay causes no request. If the
  // research is no longer the one shown, nothing is charged.
  if (!runsAsShown()) return NetAPI::shareInstance()->getAllianceLogs();
  account->setGold(account->getGold() - gold);
  NetAPI::shareInstance()->researchAllianceSkillSpeedUp();
  finishResearch();
}

// Gold ends whatever the alliance researches at that moment. Another member may have ended this one and begun
// the next, at a price that nobody has shown.
bool AllianceTechListNode::runsAsShown() const {
  // Kept as a local value because research below refers into it.
  const Json::Value reply = NetAPI::shareInstance()->askForOwnAlliance();
  if (!replyOk(reply)) return false;
  const Json::Value& research = json::at(reply, "d", "m", "train");
  // The target alone is not enough: the same technology may have been started again, with a later
  // end and so a higher price.
  return !refused({{json::textAt(research, "target") != TargetSkill_ ||
                        !endsAsShown(json::intAt(research, "time"), TrainEndTime_),
                    "AllianceSkillErrorTip1"}});
}

// The server ends a research on time by itself. By now another member may have begun the next one, which a
// request would end in its place, for this player's gold.
void AllianceTechListNode::finishResearch() {
  removeFromHud(hud::kResearchSpeedUp);
  // Has to be read before the target is cleared two lines on.
  const int id = targetId();
  TrainEndTime_ = 0;
  TargetSkill_.clear();
  AllianceTechModel* tech = modelOf(id);
  if (!tech) return log("no target skill");
  addResearch(id, *tech);
  useTechnologies();
  cheer("AllianceSkillSpeedUpDone");
  showTimeLeft();
  // Follows addResearch, since the row draws its level and bar from the model.
  refreshRow(id);
}

// --- A row

bool AllianceTechListCell::initWithIndex(int index) {
  id_ = index + 1;
  if (!modelOf(id_)) return false;
  refreshUI();
  return true;
}

void AllianceTechListCell::refreshUI() {
  const AllianceTechModel& tech = *modelOf(id_);
  // These copies feed the methods that draw the row and later the tap on its button, so they are
  // taken before anything is drawn.
  Cur_xp_ = tech.getSkillXp();
  Next_xp_ = nextTechXp(id_, tech);
  Skill_level_ = tech.getLevel();
  blevel_ = tech.getBlevel();
  // The technology is open once the alliance's level for it reaches what its first level demands;
  // until then the row has no bar and its button is disabled.
  const bool open = blevel_ >= json::intAt(levelOf(id_, 1), "blevel");

  // Clears the row first, so that it can be drawn again in place.
  removeAll();
  addRowBackground(this, tech.getIsTrain(), {900, 130});
  addFacts();
  if (open) addProgress();
  addResearchButton(open, tech.getIsTrain());
}

void AllianceTechListCell::addFacts() {
  addIcon(this, "UI/skill/skill_" + techKey(id_) + ".png", {68, 65});
  addIcon(this, "smith_lv.png", {106, 27});
  addLabel(this, Skill_level_, {106, 27}, {.size = 14, .color = kPaleBlue, .fit = 22});
  constexpr LabelLook kLine{.size = 18, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 280};
  addLabel(this, tr("AllianceSkill_" + std::to_string(id_)), {kFactsX, 100},
           {.color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 280});
  addLabel(this, titled(homeName(), "Lv" + std::to_string(blevel_)), {kFactsX, 62}, kLine);
  addLabel(this, tr("AllianceSkillEffectLv") + std::to_string(effectLevel()), {kFactsX, 32}, kLine);
  addText(this, getDescStr(), {kBarX, 86}, {.size = 18, .box = {kBarWidth + 10, 0}});
}

void AllianceTechListCell::addProgress() {
  constexpr Point kPlace{kBarX, 32};
  Sprite* trough = addIcon(this, "UI/new_bar_bg.png", kPlace);
  // Stretches the picture to a width of 280 whatever its own size. The bar is made 2 narrower, so
  // that the trough still shows as an edge.
  trough->setScale(kBarWidth / trough->width(), 1.3f);
  // If the bar cannot be made, the trough and the numbers still appear.
  if (auto* bar = ProgressBar::create(makePicture("UI/new_progress_bar.png"))) {
    bar->setScale((kBarWidth - 2) / bar->width(), 1.3f);
    // Fractions are dropped, not rounded: 199 of 200 fills the bar to 99, so it looks full only
    // when it is.
    bar->setPercentage(std::trunc(percent(Cur_xp_, Next_xp_)));
    bar->setPosition(kPlace);
    add(bar, 1);
  }
  addLabel(this, amountText("%d / %d", Cur_xp_, Next_xp_), kPlace,
           {.size = 17, .fit = kBarWidth - 10, .z = 2});
}

void AllianceTechListCell::addResearchButton(bool open, bool running) {
  addIcon(this, "UI/skill/ctv.png", {kButtonX - 36, 98}, {.scale = 0.42f});
  addLabel(this, price(), {kButtonX - 14, 98}, {.size = 22, .anchor = {0, 0.5f}, .fit = 84});
  const char* title = !open     ? "AllianceTechSkillUnlock"
                      : running ? "AllianceSkillInResearch"
                                : "AllianceSkillResearch";
  // The button stays enabled while a research runs, because a tap on the running technology then
  // leads to the speed-up.
  addButton(this, kResearchButton, tr(title), {kButtonX, 44},
            call(this, &AllianceTechListCell::onResearchClicked), {.tag = id_, .costs = true})
      ->setEnabled(open);
}

int AllianceTechListCell::price() const {
  // The cost of the level after the present one. The sum is formed in 64 bits, so it cannot
  // overflow.
  return json::intAt(levelOf(id_, Skill_level_ + int64_t{1}), "ctv");
}
std::string AllianceTechListCell::homeName() const {
  const std::string key = json::textAt(levelOf(id_, 1), "need");
  return tr(key);
}

std::string AllianceTechListCell::getDescStr() const {
  const std::string key = "AllianceSkillDesc_" + std::to_string(id_);
  const Json::Value& value = json::get(levelOf(id_, effectLevel()), "v");
  // These three have whole numbers as their effect. The others hold a fraction that is shown as a
  // percentage with one decimal, so 0.15 reads 15.0.
  const bool whole = id_ == kTechBattleCredit || id_ == kTechReinforcements || id_ == kTechBattleTime;
  return whole ? tr(key, json::toInt(value)) : tr(key, formatText("%.1f", json::toDouble(value) * 100));
}

void AllianceTechListCell::onResearchClicked(Node* sender) {
  if (!page_) return;
  // A running research comes before all other checks: its own row leads to the speed-up, any other
  // row only tells that one is under way.
  if (page_->getTrainEndTime() > 0)
    return page_->getTargetSkill() == techKey(id_) ? page_->onTouchMenuCoolDown()
                                                   : toast("AllianceSkillInResearchTip");
  if (refused({{ownContribution() < price(), "AllianceSkillNotEnoughCTV"},
               {Skill_level_ >= topLevel(id_), "AllianceSkillMaxLevel"}}))
    return;
  // Reached only below the top level, so a next level exists and the building is what holds it
  // back. At level 5 with a blevel_ of 5 the message asks for 6.
  if (Skill_level_ >= blevel_) return toast("AllianceSkillNeedBasementUpgrade", blevel_ + 1, homeName());
  page_->startResearch(id_, price());
}
