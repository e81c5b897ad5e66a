/*
 * Follows a touch over a set of weakly held icons: its start notes the icon under the finger, its
 * moves decide whether it has become a drag, and its end looks the icon up again before calling
 * back.
 */
#include "Classes/STL/IconGrid.h"

#include "Classes/STL/Widgets.h"

namespace {

constexpr float kTapReach = 50;

}  // namespace

bool IconGrid::init(Size view, Callback<Node*> iconTapped) {
  iconTapped_ = std::move(iconTapped);
  return DVScrollView::init(view);
}

void IconGrid::addItem(Node* icon, int z) {
  // Icons deleted elsewhere leave null entries, which would otherwise pile up.
  std::erase(icons_, nullptr);
  icons_.emplace_back(icon);
  add(icon, z);
}

std::vector<Node*> IconGrid::items() const {
  std::vector<Node*> there;
  for (Node* icon : icons_)
    if (icon && icon->parent()) there.push_back(icon);
  return there;
}

Node* IconGrid::iconAt(Point world) const {
  for (Node* icon : items())
    if (icon->contains(world) && icon->reachable(world)) return icon;
  return nullptr;
}

bool IconGrid::touchBegan(Touch* touch) {
  if (!DVScrollView::touchBegan(touch)) return false;
  noteScreenAction();
  touched_ = iconAt(touch->location);
  dragged_ = false;
  return true;
}

void IconGrid::touchMoved(Touch* touch) {
  // Once set it stays set, so a finger that returns to its start does not tap.
  dragged_ |= dragLength(touch->location - touch->start) >= kTapReach;
  if (dragged_) DVScrollView::touchMoved(touch);
}

void IconGrid::touchEnded(Touch* touch) {
  if (!follows(touch)) return;
  DVScrollView::touchEnded(touch);
  if (!dragged_ && touched_ && touched_ == iconAt(touch->location)) iconTapped_(touched_);
}
