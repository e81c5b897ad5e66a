// One hero of one base: a fighter whose life is repaired over time, and a commander who lends his strength.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class HeroModel : public Object {};
