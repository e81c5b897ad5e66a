#include "Classes/STL/DVAttentionMenuItem.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"

DVAttentionMenuItem* DVAttentionMenuItem::createWithTitle(const std::string& title, Callback<Node*> action) {
  auto* tab = ReleasePool::add(new DVAttentionMenuItem);
  return tab->initWithTitle(title, std::move(action)) ? tab : nullptr;
}

bool DVAttentionMenuItem::initWithTitle(const std::string& title, Callback<Node*> action) {
  title_ = addLabel(this, title, {}, {.color = kPaleBlue});
  const Size size{std::max(140.0f, title_->width() + 40), std::max(48.0f, title_->height())};
  init(makeFrame(Style::Tab, size), makeFrame(Style::TabOpen, size), makeFrame(Style::TabOpen, size),
       std::move(action));

  attention_ = addIcon(this, "attention_icon.png", {size.width - 10, size.height / 2}, {.z = 2});
  hot_ = addIcon(this, "UI/activityIcon.png", {0, size.height - 5}, {.z = 2});
  setIsShowAttention(false);
  setIsShowAttentionHot(false);
  title_->Node::setPosition({size.width / 2 - 4, size.height / 2});
  return true;
}

void DVAttentionMenuItem::setIsShowAttention(bool shown) {
  showsAttention_ = shown;
  if (attention_) attention_->setVisible(shown);
}

void DVAttentionMenuItem::setIsShowAttentionHot(bool shown) {
  if (hot_) hot_->setVisible(shown);
}

void DVAttentionMenuItem::setEnabled(bool enabled) {
  DVMenuItem::setEnabled(enabled);
  title_->setColor(enabled ? kPaleBlue : kWhite);
}
