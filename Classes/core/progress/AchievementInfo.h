// The achievements as the last log-in told them, raised since by what happened in the game, so that a reached
// stage shows at once. Nothing of it is sent: the server counts for itself.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Property.h"

// The achievements whose progress the game raises itself.
enum Achievement {
  kAchieveHeadquarters = 1,
  kAchieveBarracks = 2,
  kAchieveStorage = 3,
  kAchieveTechCenter = 4,
  kAchieveTransformation = 5,
  kAchieveEquipment = 6,
  kAchieveGem = 7,
  kAchieveLevel = 8,
  kAchieveObstacles = 11,
  kAchieveFirstStar = 13,
  kAchieveBastion = 17,
  kAchieveDonations = 18,
  kAchieveHeroGrade = 20,
  kAchieveFriends = 21,
};

class AchievementModel : public Object {
 public:
  enum State { kInProgress = 0, kClaimable = 1, kAllClaimed = 2 };

  CREATE(AchievementModel)
  virtual bool init(const Json::Value& record, const std::string& key);
  PROPERTY(int, F, kInProgress)
  PROPERTY(int, P, 0)          // the stage, 1 to 3
  PROPERTY(unsigned, V, 0)     // progress
  PROPERTY(int, NeedValue, 0)  // of this stage
  PROPERTY(int, Idx, 0)
  bool isClaimable() const;  // in the tutorial the very first stage can be claimed before it is reached
};

class AchievementInfo : public Object {
 public:
  using Models = OrderedMap<RefPtr<AchievementModel>>;  // by "a1", "a2", …
  static constexpr int kTipTag = 130214;

  static AchievementInfo* shareInstance();
  void setAchievementInfo(const Json::Value& info);

  void setAchievemen(int number, int value);  // raises the progress to the value
  void setAchievementAdd(int number, int amount);

  void passStage(AchievementModel* model);  // its stage has been claimed

  static bool countsInStages(const std::string& key);
  int getValue(const std::string& key, int stage) const;  // the configured target
  int targetOf(const std::string& key, int stage) const;  // what the progress is compared with
  void showAchievementTips(int number, int stage);
  void removeTip();

  PROPERTY(int, CompleteNum, 0)  // stages claimed
  PROPERTY(int, CanGetNum, 0)    // achievements with a claimable stage
  virtual const Models& getAllAchievement() const { return models_; }

 private:
  AchievementModel* find(int number) const;
  void advance(AchievementModel* model, unsigned value);

  Models models_;
};
