#include "Classes/Custom/Soldier/Soldiers.h"

#include "engine/base/Log.h"

void Soldiers::disposeAll() { NOT_BUILT(); }
