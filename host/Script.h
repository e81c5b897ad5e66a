// An input script: lines of `wait SECONDS`, `tap X Y`, `drag X1 Y1 X2 Y2 SECONDS`, `pinch X1 Y1 X2 Y2 FACTOR
// SECONDS`, `type TEXT`, `shot FILE.png`, `pause`, `resume`, `quit`, in design points with the origin at the
// lower left. Empty lines and those that begin with "#" count for nothing.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace host {

// What a line comes down to: input that takes no time, and frames that run.
struct Step {
  enum class Kind { Frames, Down, Move, Up, Type, Shot, Pause, Resume, Quit };

  Kind kind;
  int number = 0;         // of frames, or the finger
  engine::Point where{};  // of a finger
  std::string text{};     // typed, or the file of a shot
};

constexpr double kFrameSeconds = 1.0 / 60;

// Nothing, and a message with the number of the line, when a line is not understood.
std::optional<std::vector<Step>> readScript(std::string_view text, std::string& fault);

}  // namespace host
