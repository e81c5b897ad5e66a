#include "Classes/ui/hero/HeroItemNode.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

HeroItemNode* HeroItemNode::shared() { return OpenWindow<HeroItemNode>::shared(); }
HeroModel* HeroItemNode::getHero() const {
  NOT_BUILT();
  return nullptr;
}
void HeroItemNode::closeMenu(Node* sender) { NOT_BUILT(); }
HeroItemNode* HeroItemNode::create(HeroModel* hero, int points) {
  NOT_BUILT();
  return {};
}
