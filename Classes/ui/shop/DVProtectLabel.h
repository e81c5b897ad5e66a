// The two lines on a shield's card: how long it rests after a use, or how long it still does.
#pragma once

#include "Classes/STL/DVLabel.h"

class DVProtectLabel : public Node {
 public:
  CREATE(DVProtectLabel)
  bool init() override;

  PROPERTY(float, Hours, 0)
  PROPERTY(int, RTime, -1)  // seconds left; below 1 it does not rest
  PROPERTY(std::string, Name, "")

  void setTitleLabel(const std::string& text) { title_->setText(text); }
  void setTextLabel(const std::string& text) { text_->setText(text); }
  void showWait(int seconds);  // sets RTime and both lines

 private:
  WeakPtr<DVLabel> title_, text_;
};
