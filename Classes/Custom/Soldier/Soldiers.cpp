#include "Classes/Custom/Soldier/Soldiers.h"

void Soldiers::disposeAll() {}
