// Asks the alliance for troops, with a few words.
#pragma once

#include "Classes/ui/alliance/WordsDialog.h"

class ApplyAllianceSoldier : public WordsDialog {
 public:
  CREATE(ApplyAllianceSoldier)
  bool init() override;
  PROPERTY(WeakPtr<Object>, Target, nullptr)
  static void askAlliance(std::string words);
  static void noteCall(int second);  // the next one has to wait from then on; 0: not at all

 private:
  void send(std::string words) override { askAlliance(std::move(words)); }
};
