// Where gift codes are typed. It is gone before the server answers.
#pragma once

#include <json/value.h>

#include "Classes/ui/social/TypingPanel.h"

class CDKEYPanel : public TypingPanel {
 public:
  CREATE(CDKEYPanel)
  using TypingPanel::init;
  bool init(const std::string& text);
  static void doCDKEYRequest(const Json::Value& reply);

 private:
  void doConfirmCDKEY();
};
