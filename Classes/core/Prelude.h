// Lets the game use the engine's names without `engine::`.
#pragma once

namespace engine {}
using namespace engine;  // NOLINT
