/*
 * Lays four pages side by side in a scroll layer, with an arrow button for each direction.
 * `initPager` makes the arrows and the layer, so it must run before the other calls, which use
 * them. Turning a page comes back through `pageChanged`, which fits the arrows to the new page and
 * lets them rest for a moment.
 */
#include "Classes/ui/common/PhasePager.h"

#include "Classes/STL/Widgets.h"

namespace {
constexpr int kPagesTag = 1111, kPageTags = 5000;
constexpr float kArrowsRest = 1;  // seconds
}  // namespace

bool PhasePage::initPage(const std::string& titleKey, const std::string& textKey, int page) {
  const std::string number = std::to_string(page);
  addLabel(this, tr(titleKey + number), {0, 110}, {.size = 28, .color = kPaleYellow, .fit = 740});
  addText(this, tr(textKey + number), {0, 80},
          {.size = 20, .anchor = kTopMiddle, .box = {770, 0}, .align = Align::Left});
  return true;
}

void PhasePager::initPager(const Heights& heights, const std::function<Node*(int page)>& makePage) {
  Menu* menu = addMenu(this, priority::kScrollView, 5);
  left_ = addButton(menu, {"UI/factory/Btn_left.png"}, "", {60, heights.arrows},
                    call(this, &PhasePager::leftMoveLeft));
  right_ = addButton(menu, {"UI/factory/Btn_right.png"}, "", {900, heights.arrows},
                     call(this, &PhasePager::leftMoveRight));
  pages_ = DVScrollLayer::create(kDesignArea.width, kPages, Size{920, heights.view}, Point{20, 0});
  pages_->setTarget(this, this);
  add(pages_, 1, kPagesTag);
  for (int number = 1; number <= kPages; ++number) {
    Node* page = makePage(number);
    // 460 is the middle of the 920 wide view; each further page stands one design width to the
    // right, so page 3 is at 460 plus two widths.
    page->setPosition(460 + kDesignArea.width * static_cast<float>(number - 1), heights.pages);
    pages_->add(page, 0, kPageTags + number);
  }
}

void PhasePager::setContainAtId(int page) {
  pages_->setCurContain(page);
  showLeftRightArrowWithId(page);
}

// Pages count from 1: the left arrow is hidden on page 1, the right one on page 4.
void PhasePager::showLeftRightArrowWithId(int page) {
  left_->setVisible(page != 1);
  right_->setVisible(page != kPages);
}

void PhasePager::pageChanged(Node* sender) {
  showLeftRightArrowWithId(pages_->getCurrentPage());
  // Disabled arrows come back only through the scheduled `resetArrowItem`, so the two steps belong
  // together.
  enableArrows(false);
  scheduleOnce(call(this, &PhasePager::resetArrowItem), kArrowsRest);
}

void PhasePager::enableArrows(bool enabled) {
  left_->setEnabled(enabled);
  right_->setEnabled(enabled);
}
