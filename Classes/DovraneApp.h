// The game as the engine knows it: starts it, and takes it to the background and back.
#pragma once

#include "engine/scene/Application.h"

class DovraneApp : public engine::Application {
 public:
  bool launched() override;
  void enteredBackground() override;
  void enteringForeground() override;

 private:
  void doLogin();  // the first scene
};
