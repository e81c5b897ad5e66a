// A row of the achievements: the stars of the claimed stages, what the present stage asks and pays, and its
// progress or its claim button.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/nodes/Sprite.h"

class AchievementLayer;
class AchievementModel;

class AchievementStar : public Sprite {
 public:
  static constexpr int kStages = 3;

  CREATE(AchievementStar)
  bool init() override;
  void setStarNum(int count);
  void setStarNumWithAnim(int count);  // if that is one more than before, the new star flares up
  void playStarEffectMusic();

 private:
  WeakPtr<Sprite> stars_[kStages];
  int shown_ = 0;
};

class AchievementCell : public Node {
 public:
  CREATE(AchievementCell)
  bool init() override;
  void setTargetAndSelect(AchievementLayer* window);
  void show(const AchievementModel& model, bool animated = false);

  PROPERTY(int, MyId, 0)  // its row, from 1
  PROPERTY(int, GoldNum, 0)
  PROPERTY(int, HonorNum, 0)   // credit
  PROPERTY(int, MissionId, 0)  // the stage shown
  virtual AchievementStar* getAchievementStar() const { return star_; }
  virtual Label* getNameLb() const { return name_; }
  virtual Label* getDesLb() const { return description_; }
  virtual ProgressBar* getAchieveProgress() const { return bar_; }
  virtual Label* getProgressLb() const { return count_; }
  virtual Label* getExpLb() const { return credit_; }
  virtual Label* getDiamondLb() const { return gold_; }
  virtual Node* getCompleteBtn() const { return button_; }

  void setIsComplete(bool claimable);
  void resetSatus() { setIsComplete(false); }
  void CompleteAll();
  void doTarget(Node* sender);

 private:
  void addProgress(const std::string& text, float share);
  void addPrize();

  WeakPtr<Node> target_, texts_, progress_, prize_, button_;
  WeakPtr<AchievementStar> star_;
  WeakPtr<Label> name_, description_, count_, credit_, gold_;
  WeakPtr<ProgressBar> bar_;
};
