#include "Classes/ui/hero/HeroAttNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

HeroAttNode* HeroAttNode::shared() { return OpenWindow<HeroAttNode>::shared(); }
HeroModel* HeroAttNode::getHero() const {
  NOT_BUILT();
  return nullptr;
}
void HeroAttNode::closeNode() { NOT_BUILT(); }
void HeroAttNode::doGoBack(Node* sender) { NOT_BUILT(); }
void HeroAttNode::setCurType(int type) { NOT_BUILT(); }

HeroAttNode* HeroAttNode::create(HeroModel* hero, int type) {
  NOT_BUILT();
  return {};
}
