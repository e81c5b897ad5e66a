// Base of the small panels that ask for one word: a title, a prompt and a field.
#pragma once

#include <string>

#include "Classes/ui/common/DVUIController.h"
#include "engine/nodes/EditBox.h"

class TypingPanel : public DVUIController {
 protected:
  void initTyping(const std::string& title, const std::string& prompt, const std::string& text, float fieldY);

  RefPtr<Label> prompt_;
  RefPtr<EditBox> field_;
};
