/*
 * Hands out one shared instance, whose buff is the neutral factor 1 for any id.
 */
#include "Classes/ui/alliance/AllianceTechInfo.h"

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"

AllianceTechInfo* AllianceTechInfo::shareInstance() { return Singleton<AllianceTechInfo>::get(); }
float AllianceTechInfo::getAllianceBuff(int id) const {
  NOT_BUILT();
  return 1;
}
