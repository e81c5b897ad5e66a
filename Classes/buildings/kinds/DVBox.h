// A chest of the chest event; it opens from the event's last day on.
#pragma once

#include "Classes/buildings/DVBuilding.h"

class DVBox : public DVBuilding {
 public:
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;

  bool isCollectable() const;
  int collect();  // 0, or the state that keeps it busy
  void startTiming();
  void chreakIsCanCollect();
  void checkBoxState();
  void removeBuilding();

 private:
  bool opened_ = false;
};
