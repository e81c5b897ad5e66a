// A page of notices, the newest first, each in a box with its title.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/core/Prelude.h"

class DVNoticeNode : public Layer {
 public:
  CREATE(DVNoticeNode)
  static DVNoticeNode* createWithJson(const Json::Value& notices) { return create(notices); }
  bool init() override;                   // the server's own
  bool init(const Json::Value& notices);  // {"d": {key: {"title", "c"}}}
  static int getLineCount(const std::string& text);

 protected:
  // `foot`: the room that a row keeps free below its text.
  bool initList(const Json::Value& notices, float foot);
  virtual void fillRow(TableCell* row, int index);

  std::vector<Json::Value> entries_;  // as they are shown
  WeakPtr<ListView> list_;

 private:
  float foot_ = 0;
};
