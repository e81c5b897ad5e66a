// How aptitudes, grades and a rise of them look on every screen.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

Color gradeColor(int aptitude);       // or quality, 1 to 4: green, blue, purple, orange; white for any other
std::string gradePicture(int grade);  // of a troop, 1 to 5: the letters d, c, b, a, s

// Rays that grow, turn once in that time, fade and go.
void addRay(Node* parent, Point place, float turnSeconds, int z, int tag = -1);
