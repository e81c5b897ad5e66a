// The door of clouds through which every change of place goes: it closes over the old place, takes that down,
// asks for the next one and opens again. Nothing under it is touched.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/Animation.h"
#include "engine/nodes/Label.h"

class DVLoadingDoor : public Layer {
 public:
  static DVLoadingDoor* creatDoor();
  bool init() override;

  void closeDoor();  // `call` runs 1.2 s later
  void homeDoor();   // closed at once
  void openDoor();   // and gone
  void call();       // takes the old place down and asks for the next, as DvGM describes it
  void callRadar();
  void freeDoor();

  bool touchBegan(Touch* touch) override { return true; }

 private:
  RefPtr<Sprite> clouds_[4];  // front left, front right, back left, back right
  RefPtr<Sprite> figure_;
  RefPtr<Label> label_;
  RefPtr<Animation> animation_;
};
