#include "Classes/map/GameBackground.h"

#include "engine/base/Log.h"

GameBackground* GameBackground::create() {
  NOT_BUILT();
  return {};
}
