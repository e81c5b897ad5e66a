// The rows of rankings, 900 x 57, and what all such rows are made of.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/STL/Widgets.h"
#include "engine/nodes/Sprite.h"
#include "engine/nodes/TableView.h"

inline constexpr Size kRankRow{900, 57};
inline constexpr const char* kRowDivider = "UI/alliance/line_vertical.png";

NineSlice* addRowBackground(Node* row, bool own, Size size = kRankRow);  // and gives the row its size
// Kinds: 1 war points, 2 attack, 3 defence, 4 contest points; any other has no sign.
void addScoreIcon(Node* row, int kind, Point place, Point anchor = {0.5f, 0.5f});
void addRankChange(Node* row, int change, float x);  // an arrow, and by how many places

// A place as a badge; with `medal` the first three have their own.
class RankingNum : public Sprite {
 public:
  static RankingNum* creatWithNum(const std::string& text, bool medal);
  bool initWitNum(const std::string& text, bool medal);
};
RankingNum* addRankBadge(Node* row, const std::string& rank, float x = 56);

// A player: RankingCell::createFor("12", 1, entry) is the whole row.
class RankingCell : public TableCell {
 public:
  CREATE(RankingCell)
  // `entry` is {"id", "n", "l", "v", "viplv", "lvSymbol"}. The player's own row is marked, and offers no
  // visit.
  static RankingCell* createFor(const std::string& rank, int kind, const Json::Value& entry);
  bool initWithIndex(const std::string& rank, int kind, int vipLevel);

  PROPERTY(RefPtr<Label>, CreditNum, nullptr)
  PROPERTY(RefPtr<Label>, LevelNum, nullptr)
  PROPERTY(RefPtr<Label>, NameLabel, nullptr)
  PROPERTY(RefPtr<Menu>, CalledMenu, nullptr)
  PROPERTY(int, Mid, 0)
  PROPERTY(int, VipLevel, 0)
  PROPERTY(RefPtr<Sprite>, VipSprite, nullptr)

  void setNameString(const std::string& name);
  void setLevelIconSprite(const std::string& style);
  void calledMenuItem(Node* sender);

 protected:
  void addPlayer(const std::string& rank, int vipLevel);  // the left half of the row
  void markAsOwn();
};

// An alliance while the championship runs.
class AllianceAnpRankCell : public TableCell {
 public:
  CREATE(AllianceAnpRankCell)
  bool initWithIndex(const std::string& rank, bool isMine);

  PROPERTY(RefPtr<Label>, NameLabel, nullptr)
  PROPERTY(RefPtr<Label>, AnpLabel, nullptr)
  PROPERTY(RefPtr<Label>, MemberLabel, nullptr)
  PROPERTY(int, Pid, 0)

  void setRankThreed(int change) { addRankChange(this, change, 110); }
  void setAllianceIconSprite(int picture);  // may be called once

 private:
  WeakPtr<Sprite> badge_;
};
