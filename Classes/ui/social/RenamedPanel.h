// A new name for the player: free the first time, then for a card or for gold. One press checks the name, a
// second one confirms it.
#pragma once

#include "Classes/ui/social/TypingPanel.h"

class RenamedPanel : public TypingPanel {
 public:
  CREATE(RenamedPanel)
  using TypingPanel::init;
  bool init(const std::string& name);

 private:
  void addOffer();
  void doChangeNameWarning();  // checks, and asks
  void doConfirmChangeName();

  RefPtr<Node> offer_;  // what it costs, and its button
};
