#include "Classes/ui/hero/DVCommandVSTip.h"

#include "engine/base/Log.h"

DVCommandVSTip* DVCommandVSTip::create() {
  NOT_BUILT();
  return nullptr;
}
