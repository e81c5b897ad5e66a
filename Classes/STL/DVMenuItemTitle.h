// A button with a number in a red badge at its upper right corner.
#pragma once

#include <string>

#include "Classes/STL/DVMenuItem.h"
#include "engine/base/Property.h"

class DVMenuItemTitle : public DVMenuItem {
 public:
  static DVMenuItemTitle* createWithFrame(const std::string& normal, const std::string& selected,
                                          Callback<Node*> action, const std::string& disabled = "");
  // Kind 0 has the pictures of DVScale9SpriteMenuItem, any other none.
  static DVMenuItemTitle* createScale9SpriteWithFile(int kind, Size size, Callback<Node*> action);

  PROPERTY(RefPtr<Label>, TitleLabel, nullptr)
  PROPERTY(RefPtr<Sprite>, RedBg, nullptr)

  virtual int getTitleNum() const { return number_; }
  virtual void setTitleNum(int number);  // 0 or less hides the badge

 private:
  int number_ = 0;
};
