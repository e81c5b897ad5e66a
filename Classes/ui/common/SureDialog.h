// A yes-or-no question: dialog->setMenuSelector(call(this, &Team::leave)) says what "confirm" does; the other
// buttons only close it. Nothing happens when whom it was for has gone.
#pragma once

#include <string>

#include "Classes/ui/common/DialogBox.h"

class SureDialog : public DialogBox {
 public:
  CREATE(SureDialog)
  using DialogBox::init;
  bool init(const std::string& text);

  PROPERTY(RefPtr<Label>, TipLabel, nullptr)
  PROPERTY(Callback<Node*>, MenuSelector, {})
  void doSureMenu(Node* sender);
};
