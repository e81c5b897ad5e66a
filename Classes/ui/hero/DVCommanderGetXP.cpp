#include "Classes/ui/hero/DVCommanderGetXP.h"

#include "engine/base/Log.h"

DVCommanderGetXP* DVCommanderGetXP::cteate(int xp) {
  NOT_BUILT();
  return nullptr;
}
