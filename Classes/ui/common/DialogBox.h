// Base of the small windows that tell or ask something: a frame in the middle of the screen with a message,
// whose lines are about equally long.
#pragma once

#include <string>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/ModalWindow.h"

class DialogBox : public ModalWindow {
 protected:
  static constexpr Size kFrame{688, 433};

  Label* initFrame(const std::string& message);  // returns the message's label
  void keepFieldAbove(float top);                // of an answer that stands higher than usual
  // `parent` is the frame, or a menu in it.
  DVMenuItem* addCloseButton(Node* parent);

  RefPtr<NineSlice> frame_;
  WeakPtr<Node> crest_;  // stands where a title would

 private:
  void addField(float bottom);
  WeakPtr<Node> field_;  // behind the message
};
