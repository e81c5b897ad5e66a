// A node tree as a picture, upright, taken at once (also from inside a callback).
#pragma once

#include "engine/nodes/Sprite.h"

namespace engine {

Sprite* snapshot(Node* node);  // the running scene, usually; as large as the window

}  // namespace engine
