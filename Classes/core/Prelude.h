// The engine's words are the game's everyday words.
#pragma once

namespace engine {}
using namespace engine;  // NOLINT
