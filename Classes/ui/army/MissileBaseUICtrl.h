// The page on which missiles are ordered.
#pragma once

#include "Classes/ui/army/QueuePage.h"

class MissileBaseUICtrl : public QueuePage {
 public:
  static MissileBaseUICtrl* shared();
  void addMissileWithName(const std::string& kind, int count);
};
