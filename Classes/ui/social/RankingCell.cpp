/*
 * Builds ranking rows for players and for alliances in the championship, together with the
 * background, badge, score sign and arrow that rows share. RankingCell::createFor makes a finished
 * player row: it lays out empty labels, fills them from the entry and marks the row if it is the
 * player's own. AllianceAnpRankCell only lays out its labels, and its caller fills them through
 * the getters. In both, initWithIndex must run before a label is used, as the labels are null
 * until then.
 */
#include "Classes/ui/social/RankingCell.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/RankingUIController.h"

namespace {

constexpr int kLevelIconTag = 100;
constexpr IconRow kPlayerRow[] = {{kRowDivider, {680, 28}, {.anchor = {1, 0.5f}}},
                                  {"rankingFightBg.png", {756, 28}}};

}  // namespace

NineSlice* addRowBackground(Node* row, bool own, Size size) {
  row->setContentSize(size);
  return addFrame(row, own ? Style::FieldSelected : Style::Field, size, {0, 0}, {.anchor = {0, 0}, .z = 0});
}

void addScoreIcon(Node* row, int kind, Point place, Point anchor) {
  constexpr const char* kIcons[] = {"rankingFight.png", "icon_atk.png", "icon_def.png",
                                    "icon_rankingpoint.png"};
  constexpr float kSide = 36;
  // Kinds count from 1 and the array from 0, so kind 2 takes the second icon. Anything outside 1
  // to 4 adds nothing.
  if (kind < 1 || kind > std::ssize(kIcons)) return;
  Sprite* icon = addIcon(row, kIcons[kind - 1], place, {.anchor = anchor});
  // Only shrinks: an icon 72 high is scaled by 0.5, while one 20 high keeps its size.
  icon->setScale(kSide / std::max(icon->height(), kSide));
}

void addRankChange(Node* row, int change, float x) {
  addIcon(row,
          change > 0   ? "UI/alliance/arrow_up.png"
          : change < 0 ? "UI/alliance/arrow_down.png"
                       : "UI/alliance/arrow_just.png",
          {x, 26});
  // Widened to 64 bits first, because the lowest int has no positive counterpart in 32 bits.
  const std::string places = amountText(std::abs(int64_t{change}));
  // A rise has its number below the arrow, a fall has it above, and no change shows the arrow
  // alone.
  if (change > 0)
    addLabel(row, places, {x, 5}, {.size = 18, .color = kGreen, .anchor = {0.5f, 0}, .fit = 24});
  if (change < 0)
    addLabel(row, places, {x, 47}, {.size = 18, .color = kSoftRed, .anchor = {0.5f, 1}, .fit = 24});
}

// --- The badge

RankingNum* RankingNum::creatWithNum(const std::string& text, bool medal) {
  auto* badge = ReleasePool::add(new RankingNum);
  badge->initWitNum(text, medal);
  return badge;
}

bool RankingNum::initWitNum(const std::string& text, bool medal) {
  const int place = json::toInt(text);
  // With `medal`, "2" takes rankingNo2.png and "12" takes rankingNo4.png; without it every place
  // takes number 4. The text itself is shown as it came.
  setFrame(formatText("rankingNo%d.png", medal && place >= 1 && place <= 3 ? place : 4));
  addLabel(this, text, {43, 20}, {.fit = 58});
  return true;
}

RankingNum* addRankBadge(Node* row, const std::string& rank, float x) {
  RankingNum* badge = RankingNum::creatWithNum(rank, true);
  badge->setPosition(x, 26);
  row->add(badge, 1);
  return badge;
}

// --- A player

RankingCell* RankingCell::createFor(const std::string& rank, int kind, const Json::Value& entry) {
  RankingCell* row = create();
  // Set before initWithIndex, because addPlayer compares this id with the player's own to choose
  // the background.
  row->Mid_ = json::intAt(entry, "id");
  row->initWithIndex(rank, kind, json::intAt(entry, "viplv"));
  row->LevelNum_->setText(amountText(json::intAt(entry, "l")));
  row->CreditNum_->setText(amountText(json::intAt(entry, "v")));
  row->setNameString(json::textAt(entry, "n"));
  row->setLevelIconSprite(json::textAt(entry, "lvSymbol"));
  // Comes last: the mark is placed by the width of the name, and the level icon of the account
  // replaces the one from the entry.
  if (isOwnId(row->Mid_)) row->markAsOwn();
  return row;
}

