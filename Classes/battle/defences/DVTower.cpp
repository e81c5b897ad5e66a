#include "Classes/battle/defences/DVTower.h"
