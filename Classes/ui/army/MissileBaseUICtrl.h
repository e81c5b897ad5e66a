// The page on which missiles are ordered, with those in stock below.
#pragma once

#include "Classes/ui/army/QueuePage.h"

class DVMissileBase;

class MissileBaseUICtrl : public QueuePage {
 public:
  CREATE(MissileBaseUICtrl)
  using QueuePage::init;
  bool init(DVMissileBase* base);

  static MissileBaseUICtrl* shared();
  void addMissileWithName(const std::string& kind, int count);  // to the stock shown

 private:
  int missileCount() const;  // in stock, in production and waiting
  void refreshPopulation() override;
  const char* whyNotOrder(ArmyKind kind) const override;
  int freeRoom() const override;
  const char* noRoomKey() const override { return "missile.noPopulation"; }
  void reportFinished(int seconds) const override;

  WeakPtr<Label> stockLine_;
  WeakPtr<Node> hint_, warning_;
};