void RankingCell::addPlayer(const std::string& rank, int vipLevel) {
  addRowBackground(this, isOwnId(Mid_));
  addRankBadge(this, rank);
  // Puts an icon in place at once, for rows whose style is set later or not at all.
  setLevelIconSprite("");
  LevelNum_ = addLabel(this, "", {149, 26}, {.size = 22, .fit = 34, .z = 2});
  NameLabel_ = addForeignText(this, "", {189, 28}, {.size = 20, .anchor = {0, 0.5f}, .fit = 270});
  VipLevel_ = vipLevel;
  VipSprite_ = addVipBadge(NameLabel_, vipLevel);
}

bool RankingCell::initWithIndex(const std::string& rank, int kind, int vipLevel) {
  addPlayer(rank, vipLevel);
  addIcons(this, kPlayerRow);
  addScoreIcon(this, kind, {807, 28});
  CreditNum_ = addLabel(this, "", {780, 28}, {.size = 20, .anchor = {1, 0.5f}, .fit = 88});
  CalledMenu_ = addMenu(this, 0, 107);
  addButton(CalledMenu_, {"icon_list.png"}, "", {862, 28}, call(this, &RankingCell::calledMenuItem))
      ->setScale(0.82f);
  return true;
}

void RankingCell::markAsOwn() {
  NameLabel_->setColor(kGolden);
  // The mark follows whatever stands last, the VIP badge or, without one, the name. If that ends
  // at 300, the mark begins at 305.
  const float end = VipSprite_ ? VipSprite_->bounds().right() : NameLabel_->bounds().right();
  addLabel(this, tr("selfrank"), {end + 5, 28},
           {.size = 22, .color = kSoftRed, .anchor = {0, 0.5f}, .fit = 150});
  // A row built with addPlayer alone has no such menu, hence the test.
  if (CalledMenu_) CalledMenu_->setVisible(false);
  setLevelIconSprite(ask(ownAccount(), &NetAccount::getLevelIconType));
}

void RankingCell::setNameString(const std::string& name) {
  NameLabel_->setText(name);
  // The badge was placed when the name was still empty, so it has to move to the new right edge.
  // Its height stays.
  if (VipSprite_) VipSprite_->setPosition(NameLabel_->bounds().right() + 4, VipSprite_->position().y);
}

void RankingCell::setLevelIconSprite(const std::string& style) {
  // Without this each call would lay another icon over the last one, and a single own row sets it
  // three times.
  remove(kLevelIconTag);
  addIcon(this, levelIconFrame(style), {149, 26}, {.scale = 0.8f, .tag = kLevelIconTag});
}

void RankingCell::calledMenuItem(Node* sender) {
  // The window is hidden and not closed. It may also be absent, since this row can be used outside
  // it.
  if (RankingUIController* rankings = RankingUIController::shared()) rankings->setVisible(false);
  visitBase(Mid_);
}

// --- An alliance in the championship

bool AllianceAnpRankCell::initWithIndex(const std::string& rank, bool isMine) {
  addRowBackground(this, isMine);
  addRankBadge(this, rank);
  addIcon(this, kRowDivider, {125, 26});
  NameLabel_ = addForeignText(this, "", {178, 37}, {.size = 20, .anchor = {0, 0.5f}, .fit = 390});
  MemberLabel_ = addMemberCount(this);
  AnpLabel_ = addPointsPlate(this, isMine, 1);
  return true;
}

void AllianceAnpRankCell::setAllianceIconSprite(int picture) {
  // While the first badge exists, a later call keeps its picture, even if another number is given.
  if (!badge_) badge_ = addIcon(this, allianceIconFrame(picture), {150, 26}, {.scale = 0.5f});
}
