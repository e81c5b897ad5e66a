// A tab: a title on a stretched background, an attention mark for something new inside, and a "hot" mark for
// a running activity. The open tab is the disabled one: green, with a white title.
#pragma once

#include <string>

#include "Classes/STL/DVLabel.h"
#include "Classes/STL/DVMenuItem.h"

class DVAttentionMenuItem : public DVMenuItem {
 public:
  static DVAttentionMenuItem* createWithTitle(const std::string& title, Callback<Node*> action = {});
  bool initWithTitle(const std::string& title, Callback<Node*> action);

  void setIsShowAttention(bool shown);
  void setIsShowAttentionHot(bool shown);
  void setEnabled(bool enabled) override;
  virtual bool getIsShow() const { return showsAttention_; }
  virtual DVLabel* getTitleLabel() const { return title_; }

 private:
  RefPtr<DVLabel> title_;
  RefPtr<Sprite> attention_, hot_;
  bool showsAttention_ = false;
};
