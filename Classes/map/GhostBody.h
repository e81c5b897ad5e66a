// Another player's base or a computer-run stage: attacked, visited or replayed. A tap drops a unit; a finger
// that stays drops one after the other.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/map/BaseBody.h"

class CommandUI;

class GhostBody : public BaseBody {
 public:
  static GhostBody* createWithGameIDAndAttackLevel(int uid, int attackLevel, bool visit,
                                                   const Json::Value& reply);
  ~GhostBody() override;
  PROPERTY(int, attackLevel, 0)  // 0 for another player's base
  bool isVisit() const { return visit_; }
  static void playMusic();

  // Both run on timers of the scheduler itself, which the battle HUD ends.
  void doScheduleAirborne();
  void placeC1();
  void stopDropping();  // the fingers that are on the map now drop nothing more
  void endGuide();      // takes the tutorial's hand away

  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override { liftFinger(touch, true); }
  void touchCancelled(Touch* touch) override { liftFinger(touch, false); }

 private:
  void initWithGameIdAndAttackLevle(int uid, int attackLevel, bool visit, const Json::Value& reply);
  void readBase(const Json::Value& data);
  void readChests(const Json::Value& buildings);
  void readAlliance(const Json::Value& alliance);
  void addBattleHud(int battleId);
  void liftFinger(Touch* touch, bool mayTap);
  void aimAt(const Touch* touch);
  bool dropAt(const Touch* touch);

  // The tutorial's hand shows where to drop.
  void showGuide();
  void showTaps();
  void hand1() { showTap(0); }
  void hand2() { showTap(1); }
  void hand3() { showTap(2); }
  void showTap(int tap);

  bool visit_ = false;
  std::vector<RefPtr<Touch>> taps_;  // fingers that have not dropped anything, nor moved the map
  RefPtr<Touch> holding_;            // the one that drops again and again
  WeakPtr<CommandUI> commandUI_;
};
