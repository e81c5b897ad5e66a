// The guide to features that can be had now: a page of the message centre.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVGuideNode : public Layer {
 public:
  static DVGuideNode* create();
};
