/*
 * Builds the rows for lists of alliances and of members, with the texts and row parts that they
 * share. The static makers first lay out a row with empty labels and then write the entry's values
 * into them, so the layout must come before any setter. The part helpers add their pictures and
 * captions to a given row and hand back the empty number label, which the row keeps for later.
 * Column heads and plates are placed by a corner and serve other pages as well.
 */
#include "Classes/ui/alliance/AllianceRows.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Badges.h"

namespace {

constexpr int kLevelIconTag = 200;
constexpr LabelRow kAllianceCaptions[] = {
    {"allianceTouchTip", {310, 4}, {.size = 14, .color = kPaleBlue, .anchor = {0, 0}, .fit = 270}},
    {"alliancenumber", {600, 40}, {.size = 18, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 120}},
};

void showNumber(Label* label, const Json::Value& number) { label->setText(amountText(json::toInt(number))); }

}  // namespace

std::string getAllicaneLimitByType(int type) {
  return type >= 1 && type <= 3 ? tr("allianceType" + std::to_string(type)) : "";
}

// The post is an index into the table: 0 is a member, 1 an officer, 2 the chairman. Any other
// number, a negative one included, gives an empty text.
std::string getAllicancePosBy(int post) {
  constexpr const char* kPosts[] = {"member", "officer", "chairman"};
  return post >= 0 && post < std::ssize(kPosts) ? tr(kPosts[post]) : "";
}

std::string memberCountText(const Json::Value& alliance) {
  // The war's report does not tell how many members there may be.
  if (!json::has(alliance, "maxmn")) return amountText(json::intAt(alliance, "mn"));
  return amountText("%d/%d", json::intAt(alliance, "mn"), json::intAt(alliance, "maxmn"));
}

Label* addMemberCount(Node* row) {
  addLabels(row, kAllianceCaptions);
  addIcon(row, kRowDivider, {730, 26}, {.anchor = {1, 0.5f}});
  return addLabel(row, "", {600, 16}, {.size = 18, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 120});
}

Label* addPointsPlate(Node* row, bool own, int kind) {
  addIcon(row,
          own ? "UI/alliance/alliance_middle_infor_selected.png" : "UI/alliance/alliance_middle_infor.png",
          {890, 28}, {.anchor = {1, 0.5f}});
  addScoreIcon(row, kind, {880, 28}, {1, 0.5f});
  return addLabel(row, "", {793, 28}, {.size = 26, .fit = 94});
}

Label* addCountColumn(Node* row, const char* caption, float x, bool own) {
  addLabel(row, tr(caption), {x, 43}, {.size = 14, .color = kPaleBlue, .fit = 114});
  addIcon(row, own ? "UI/alliance/num_bg_selected.png" : "UI/alliance/num_bg.png", {x, 6},
          {.anchor = {0.5f, 0}});
  return addLabel(row, "", {x, 19}, {.size = 18, .fit = 66});
}

Node* addPlate(Node* parent, const std::string& picture, Rect place) {
  return addSlice(parent, picture, {}, place.size(), place.origin(), {.anchor = kBottomLeft, .z = 0});
}

// Takes the upper left corner, while addPlate wants the lower left one, hence the subtraction: a
// top at 477 puts the strip's bottom at 442. Heads must come from left to right, since each column
// starts where the one before it ended.
void addColumnHeads(Node* parent, Point upperLeft, std::initializer_list<ColumnHead> heads) {
  constexpr Size kStrip{kRankRow.width, 35};
  Node* strip = addPlate(parent, "UI/alliance/bg_class.png",
                         {upperLeft.x, upperLeft.y - kStrip.height, kStrip.width, kStrip.height});
  float start = 0;
  for (const auto& [key, x, end] : heads) {
    // A caption is centred on x, so the nearer edge of its column limits its width, less 8 for a
    // margin. A column from 0 to 150 with x at 80 has 70 on its narrower side and leaves 2 * 70 -
    // 8 = 132.
    addLabel(strip, tr(key), {x, kStrip.height / 2},
             {.size = 18, .fit = 2 * std::min(x - start, end - x) - 8});
    // The last column ends at the strip's own edge and needs no divider there.
    if (end < kStrip.width) addIcon(strip, kRowDivider, {end, kStrip.height / 2}, {.scale = 0.55f});
    start = end;
  }
}

// --- An alliance

AllianceListCell* AllianceListCell::createFor(const Json::Value& alliance, const char* points, bool selected,
                                              const std::string& rank, int kind) {
  // Whether the row is laid out as ranked follows from the rank text alone: an empty one gives the
  // layout without a place for it.
  AllianceListCell* row = create(selected, !rank.empty(), rank, kind);
  row->Pid_ = json::intAt(alliance, "id");
  row->createIconSpriteById(json::intAt(alliance, "pic"));
  row->NameLabel_->setText(json::textAt(alliance, "name"));
  row->LimitLabel_->setText(getAllicaneLimitByType(json::intAt(alliance, "atype")));
  row->NumberLabel_->setText(memberCountText(alliance));
  showNumber(row->PointLabel_, json::get(alliance, points));
  return row;
}

