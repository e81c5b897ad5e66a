// A one-line ticker, 600 x 40 points around its position: the announcements of a bundle pass through it one
// after the other, and then it removes itself.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

struct NewsPiece {
  std::string text;
  Color color = kWhite;
};
std::vector<NewsPiece> newsPieces(const Json::Value& message);  // none for an unknown kind

class DVScrollBar : public Node {
 public:
  // {"d": {id: message, …}, "s": how slowly they pass}
  static DVScrollBar* createWithValue(const Json::Value& bundle);
  bool initwithvalue(const Json::Value& message);

 private:
  void moveaction(float textWidth);
  void fadeoutself();
  void removeself();
  void callbackToGoOn();

  int speed_ = 0;
  Json::Value pendingMessages_;
  RefPtr<Node> strip_, textNode_;
};
