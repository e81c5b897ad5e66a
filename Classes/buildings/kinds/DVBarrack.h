// Trains troops, as far as the houses have room for them.
#pragma once

#include "Classes/buildings/kinds/DVQueueBuilding.h"
#include "Classes/core/Notices.h"

// Fills in the hooks of DVQueueBuilding for troops. The hooks are private: the base class reaches
// them as virtual functions, and other code cannot call them on a DVBarrack. Only reading the
// record and setting the level are public here.
class DVBarrack : public DVQueueBuilding {
 public:
  void readRecord(const Json::Value& record) override;
  void setLevel(int level) override;

 private:
  const char* kindPrefix() const override { return "soilders."; }
  const char* roomNotification() const override { return notice::kHousingChanged; }
  Order orderOf(const std::string& kind) const override;
  bool hasRoom() const override;
  bool restsInRepair() const override { return true; }
  void deliver(const std::string& kind, int count) override;
  void send(bool first, bool ifFillRes) override;
  QueuePage* openPage() const override;
  std::string restingText() const override;
};
