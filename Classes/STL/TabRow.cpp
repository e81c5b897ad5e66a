/*
 * Updates all tabs on each selection, so an index that fits none, such as -1, enables every button
 * and hides every page.
 */
#include "Classes/STL/TabRow.h"

void TabRow::select(int index) {
  selected_ = index;
  for (int i = 0; i < std::ssize(tabs_); ++i) {
    if (tabs_[i].button) tabs_[i].button->setEnabled(i != index);
    if (tabs_[i].page) tabs_[i].page->setVisible(i == index);
  }
}

int TabRow::indexOf(const Node* button) const {
  for (int i = 0; i < std::ssize(tabs_); ++i)
    if (button && tabs_[i].button.get() == button) return i;
  return -1;
}
