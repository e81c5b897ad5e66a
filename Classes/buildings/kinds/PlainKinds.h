// The kinds that only stand there.
#pragma once

#include "Classes/buildings/DVBuilding.h"

class DVOrnament : public DVBuilding {};

// These stand on the alliance's base.
class DVAcreditbase : public DVBuilding {};
class DVAherobase : public DVBuilding {};
class DVAhouse : public DVBuilding {};
class DVAmissilebase : public DVBuilding {};
class DVAproducer : public DVBuilding {};
