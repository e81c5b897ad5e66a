// A walker of the village, a hero among them.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVFarmer : public Node {
 public:
  void searchBuildingTarget();
  void setattack(bool attack);
};
