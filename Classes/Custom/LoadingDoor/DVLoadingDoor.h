// The door of clouds through which every change of place goes: it closes over the old place, takes that down,
// asks for the next one and opens again. Nothing under it is touched.
#pragma once

#include <array>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Animation.h"
#include "engine/nodes/Label.h"

class DVLoadingDoor : public Layer {
 public:
  static constexpr int kTag = 999;        // of a door that is found again to be opened
  static constexpr int kSnapshotTag = 1;  // of the old place's picture, which goes once the door has closed

  // The closed door behind which the next place is awaited; null when there is none.
  static DVLoadingDoor* waiting();
  static bool standsIn(const Scene* scene);  // closing, closed or opening

  static DVLoadingDoor* creatDoor() { return make<DVLoadingDoor>(); }
  bool init() override;

  void closeDoor();  // `call` runs when it has closed
  void homeDoor();   // closed at once
  void openDoor();   // opens, and removes itself
  void call();       // takes the old place down and asks for the next, as DvGM describes it
  void callRadar();
  void freeDoor();

  bool touchBegan(Touch* touch) override { return true; }

 private:
  void addFigure();
  void showFigure(bool shown);
  void takeDown();
  void route();

  RefPtr<Node> chat_;  // of the old place, until the door has closed: hanging up takes a second
  std::array<RefPtr<Sprite>, 4> clouds_;
  RefPtr<Sprite> figure_;
  RefPtr<Label> label_;
  RefPtr<Animation> animation_;
};