// The two layouts differ in the left part. A ranked row keeps room for the badge and sets the name
// in the middle at 146; an unranked one starts the name at 60, higher up, with the way of entry
// below it.
bool AllianceListCell::init(bool selected, bool ranked, const std::string& rank, int kind) {
  ranked_ = ranked;
  addRowBackground(this, selected);
  if (ranked && !rank.empty()) addRankBadge(this, rank, 50);
  NameLabel_ = addForeignText(
      this, "", ranked ? Point{146, 30} : Point{60, 39},
      {.size = 20, .color = selected && ranked ? kGolden : kWhite, .anchor = {0, 0.5f}, .fit = 420});
  LimitLabel_ =
      addLabel(this, "", {60, 15}, {.size = 16, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 240});
  // The label is hidden rather than left out, because createFor writes to it in both layouts.
  LimitLabel_->setVisible(!ranked);
  NumberLabel_ = addMemberCount(this);
  PointLabel_ = addPointsPlate(this, selected, kind);
  return true;
}

// May be called again, as the former emblem is taken out first. It reads ranked_, which init must
// have set: the emblem stands at 95 beside a rank and at 10 without one.
void AllianceListCell::createIconSpriteById(int picture) {
  if (icon_) icon_->removeFromParent();
  icon_ = addIcon(this, allianceIconFrame(picture), {ranked_ ? 95.0f : 10.0f, 27},
                  {.scale = 0.5f, .anchor = {0, 0.5f}});
}

// --- A member

AllianceRankCell* AllianceRankCell::createFor(const std::string& rank, const Json::Value& member,
                                              bool isSelf) {
  AllianceRankCell* row = create();
  // The labels come into being here, so this has to precede all the setters below.
  row->initWithIndex(rank, isSelf, json::intAt(member, "viplv"));
  row->Pid_ = json::intAt(member, "id");
  // The player's own row takes the style of its level icon from the local account, the others from
  // the entry.
  row->setLevelIconSprite(isSelf ? ask(ownAccount(), &NetAccount::getLevelIconType)
                                 : json::textAt(member, "lvSymbol"));
  // Goes through the setter and not straight to the label, because the badges behind the name have
  // to move with its width.
  row->setNameString(json::textAt(member, "name"));
  row->PostLabel_->setText(getAllicancePosBy(json::intAt(member, "po")));
  showNumber(row->LevelLabel_, json::get(member, "level"));
  showNumber(row->PointLabel_, json::get(member, "wp"));
  showNumber(row->GivenLabel_, json::at(member, "donate", "out"));
  showNumber(row->ReceivedLabel_, json::at(member, "donate", "in"));
  showNumber(row->ContributionLabel_, json::get(member, "ctv"));
  row->NewLabel_->setVisible(json::boolAt(member, "isNew"));
  // The mark for new members and the change of rank share one place, at 66 and 65, so a new member
  // shows no change.
  if (!row->NewLabel_->visible()) row->setRankThreed(json::intAt(member, "rank"));
  return row;
}

bool AllianceRankCell::initWithIndex(const std::string& rank, bool isSelf, int vipLevel) {
  addRowBackground(this, isSelf);
  addLabel(this, rank + ".", {28, 26}, {.size = 26, .fit = 36});
  NewLabel_ = addLabel(this, tr("newmember"), {66, 26}, {.size = 17, .color = kSoftRed, .fit = 36});
  NewLabel_->setVisible(false);
  for (const float x : {85.0f, 150.0f, 367.0f}) addIcon(this, kRowDivider, {x, 26});
  setLevelIconSprite("");
  // The number gets a z of 2 because setLevelIconSprite puts a new icon into the row after it.
  LevelLabel_ = addLabel(this, "", {119, 26}, {.size = 20, .fit = 34, .z = 2});
  NameLabel_ = addForeignText(this, "", {160, 39}, {.size = 18, .anchor = {0, 0.5f}, .fit = 125});
  PostLabel_ = addLabel(this, "", {160, 5}, {.size = 16, .color = kPaleBlue, .anchor = {0, 0}, .fit = 195});
  VipLevel_ = vipLevel;
  vip_ = addVipBadge(NameLabel_, vipLevel);
  listIcon_ =
      addIcon(this, "UI/alliance/alliance_icon_list.png", {260, 39}, {.scale = 0.42f, .anchor = {0, 0.5f}});
  // Hidden in the player's own row, yet still there, so setNameString moves it like the others.
  listIcon_->setVisible(!isSelf);
  GivenLabel_ = addCountColumn(this, "reinnumber", 430, isSelf);
  ReceivedLabel_ = addCountColumn(this, "bereinednumber", 550, isSelf);
  ContributionLabel_ = addCountColumn(this, "myAlliance_contribution", 670, isSelf);
  PointLabel_ = addPointsPlate(this, isSelf, 1);
  return true;
}

// Lines up the VIP badge and the list icon behind the name, each 3 beyond the end of what precedes
// it. With a name that ends at 250 the first goes to 253. A missing badge is skipped, and the next
// one closes up to the name.
void AllianceRankCell::setNameString(const std::string& name) {
  NameLabel_->setText(name);
  float end = NameLabel_->bounds().right();
  for (Node* badge : {vip_.get(), listIcon_.get()}) {
    if (!badge) continue;
    badge->setPosition(end + 3, badge->position().y);
    end = badge->bounds().right();
  }
}

void AllianceRankCell::setLevelIconSprite(const std::string& style) {
  // The tag is what finds the former icon; without this step the icons would pile up with each
  // change of style.
  remove(kLevelIconTag);
  addIcon(this, levelIconFrame(style), {119, 26}, {.scale = 0.8f, .tag = kLevelIconTag});
}
