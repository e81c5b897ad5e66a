/*
 * The bag is a paged grid of icon cells that are made once and refilled whenever the pieces
 * change. A touch passes through touchBegan, touchMoved and touchEnded, which share touchedCell_
 * and dragging_ to tell a tap from a drag. A tap shows the card owned by the listening page,
 * beside the tapped cell; a drag or a touch on an empty place hides it.
 */
#include "Classes/ui/army/smithy/DVEquipScroll.h"

#include <algorithm>

#include "Classes/core/DVUIConfig.h"
#include "Classes/core/items/EquipmentModel.h"
#include "Classes/ui/army/smithy/DVEquipIcon.h"
#include "Classes/ui/army/smithy/EquipPage.h"

namespace {

constexpr Rect kView{484, 60, 440, 483};
constexpr int kColumns = 4, kPitch = 112;
constexpr float kTapReach = 50;

}  // namespace

bool DVEquipScroll::init(EquipPage* listener, float pageWidth, int pageCount) {
  if (!DVScrollLayer::init(pageWidth, pageCount, kView.size(), kView.origin())) return false;
  listener_ = listener;
  for (int i = 0; i < pageCount * kCellsAPage; ++i) {
    // With pages 450 wide, cell 17 is on page 1, row 1, column 1, so it lies at x 450 + 50 + 112 =
    // 612 and y 388 - 112 = 276.
    const int page = i / kCellsAPage, row = i % kCellsAPage / kColumns, column = i % kColumns;
    DVEquipIcon* cell = DVEquipIcon::create("", "");
    cell->setPosition(pageWidth * static_cast<float>(page) + static_cast<float>(50 + kPitch * column),
                      static_cast<float>(388 - kPitch * row));
    add(cell, 1, kFirstCellTag + i);
    cells_.emplace_back(cell);
  }
  return true;
}

void DVEquipScroll::refreshWithInfo(const outfit::Pieces& usable, const outfit::Pieces& unusable) {
  outfit::Pieces pieces = usable;
  pieces.insert(pieces.end(), unusable.begin(), unusable.end());
  // Cuts off what has no cell, the unusable pieces first, or pads with null so that leftover cells
  // are shown without a piece.
  pieces.resize(cells_.size());
  for (size_t i = 0; i < cells_.size(); ++i) {
    cells_[i]->show(pieces[i]);
    if (pieces[i]) cells_[i]->setIsEquipEnable(i < usable.size());
  }
}

DVEquipIcon* DVEquipScroll::getTouchedEquipIconOnPoint(Point world) const {
  for (DVEquipIcon* cell : cells_)
    if (cell->contains(world) && !cell->getEId().empty()) return cell;
  return nullptr;
}

bool DVEquipScroll::touchBegan(Touch* touch) {
  if (!DVScrollLayer::touchBegan(touch)) {
    dismissTip();
    return false;
  }
  touchedCell_ = getTouchedEquipIconOnPoint(touch->location);
  dragging_ = false;
  return true;
}

void DVEquipScroll::touchMoved(Touch* touch) {
  // Once the finger has been 50 from its start the touch stays a drag, even if it comes back.
  // Smaller movements are swallowed, so a shaky tap still counts as one.
  dragging_ |= touch->start.distance(touch->location) >= kTapReach;
  if (!dragging_) return;
  touchedCell_ = nullptr;
  DVScrollLayer::touchMoved(touch);
}

void DVEquipScroll::touchEnded(Touch* touch) {
  DVScrollLayer::touchEnded(touch);
  const DVEquipIcon* cell = getTouchedEquipIconOnPoint(touch->location);
  if (!cell || !touchedCell_) return dismissTip();
  // A release on another piece, less than 50 away, changes nothing.
  if (cell != touchedCell_.get()) return;
  doLongTouch();
  tellEquipmentGuide();
}

void DVEquipScroll::doLongTouch() {
  DVEquipTips* tip = listener_->getTip();
  tip->setInfoWithInfo(json::toInt(touchedCell_->getEId()),
                       touchedCell_->getIsEquipEnable() ? kEquipTipWear : kEquipTipUnfit);
  // Cells are placed along the whole strip, so the pages before the current one are subtracted: on
  // the second page, x 612 becomes 162. The card's right edge then meets the cell's left edge.
  const Point onPage =
      touchedCell_->position() - Point{getWidth() * static_cast<float>(getCurrentPage() - 1), 0};
  tip->showAt(kView.origin() + Point{onPage.x - touchedCell_->width() / 2, std::max(onPage.y, 320.0f)});
}

void DVEquipScroll::dismissTip() { listener_->getTip()->setVisible(false); }
