#include "Classes/ui/events/DVChestNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/events/DVChestUIController.h"

bool DVChestInfo::init(int page) {
  addText(this, tr("chestScroll_title_" + std::to_string(page)), {0, 110},
          {.size = 28, .color = kPaleYellow, .fit = 740});
  addText(this, tr("chestScroll_content_" + std::to_string(page)), {0, 80},
          {.size = 20, .anchor = {0.5f, 1}, .box = {770, 0}, .align = Align::Left});
  return true;
}

bool DVChestNode::init() {
  constexpr float kPageWidth = 960;
  Menu* menu = addMenu(this, priority::kScrollView, 5);
  left_ = addButton(menu, {"UI/factory/Btn_left.png"}, "", {60, 430}, call(this, &DVChestNode::leftMoveLeft));
  right_ =
      addButton(menu, {"UI/factory/Btn_right.png"}, "", {900, 430}, call(this, &DVChestNode::leftMoveRight));
  pages_ = DVScrollLayer::create(kPageWidth, kPages, Size{920, 570}, Point{20, 0});
  pages_->setTarget(this, this);
  add(pages_, 1);
  for (int page = 1; page <= kPages; ++page) {
    DVChestInfo* info = DVChestInfo::create(page);
    info->setPosition(460 + kPageWidth * static_cast<float>(page - 1), 350);
    pages_->add(info);
  }
  return true;
}

void DVChestNode::setContainAtId(int page) {
  pages_->setCurContain(page);
  showLeftRightArrowWithId(page);
}

void DVChestNode::showLeftRightArrowWithId(int page) {
  left_->setVisible(page != 1);
  right_->setVisible(page != kPages);
}

void DVChestNode::pageChanged(Node*) {
  showLeftRightArrowWithId(pages_->getCurrentPage());
  if (DVChestUIController* window = DVChestUIController::shared())
    window->setSelectPoint(pages_->getCurrentPage());
  enableArrows(false);
  scheduleOnce(call(this, &DVChestNode::resetArrowItem), 1);
}

void DVChestNode::enableArrows(bool enabled) {
  left_->setEnabled(enabled);
  right_->setEnabled(enabled);
}
