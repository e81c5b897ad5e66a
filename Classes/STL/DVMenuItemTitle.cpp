#include "Classes/STL/DVMenuItemTitle.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"

DVMenuItemTitle* DVMenuItemTitle::createWithFrame(const std::string& normal, const std::string& selected,
                                                  Callback<Node*> action, const std::string& disabled) {
  if (normal.empty()) return nullptr;
  return make<DVMenuItemTitle>(makePicture(normal), makePicture(selected), makePicture(disabled),
                               std::move(action));
}

DVMenuItemTitle* DVMenuItemTitle::createScale9SpriteWithFile(int kind, Size size, Callback<Node*> action) {
  if (kind != 0) return make<DVMenuItemTitle>(nullptr, nullptr, nullptr, std::move(action));
  return make<DVMenuItemTitle>(makeFrame(Style::Tab, size), makeFrame(Style::TabOpen, size),
                               makeFrame(Style::TabOpen, size), std::move(action));
}

void DVMenuItemTitle::setTitleNum(int number) {
  const bool wide = width() > 120;
  const Point corner{width() - 5, height() - 5};
  if (!RedBg_) {
    RedBg_ = wide ? addIcon(this, "numberBackground.png", corner)
                  : addIcon(this, "numberBackground.png", {width(), height() + 4}, {.anchor = {1, 1}});
  }
  if (!TitleLabel_)
    TitleLabel_ =
        addText(this, "", wide ? corner : Point{width() - 15, height() - 9.7f}, {.size = 16, .z = 2});
  number_ = std::max(number, 0);
  TitleLabel_->setText(number_ > 0 ? amountText(number_) : "");
  if (RedBg_) RedBg_->setVisible(number_ > 0);
}
