#include "Classes/ui/events/DVGuideNode.h"

#include "engine/base/Log.h"

DVGuideNode* DVGuideNode::create() {
  NOT_BUILT();
  return {};
}
