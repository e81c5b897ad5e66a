// The game as the engine knows it: starts it, and takes it to the background and back.
#pragma once

#include "engine/scene/Application.h"

class DovraneApp : public engine::Application {
 public:
  bool launched() override;
  void enteredBackground() override;
  void enteringForeground() override;

  // Three splash pictures, each leading to the next and the last to the loading scene. No edition starts with
  // them at present.
  static void load0();
  static void load();
  static void load2();

 private:
  static void doLogin();  // the loading scene
};
