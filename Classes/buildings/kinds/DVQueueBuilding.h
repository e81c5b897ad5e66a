// What barracks and missile base share: one order in production on the server's clock, a queue behind it, a
// capacity that halts the line, and the upload of the queue. Whoever orders has taken the price.
#pragma once

#include "Classes/buildings/kinds/DVWorkshop.h"
#include "Classes/buildings/kinds/ProduceQueue.h"

class QueuePage;

class DVQueueBuilding : public DVWorkshop {
 public:
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void firstWork() override { setIsWorking(true); }
  void setStatus(int state) override;
  void startWork() override;
  void pauseWork() override;
  void showBuildingTip() override;
  void includeDataByInfo(const Json::Value& queue, int start);

  PROPERTY(int, Qn, OrderQueue::kSlots)
  PROPERTY(int, Pt, 0)        // start of the order in production; 0 = not started, below 0 = paused
  PROPERTY(int, OrderPop, 0)  // the room that it will take
  const OrderQueue::Slots& getQueue() const { return queue_.slots(); }
  const std::string& getOrderName() const { return orderName_; }  // "" = none
  void setOrderName(const std::string& kind);
  bool getIsWorking() const { return working_; }
  void setIsWorking(bool working);  // true changes nothing without an order, or without room for it

  // --- Orders
  bool hasSlotFor(const std::string& kind) const { return queue_.slotOf(kind) || queue_.slotOf(""); }
  int putOrderByName(const std::string& kind);  // 0 when other kinds fill every slot
  std::string cancelOrderByQueueNum(int index);
  void cancelCurrent();
  void speedCurSoldier();
  void finishOder();  // all of them at once

  // --- Sums, with the order in production
  int getAllTime() const;
  int getTimeOfWhatFits(int room) const;
  int getAllPapulation() const;
  int getAllResource() const;
  int surplusProTime() const;  // of the order in production
  int timePercent() const;

  // --- The line
  std::string pickupOrderByQueueIndex(int index);
  void resetOder();  // the next order goes into production
  void finish();
  void productionLine();
  void startProduceLine();
  void stopProduceLine();
  bool cheakPopLimit();      // true, and the line halts, when the order in production has no room
  void changeVWithLsType();  // the room has changed

  // --- The upload
  // first: the order in production has just begun, so the server starts its clock anew.
  void postOperateMsgWithFirst(bool first);  // some seconds after the first unsent change
  void delayPostWithFirst(bool ifFillRes);   // now
  void sendPostWhenCloseWindow();            // now, if one is waiting
  Json::Value packageWithQueue() const;

  // --- Overhead and on its open page
  void synWithUI();
  void setFinishPercent(int percent);
  void showSoldierProgress(bool shown);
  void showSoldierHeadWithName(const std::string& kind);

 protected:
  struct Order {
    int seconds = 0, room = 0, cost = 0;
  };
  virtual const char* kindPrefix() const = 0;
  virtual const char* roomNotification() const = 0;
  virtual Order orderOf(const std::string& kind) const = 0;  // all 0 for ""
  virtual bool hasRoom() const = 0;                          // for the order in production
  virtual bool restsInRepair() const = 0;
  virtual void deliver(const std::string& kind, int count) = 0;
  virtual void send(bool first, bool ifFillRes) = 0;
  virtual void paid(int cost) {}  // below 0: given back
  virtual QueuePage* openPage() const = 0;
  virtual std::string restingText() const = 0;

  bool popBlocked() const { return popBlocked_; }

 private:
  int waiting(int Order::*what) const;
  void tellFinished();

  OrderQueue queue_;
  std::string orderName_;
  int orderTime_ = 0;
  bool working_ = false, popBlocked_ = false, postPending_ = false, postFirst_ = false;
};
