// An alliance that has fought with the player's own, and the way to strike back.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/TableView.h"

class AllianceRevengeCell : public TableCell {
 public:
  CREATE(AllianceRevengeCell)
  static AllianceRevengeCell* createFor(const Json::Value& rival);
  bool init() override;

  PROPERTY(RefPtr<Label>, NumLabel, nullptr)
  PROPERTY(RefPtr<Label>, NameLabel, nullptr)
  PROPERTY(RefPtr<Label>, WinLabel, nullptr)
  PROPERTY(RefPtr<Label>, LoseLabel, nullptr)
  PROPERTY(int, Pid, 0)

  void setAllianceIconSprite(int picture);  // only the first call counts
  void setRevengeMenuByType(int mayStrike);

 private:
  void revenge(Node* sender);

  WeakPtr<Node> icon_;
};
