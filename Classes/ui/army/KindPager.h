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
  void followArmy();  // levels have risen, or kinds have been unlocked
  virtual void refreshPage(ArmyKind kind) = 0;

 protected:
  void initPager(WithMissiles missiles, float viewWidth, int tag, float restSeconds);
  virtual Node* makePage(ArmyKind kind) = 0;  // may be null
  virtual void pageShown(bool turned) = 0;
  virtual void setResting(bool resting);  // for a while after a turn

 private:
  int numberOf(ArmyKind kind) const;  // from 1; 0 for none of them
  void place(Node* page, int number);
  void showCurrent(bool turned);
  void resetArrowItem() { setResting(false); }

  WithMissiles missiles_ = WithMissiles::No;
  std::vector<ArmyKind> kinds_;
  WeakPtr<DVScrollLayer> pages_;
  PageArrows arrows_;
  float restSeconds_ = 0;
};
