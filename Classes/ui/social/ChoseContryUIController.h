// The choice between two countries. The server keeps it, and the game starts again.
#pragma once

#include "Classes/ui/common/DVUIController.h"
#include "engine/nodes/Sprite.h"

class ChoseContryUIController : public DVUIController {
 public:
  CREATE(ChoseContryUIController)
  static ChoseContryUIController* pushLayerToScene();  // over a still picture of the scene
  bool init() override;

 private:
  // The first button stands beside country 2's name, the second beside country 1's.
  void choseContryOne(Node* sender) { choose(2); }
  void choseContryTwo(Node* sender) { choose(1); }
  void choose(int country);
  void chouse(Node* sender);
  void restartWhenSent();

  RefPtr<Sprite> one_, two_;
  WeakPtr<Menu> buttons_;
  int country_ = 2;
};
