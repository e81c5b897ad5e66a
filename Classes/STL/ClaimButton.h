// The button of a reward. Only while the reward can be claimed is it lit, and does it take a tap:
//
//   claim_ = addClaimButton(row, Claim::Claimable, {815, 60}, call(this, &Awards::claim));
//   void Awards::claim(Node*) { claim_->setState(Claim::Claimed); … }
#pragma once

#include "Classes/STL/Widgets.h"

enum class Claim { NotYet, Claimable, Claimed, Overdue };

class ClaimButton : public DVMenuItem {
 public:
  void setState(Claim state);
  Claim state() const { return state_; }

 private:
  Claim state_ = Claim::NotYet;
  WeakPtr<Node> text_;
};

ClaimButton* addClaimButton(Node* parent, Claim state, Point place, Callback<Node*> action,
                            const ButtonPlace& more = {});
