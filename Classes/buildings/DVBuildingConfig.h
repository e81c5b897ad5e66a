// What a building description file tells of one building: footprint, look, places of its signs.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class DVBuildingConfig : public Object {
 public:
  int getBulkRow() const;
  int getBulkCol() const;
  Point getProgressPoint() const;
};
