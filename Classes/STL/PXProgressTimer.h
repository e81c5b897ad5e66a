// A bar for an attribute, with its icon and title: the value, a second one behind it (of the next level,
// say), and a red third one. Percentages.
#pragma once

#include <string>

#include "Classes/STL/DVLabel.h"
#include "engine/nodes/ProgressBar.h"

enum kPXProgressType {
  kPXAttack,
  kPXDefence,
  kPXLife,
  kPXXp,
  kPXSpeed,
  kPXPeople,
  kPXVolumeRa,
  kPXVolumeRb,
  kPXVolumeRc,
  kPXVolumeOil,
  kPXOutputRa,
  kPXOutputRb,
  kPXOutputRc,
  kPXRange,
  kPXCritical,
  kPXQueue,
  kPXTime,  // without a title
  kPXMissiles,
  kPXHealing,
  kPXOilCost,
  kPXRcCost,
  kPXCourage,
  kPXCharm,
  kPXStrategy,
  kPXInsight,
  kPXCommanders,
  kPXLandmineCost,
  kPXLandmineRange,
  kPXMissileDamage,
  kPXTypeCount
};

class PXProgressTimer : public Layer {
 public:
  static PXProgressTimer* shared(float width);  // a new bar; 0 = as wide as its picture
  static PXProgressTimer* createWithType(int type, float percentage1, float percentage2,
                                         const char* title = nullptr);
  static PXProgressTimer* createWithNumber(int type, float percentage1, float percentage2, const char* text);
  // By a stat's key: "d" damage, "df" defence, "l" life, "s" speed.
  static PXProgressTimer* createWithTarget(const char* key, float percentage1, float percentage2,
                                           const char* title = nullptr);
  static PXProgressTimer* createWithTargetNumber(const char* key, float percentage1, float percentage2,
                                                 const char* text);
  static std::string getTitleFromType(int type);

  using Layer::init;
  bool init(float width);
  void setProgressType(int type);  // the icon
  void setNewLabel(const std::string& format);
  DVLabel* getTitleLabel() const { return title_; }

  virtual float getPercentage1() const { return values_[0]; }
  virtual void setPercentage1(float percentage);
  virtual float getPercentage2() const { return values_[1]; }
  virtual void setPercentage2(float percentage);  // the bar grows to it
  virtual float getPercentage3() const { return values_[2]; }
  virtual void setPercentage3(float percentage);  // the bar grows to it
  void setPrecentage2WithoutAnimation(float percentage);
  virtual int getBarType() const { return type_; }
  virtual void setBarType(int type) { type_ = type; }

 private:
  void grow(int bar, float percentage);

  RefPtr<DVLabel> title_;
  RefPtr<Node> icon_;
  RefPtr<ProgressBar> bars_[3];
  float values_[3] = {};
  int type_ = 0;
};
