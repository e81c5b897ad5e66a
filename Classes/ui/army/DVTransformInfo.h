// The transformation page of one troop: its four aptitudes with their values at the top level, or the change
// that the server has offered, which the player keeps or drops.
#pragma once

#include <json/value.h>

#include <array>

#include "Classes/core/army/SoldierModel.h"
#include "Classes/ui/army/ArmyKind.h"

class DVTransformProgress;

class DVTransformInfo : public Node {
 public:
  CREATE(DVTransformInfo)
  using Node::init;
  bool init(int id);

  // True when the grade offered is a better one. A reply without a change for this troop changes nothing.
  bool setChangeValye(const Json::Value& reply);
  bool getIsAniming() const { return largeGrade_.get(); }

  Json::Value getLockInfo() const;  // ["d", "l"]; null for none
  int getLockNum() const;
  void setUnlockAll();
  bool isHasChange() const;
  bool isHasUnlockSupperStar() const;  // in the change: another draw would lose it
  bool isAllSupperStar() const;
  void refreshChangeInfo();

 private:
  void refreshGradeInfo();
  bool refreshGradeInfoAfterTransform();
  void animCallback();
  void useNew(Node* sender);
  void saveOld(Node* sender);
  void doLockButton(DVTransformProgress* bar);

  ArmyKind kind_;
  RefPtr<SoldierModel> troop_;
  std::array<WeakPtr<DVTransformProgress>, 4> bars_;
  WeakPtr<Node> choice_, gradeUp_, gradeDown_, largeGrade_;
};
