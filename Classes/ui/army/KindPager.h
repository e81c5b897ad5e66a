// A page for each of some kinds, turned by a drag or by the arrows. A page is made when it or its neighbour
// is shown.
#pragma once

#include <vector>

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/ui/army/ArmyKind.h"

enum class WithMissiles { No, Yes };
std::vector<ArmyKind> unlockedKinds(WithMissiles missiles);  // troops, missiles, dark troops

class KindPager : public Node, public DVScrollLayerDelegate {
 public:
  void setContainAtId(ArmyKind kind);  // shows its page at once
  Node* pageOf(ArmyKind kind) const;   // null while it has not been made
  ArmyKind currentKind() const;
  DVScrollLayer* getScrollLayer() const { return pages_; }
  void pageChanged(Node* sender) override;

 protected:
  void initPager(std::vector<ArmyKind> kinds, float viewWidth, int tag, float restSeconds);
  virtual Node* makePage(ArmyKind kind) = 0;  // may be null
  virtual void pageShown(bool turned) = 0;
  virtual void setResting(bool resting);  // for a while after a turn

 private:
  int numberOf(ArmyKind kind) const;  // from 1; 0 for none of them
  void showCurrent(bool turned);
  void resetArrowItem() { setResting(false); }

  std::vector<ArmyKind> kinds_;
  WeakPtr<DVScrollLayer> pages_;
  PageArrows arrows_;
  float restSeconds_ = 0;
};
