// The HUD over the own base, the alliance base and the war map: the account's values, the way into every
// screen, and the parent of what these open (HudSlots.h). It takes no touch itself. Each topic has a
// source of its own.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/main/HudSlots.h"

class BuildingOpUICtrl;
class DVBuilding;
class DVMenuItem;
class DVMenuItemTitle;
class HudCounter;

class MainUICtrl : public DVUIController {
 public:
  static MainUICtrl* shareMainUICtrl();  // null in a battle and while loading
  CREATE(MainUICtrl)
  MainUICtrl();
  ~MainUICtrl() override;
  bool init() override;
  void onEnter() override;
  bool isWindow() const override { return false; }

  PROPERTY(int, IsLackSoiders, 0)       // not in use: isLackSoiders is
  PROPERTY(int, isLackSoiders, 0)       // an arrow points at a barracks
  PROPERTY(int, isLackStorage, 0)       // an arrow points at a storage
  PROPERTY(bool, isStorageOpen, false)  // not in use: each deed asks the storages itself

  // --- Values (MainUICtrl_bars.cpp)
  void setUserName(const std::string& name);
  void setLevelPercentAndXp(int level, float percent, int xp);
  void setLevelIconType(const std::string& type);
  void setRa(int amount, float percent);
  void setRb(int amount, float percent);
  void setRc(int amount, float percent);
  void setMaxRa(int cap);
  void setMaxRb(int cap);
  void setMaxRc(int cap);
  void setUserGold(int gold);
  void setCredit(int credit);
  void setWarPoint(int points);
  void setProtect(int endTime);
  void setWorkers();
  void setVipLevel(int level);          // shows the own account's, whatever `level` is
  void addContributionBar(int amount);  // of the alliance base
  void setAllianceCsv(int amount);
  void setWordAmount(int amount) {}
  bool hasCounterOver(const Rect& area) const;  // in the window

  // --- Signs over the map (MainUICtrl_signs.cpp)
  void showFullResByName(const std::string& name);
  void showCollectTipsByResName(int amount, DVBuilding* producer, bool withVip);
  void showCollectTipsByTom(int amount, Node* stone);
  void showCollectBoxTips(int amount, DVBuilding* chest);
  void showAllianceCollect(int ra, int rb, int rc, DVBuilding* bastion);
  // Points at one building of that category and name, or of the category for an empty name.
  void showArrowTipsToBuilding(const std::string& category, const std::string& name,
                               const std::string& text = "");
  static void pointAt(DVBuilding* building);

  // --- Badges and the row of events (MainUICtrl_buttons.cpp)
  static bool getIsSwitchOpen(const std::string& name);
  void setEventOption(bool visible);
  void setChestItemVisible(bool visible) { showEventButton(hud::kChestMenu, visible); }
  void setArenaItemVisible(bool visible) { showEventButton(hud::kArenaMenu, visible); }
  void setAllianceInstanceItemVisible(bool visible) { showEventButton(hud::kInstanceMenu, visible); }
  void setAllianceBattleItemVisible(bool visible) { showEventButton(hud::kWarMenu, visible); }
  void setFirstDoubleItemVisible(bool visible);
  void setSignInItemVisible();
  void setMessageCenter();
  void setAchievementTitleNumber();
  void setShopMsg(int count);

  // --- What the buttons do (MainUICtrl_actions.cpp)
  void afterMainUIButtonClick();  // drops a building being placed, and ends the editing
  void resetBatchMove();          // puts down what is being moved: a building, or a row of walls
  void battleFieldMenu();
  void showBattleReprot();
  void showBeAttacked(const Json::Value& log);
  void buildMenu();
  void smithyMenu();
  bool sendToEquipmentGuide();  // false when the player has followed it already
  void settingMenu();
  void buffMenu();
  void achievementMenu();
  void doRankingMenu();
  void showWriteNamePanel();
  void jumpVipPrivilege();
  void backHome();
  void hallOfFameMenu();
  void chestMenu();
  void doExpeditionMenu() {}  // the expedition is not open yet
  void doSignInMenu();
  void doArenaInMenu();
  void doAllianceInstanceMenu();
  void doAllianceBattleMenu();
  void msgCenterMenu();
  void msgCenterMenuWithId(int tab);
  void doFirstDoubleMenu();
  void jumpBuyResourceRa();
  void jumpBuyResourceRb();
  void jumpBuyResourceRc();
  void jumpShop(Node* sender = nullptr);  // its tag names the shop's block
  void jumpShopWithWorker();
  void jumpShopWithInfo(int block, const std::string& name);

 private:
  void addTopShade();
  void addResourceBars();
  void addExperienceBar();
  void addShortBars();
  void layOutResourceBars(float rightEnd, int count);
  void setText(int bar, int label, const std::string& text);
  void addEntryButtons();
  void addEventRow();
  void addWarBars();
  void hideForPlace();
  DVMenuItem* buttonIn(int menu) const;
  void showEventButton(int menu, bool visible);

  RefPtr<BuildingOpUICtrl> buildingOpCtrl_;
  RefPtr<HudCounter> ra_, rb_, rc_, xp_;
};
