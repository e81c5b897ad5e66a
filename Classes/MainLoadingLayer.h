// The first scene of the game, and the scene of every reload: checks for an update, then loads the own base
// behind a picture with a bar that the base's body drives to 100 per cent.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class MainLoadingLayer : public Layer {
 public:
  static Scene* scene();
  static Scene* scene(const std::string& pid, const std::string& mid, bool chooseServer = false);
  static MainLoadingLayer* instance();  // null while nothing is loading
  static void setLoadingProgress(float percent);

  void startDowloadingNewContent();
};
