// Bars, count-downs, bubbles and counts drawn over buildings and units. Each is a child of the node that it
// describes and is found again by its tag; the system itself keeps nothing.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/scene/Node.h"

class DVBox;
class DVHouse;
class DVProducer;

class DVTipsSystem : public Object {
 public:
  enum Tag {
    kSoldierViewTag = 10,
    kBarBottomTag = 10273700,
    kBarTag = 10273701,
    kFullTag = 10273702,
    kCollectTag = 10273704,  // a producer's or a chest's
    kCountDownTag = 10273705,
    kBarTopTag = 10273706,
    kHeroCountDownTag = 10273708,
  };

  // --- Bars: "build", "buildlife", "soldierlife", "heroupgrade" or "herorepair"; a node has one at a time
  void progressTimerByNode(Node* node, const std::string& kind, Point point);
  bool isHaveProgressTipsByNode(const Node* node) const;
  void setPercentWithNode(Node* node, float percent);
  float getPercentWithNode(const Node* node) const;
  void setCountDownWithNode(Node* node, int seconds);
  void setHeroUpCountDownWithNode(Node* node, int seconds);
  void freeProgressWithNode(Node* node);

  // --- Bubbles that collect when they are tapped; on the own base only
  void collectTipsWithBuilding(DVProducer* producer);
  void fullTipsWithBuilding(DVProducer* producer);
  void freeCollectTipsWithBuilding(Node* producer) { producer->remove(kCollectTag); }
  void freeFullTipsWithBuilding(Node* producer) { producer->remove(kFullTag); }
  void collectBoxTipsWithBuilding(DVBox* chest);
  void freeCollectBoxTipsWithBuilding(Node* chest) { chest->remove(kCollectTag); }
  void CollectTip(Node* item);
  void CollectBoxTip(Node* item);

  // --- Who lives in the houses of the base shown
  void soldierTipsWithBuilding();  // moves the whole army in anew
  void showSoldierTips();
  Node* getSoldierViewContainerLayer(const DVHouse* house) const;
  template <class Kind>
  static void sortBuildings(std::vector<Kind*>& buildings) {
    std::ranges::stable_sort(buildings, {}, &Kind::getBid);
  }
};

DVTipsSystem* mapTips();  // the one that DvGM keeps
