#include "Classes/STL/ClaimButton.h"

void ClaimButton::setState(Claim state) {
  static constexpr const char* kTexts[] = {"getAward", "getAward", "alreadyGetAward", "alreadyOverdue"};
  state_ = state;
  setEnabled(state == Claim::Claimable);
  if (text_) text_->removeFromParent();
  text_ = addButtonText(this, tr(kTexts[static_cast<int>(state)]), 22);
}

ClaimButton* addClaimButton(Node* parent, Claim state, Point place, Callback<Node*> action,
                            const ButtonPlace& more) {
  auto* button = make<ClaimButton>(makePicture(kLitButton.normal), nullptr, makePicture(kLitButton.disabled),
                                   std::move(action));
  button->setState(state);
  addButton(parent, button, place, more);
  return button;
}
