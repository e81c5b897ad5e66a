// One building of a base: kind, level, state, jobs, life and look.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVBuildingConfig;

class DVBuilding : public Node {
 public:
  virtual std::string getCategory() const;
  virtual std::string getName() const;
  virtual int getLevel() const;
  virtual int getStatus() const;
  int getBulkRow() const;
  int getBulkCol() const;
  void setDrawArea(bool shown);
  void showBuildingTip();
  void hiddenBuildingTip();
  void startAnimation();
  void stopAnimation();
  DVBuildingConfig* getConfig() const;
};
