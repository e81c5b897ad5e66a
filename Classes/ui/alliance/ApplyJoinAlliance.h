// Applies to an alliance {"id", "name", "pic"}, with a few words. It goes to hud::kApplication.
#pragma once

#include <json/value.h>

#include "Classes/ui/alliance/WordsDialog.h"

class ApplyJoinAlliance : public WordsDialog, public EditDelegate {
 public:
  CREATE(ApplyJoinAlliance)
  using WordsDialog::init;
  bool init(const Json::Value& alliance, Object* listener);
  void editBegan(EditBox* field) override;

 private:
  void send(std::string words) override;

  WeakPtr<Object> listener_;
  int allianceId_ = 0;
  std::string name_;
  bool untouched_ = true;
};
