// A building that works on one troop or missile at a time and shows it overhead: picture, bar and time left
// while it works, a speech bubble while it does not.
#pragma once

#include "Classes/buildings/DVBuilding.h"
#include "engine/nodes/ProgressBar.h"

class DVBuildingStatusTip;

class DVWorkshop : public DVBuilding {
 public:
  DVWorkshop();
  ~DVWorkshop() override;
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void activateState(const std::string& look) override;
  void hiddenBuildingTip() override;

 protected:
  // While the work rests, its start time holds minus the seconds done.
  static int paused(int start);
  static int resumed(int start);

  void showWorkPicture(const std::string& kind);  // "" = none
  void showWork(bool shown);
  void showWorkProgress(float percent, const std::string& timeLeft);
  void showTip(const std::string& text);  // "" = none

 private:
  RefPtr<Node> work_;
  RefPtr<ProgressBar> bar_;
  RefPtr<DVLabel> time_;
  RefPtr<DVBuildingStatusTip> tip_;
};
