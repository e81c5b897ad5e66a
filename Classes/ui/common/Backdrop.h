// A field with the skyline at its foot, for windows that hold little: a question, a form, a few bars.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

void addBackdrop(Node* parent, const Rect& place, int z = 0);
