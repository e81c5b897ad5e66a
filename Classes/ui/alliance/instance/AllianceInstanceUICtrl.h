// The window of the alliance instance: its map, two rankings, the log and the shop, all filled from one
// reply.
#pragma once

#include <json/value.h>

#include "Classes/core/TimeText.h"
#include "Classes/ui/common/TabUIController.h"

class AllianceInstanceUICtrl : public TabUIController {
 public:
  enum Page { kMap = 201, kAlliances, kMembers, kLog, kShop };
  static constexpr int kLastDay = kDaySeconds;  // seconds before "et" in which the results stand
  static constexpr char kPointsIcon[] = "UI/alliance/allianceScorehonor.png";

  CREATE(AllianceInstanceUICtrl)
  bool init() override;
  void reloadData(const Json::Value& reply);

  void doButtonAction(Node* tab) override;
  bool touchBegan(Touch* touch) override;

 private:
  bool signedUp_ = false;
};

// The states of an area and of a stage, as the reply names them.
enum AreaState { kAreaClosed, kAreaOpen, kAreaOccupied, kAreaOutOfPlay };
enum StageState { kStageStanding, kStageInBattle, kStageDestroyed };
