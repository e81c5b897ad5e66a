// The arena's small boards: what a reward box holds, and the purchase of challenges, of the cool-down's end,
// or of both. Gold is taken at once; the arena hears the reply.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/STL/DVLabel.h"
#include "Classes/ui/common/ModalWindow.h"
#include "Classes/ui/events/arena/ArenaRankingUICtrol.h"

class DetailsUIBoard : public ModalWindow {
 public:
  static DetailsUIBoard* createUIArenaRankingBox(int number, const Json::Value& box);
  static DetailsUIBoard* createUIArenaBuyNum(const Json::Value& vipinfo);
  static DetailsUIBoard* createUIArenaBuyCD(const Json::Value& basic);
  static DetailsUIBoard* createUIArenaBuyNumAndCD(const Json::Value& basic);
  static int restPrice(const Json::Value& basic);
  static void buyRest();  // for what its end costs now

  void touchEnded(Touch* touch) override;

 private:
  static DetailsUIBoard* framed();
  static DetailsUIBoard* question(const std::string& text, int price, void (DetailsUIBoard::*buy)());
  void addLimits(const Json::Value& vipinfo);
  void showCount();
  void step(Node* button);
  bool isCanBuyGood(int price, int later = 0);  // takes the price and closes the board
  static void order(ArenaRequest request, int value, int price);
  void buyFights();
  void onItemArenaBuyCD();
  void onItemArenaBuyNumAndCD();

  RefPtr<Node> background_;
  RefPtr<DVLabel> NumRF_, PriceRF_;
  int count_ = 1, most_ = 1, price_ = 0;
  int fightPrice_ = 0;  // its share of a price for both
  bool onlyTells_ = false;
};
