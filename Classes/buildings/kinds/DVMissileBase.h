// Makes missiles; it has room for as many as its level.
#pragma once

#include "Classes/buildings/kinds/DVQueueBuilding.h"
#include "Classes/core/Notices.h"

class DVMissileBase : public DVQueueBuilding {
 public:
  void setLevel(int level) override;
  void setStatus(int state) override;
  void includeDataByInfo(const Json::Value& queues);  // "missile"."b" of the log-in: by bid
  PROPERTY(int, Res, 0)  // what orders and cancels have done to the account's oil since the last upload

 private:
  void countRoom();
  const char* kindPrefix() const override { return "missile."; }
  const char* roomNotification() const override { return notice::kMissileRoomChanged; }
  Order orderOf(const std::string& kind) const override;
  bool hasRoom() const override;
  bool restsInRepair() const override { return false; }
  void deliver(const std::string& kind, int count) override;
  void send(bool first, bool ifFillRes) override;
  QueuePage* openPage() const override;
  std::string restingText() const override;
  void paid(int cost) override { Res_ -= cost; }
};
