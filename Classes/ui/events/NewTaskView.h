// The tutorial: an overlay that leads a new player through the game, step by step.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class NewTaskView : public Layer {
 public:
  static NewTaskView* create();
  void initByTaskName(const std::string& name);
};
