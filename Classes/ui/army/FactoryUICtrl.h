// The page on which a barracks' troops are ordered.
#pragma once

#include "Classes/ui/army/QueuePage.h"

class DVBarrack;

class FactoryUICtrl : public QueuePage {
 public:
  CREATE(FactoryUICtrl)
  using QueuePage::init;
  bool init(DVBarrack* barracks);

  static FactoryUICtrl* sharedController(
      const DVBarrack* barracks);  // the open page, if it is that of these barracks
  DVBarrack* getTarget() const;
  int getPopulationWithBarrackLevel(int level) const;  // what its queue may hold

 private:
  void addSoldierButtons(bool dark);
  void refreshPopulation() override;
  const char* whyNotOrder(ArmyKind kind) const override;
  int freeRoom() const override;
  const char* noRoomKey() const override { return "barrack.noPopulation"; }
  void reportFinished(int seconds) const override;

  WeakPtr<Label> armyLine_;
  WeakPtr<Node> hint_, warning_;
};
