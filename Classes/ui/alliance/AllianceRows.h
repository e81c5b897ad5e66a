// The rows of lists of alliances and of their members. `createFor` makes a whole row from the server's entry.
#pragma once

#include <json/value.h>

#include <initializer_list>
#include <string>

#include "Classes/ui/social/RankingCell.h"

inline constexpr Size kAllianceRow{900, 59};  // with the gap to the next row
inline constexpr float kMemberPopupX = 450;   // from the left end of a row

std::string getAllicaneLimitByType(int type);  // how one gets in; "" for a type that is not known
std::string getAllicancePosBy(int post);
std::string memberCountText(const Json::Value& alliance);  // "12/30"

// Parts of a row. Each hands back the label of its number.
Label* addMemberCount(Node* row);
Label* addPointsPlate(Node* row, bool own, int kind);
Label* addCountColumn(Node* row, const char* caption, float x, bool own = false);

// A picture stretched to a size, placed by its lower-left corner.
Node* addPlate(Node* parent, const std::string& picture, Rect place);

// A caption in the strip over a list. The strip is 900 wide.
struct ColumnHead {
  const char* key;
  float x;
  float end = 900;  // where the next column begins
};
void addColumnHeads(Node* parent, Point upperLeft, std::initializer_list<ColumnHead> heads);

class AllianceListCell : public TableCell {
 public:
  CREATE(AllianceListCell)
  // `points` is the key of the alliance's points in the entry: "anp", or "v". Without a rank the row has no
  // place for one.
  static AllianceListCell* createFor(const Json::Value& alliance, const char* points, bool selected,
                                     const std::string& rank = "", int kind = 1);
  using TableCell::init;
  bool init(bool selected, bool ranked, const std::string& rank, int kind);

  PROPERTY(RefPtr<Label>, NameLabel, nullptr)
  PROPERTY(RefPtr<Label>, LimitLabel, nullptr)
  PROPERTY(RefPtr<Label>, NumberLabel, nullptr)
  PROPERTY(RefPtr<Label>, PointLabel, nullptr)
  PROPERTY(int, Pid, -1)

  void createIconSpriteById(int picture);

 private:
  WeakPtr<Sprite> icon_;
  bool ranked_ = false;
};

class AllianceRankCell : public TableCell {
 public:
  CREATE(AllianceRankCell)
  static AllianceRankCell* createFor(const std::string& rank, const Json::Value& member, bool isSelf);
  bool initWithIndex(const std::string& rank, bool isSelf, int vipLevel);

  PROPERTY(RefPtr<Label>, LevelLabel, nullptr)
  PROPERTY(RefPtr<Label>, NameLabel, nullptr)
  PROPERTY(RefPtr<Label>, PostLabel, nullptr)
  PROPERTY(RefPtr<Label>, PointLabel, nullptr)
  PROPERTY(RefPtr<Label>, GivenLabel, nullptr)
  PROPERTY(RefPtr<Label>, ReceivedLabel, nullptr)
  PROPERTY(RefPtr<Label>, ContributionLabel, nullptr)
  PROPERTY(RefPtr<Label>, NewLabel, nullptr)
  PROPERTY(int, VipLevel, 0)
  PROPERTY(int, Pid, 0)

  void setNameString(const std::string& name);
  void setRankThreed(int change) { addRankChange(this, change, 65); }
  void setLevelIconSprite(const std::string& style);
  void hideContribution() { ContributionLabel_->setText("-"); }  // only the member's own alliance knows it

 private:
  WeakPtr<Sprite> vip_, listIcon_;
};
