// The main HUD of the own base: the account's values and the way into every screen.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"
#include <json/value.h>

class DVProducer;

class MainUICtrl : public Layer {
 public:
  static MainUICtrl* shareMainUICtrl();
  static MainUICtrl* create();
  void setUserName(const std::string& name);
  void setUserGold(int gold);
  void setCredit(int credit);
  void setRa(int amount, float percent);
  void setRb(int amount, float percent);
  void setRc(int amount, float percent);
  void setMaxRa(int cap);
  void setMaxRb(int cap);
  void setMaxRc(int cap);
  void setLevelPercentAndXp(int level, float percent, int xp);
  void setLevelIconType(const std::string& type);
  void setWarPoint(int points);
  void setWordAmount(int amount);
  void setVipLevel(int level);
  void setWorkers();
  void setProtect(int endTime);
  void setMessageCenter();
  void setAchievementTitleNumber();
  void setShopMsg(int count);
  void showFullResByName(const std::string& name);
  void showCollectTipsByResName(int amount, DVProducer* producer, bool withVip);
  void showCollectTipsByTom(int amount, Node* stone);
  void setSignInItemVisible();
  void jumpShopWithInfo(int tab, const std::string& itemName);
  void msgCenterMenuWithId(int tab);
  void battleFieldMenu();
  void buildMenu();
  void doRankingMenu();
  void smithyMenu();
  void settingMenu();
  void achievementMenu();
  void msgCenterMenu();
  void showBattleReprot();
  void jumpBuyResourceRa();
  void jumpBuyResourceRb();
  void jumpShop();
  void jumpShopWithWorker();
  void setFirstDoubleItemVisible(bool visible);
  void showBeAttacked(const Json::Value& log);
  void setEventOption(bool visible);
  void setisLackSoiders(int shown);
  void setisLackStorage(int shown);
};
