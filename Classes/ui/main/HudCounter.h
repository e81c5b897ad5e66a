// A number and its bar on the HUD. When the HUD comes on stage both run up to their value; later
// values are shown at once.
#pragma once

#include <cstdint>
#include <optional>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/ProgressBar.h"

class HudCounter : public Node {
 public:
  CREATE(HudCounter)
  using Node::init;
  bool init(Label* label, ProgressBar* bar);

  void set(int value, float percent);
  void onEnter() override;

 private:
  void step();

  RefPtr<Label> label_;
  RefPtr<ProgressBar> bar_;
  std::optional<int> target_;
  float percent_ = 0;
  int64_t shown_ = 0;
};
