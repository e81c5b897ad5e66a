// What finds room at home: full storages take no more.
#pragma once

#include <string>

#include "Classes/core/Resource.h"

int roomAtHome(Resource resource);
// How much more of a reward the own base can take; INT_MAX of all but resources ("resource.ra").
int roomForReward(const std::string& key);
