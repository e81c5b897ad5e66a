// The guide to features that can be had now: a page of the message centre, with a card for each. A card's
// button leads straight to the feature.
#pragma once

#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/nodes/TableView.h"

class DVGuideNode : public Layer {
 public:
  // The tags of the cards' buttons.
  enum Feature {
    kBastion = 201,
    kEquipment,
    kMissiles,
    kTransformation,
    kMeleeHero,
    kRangedHero,
    kCommanders
  };

  static bool hasCards();
  CREATE(DVGuideNode)
  bool init() override;
  void doButtonAction(Node* sender);

 private:
  void fillCard(TableCell* cell, int index);

  std::vector<Feature> shown_;
  bool started_ = false;
};
