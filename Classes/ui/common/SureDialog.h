// A yes-or-no question: dialog->setMenuSelector(call(this, &Team::leave)) says what "confirm" does; the other
// buttons only close it. It keeps the target of that call alive, even a window that has closed meanwhile.
#pragma once

#include <string>

#include "Classes/ui/common/DialogBox.h"

class SureDialog : public DialogBox {
 public:
  CREATE(SureDialog)
  using DialogBox::init;
  bool init(const std::string& text);

  PROPERTY(RefPtr<Label>, TipLabel, nullptr)
  Object* getTarget() const { return target_; }
  const Callback<Node*>& getMenuSelector() const { return action_; }
  void setMenuSelector(Callback<Node*> action);
  void doSureMenu(Node* sender);
  void onExit() override;

 private:
  RefPtr<Object> target_;
  Callback<Node*> action_;
};
