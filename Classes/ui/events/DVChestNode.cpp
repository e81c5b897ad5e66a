/*
 * Sets up the pager with the chest event's pages and reports each change of page to the chest
 * window, which moves its lights.
 */
#include "Classes/ui/events/DVChestNode.h"

#include "Classes/ui/events/DVChestUIController.h"

bool DVChestNode::init() {
  initPager({.arrows = 430, .pages = 350, .view = 570}, [](int page) { return DVChestInfo::create(page); });
  return true;
}

void DVChestNode::pageChanged(Node* sender) {
  PhasePager::pageChanged(sender);
  if (DVChestUIController* window = DVChestUIController::shared())
    window->setSelectPoint(getScrollLayer()->getCurrentPage());
}
