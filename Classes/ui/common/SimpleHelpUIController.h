// A help window of plain paragraphs, "PREFIX1" …, with a title.
#pragma once

#include <string>

#include "Classes/ui/common/DVUIController.h"

class SimpleHelpUIController : public DVUIController {
 public:
  CREATE(SimpleHelpUIController)
  using DVUIController::init;
  virtual bool init(const std::string& titleKey, const std::string& contentPrefix, int count);

 protected:
  bool initParagraphs(const std::string& prefix, int count);
};

// The same with its title given later, and lines "KEY_helpcontent_1" …
class HelpTextUIController : public SimpleHelpUIController {
 public:
  CREATE(HelpTextUIController)
  using SimpleHelpUIController::init;
  bool init(const std::string& contentKey, int count) {
    return initParagraphs(contentKey + "_helpcontent_", count);
  }
  void createHelpTitle(const std::string& text) { addTitle(text); }
};
