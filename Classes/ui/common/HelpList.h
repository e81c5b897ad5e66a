// A scrolling list of numbered texts: "PREFIX1", "PREFIX2" … The help windows differ in the measures only.
#pragma once

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/core/Prelude.h"

// Lines a text takes when `limit` bytes fit into one, by a rough count.
int getLineCount(const std::string& text, int limit);

class HelpList : public Layer {
 public:
  struct Look {
    Rect place;
    float text;     // width of a paragraph
    float box = 0;  // width of the box around it; 0 = none
    int limit = 0;  // getLineCount's, for the height of the box
  };
  CREATE(HelpList)
  using Layer::init;
  bool init(const std::string& prefix, int count, const Look& look);

 private:
  void fillRow(TableCell* cell, int row);

  Look look_;
  std::vector<std::string> texts_;
  std::vector<Size> sizes_;
};

// The lists of the help centre and of the small help pop-up.
class DVHelpNode : public HelpList {
 public:
  static DVHelpNode* create(const std::string& contentKey, int count);
};
class DVHelpInfoNode : public HelpList {
 public:
  static DVHelpInfoNode* create(const std::string& contentKey, int count);
};
