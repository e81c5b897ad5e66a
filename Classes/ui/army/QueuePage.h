// A page of the troop window: it shows the queue of one building, and orders, cancels and finishes through
// that building. The page takes and gives back the price; production goes on without it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/ui/army/ArmyKind.h"
#include "engine/nodes/ProgressBar.h"

class DVQueueBuilding;
class DVSoldierButton;
class DVSoldierTraining;

class QueuePage : public Node {
 public:
  // --- Told by the building
  void queueIcoWithInfo(const std::string& kind, int index, int count);
  void showCurOderWithName(const std::string& kind);
  void setOderPercent(int percentLeft, int secondsLeft);  // -1, -1: it waits

  int getQueuedPopulation() const;  // with the order in production
  void closeMenu(Node* sender);     // the whole window
  void leave(bool closes);          // from then on the page has no building

 protected:
  bool initPage(DVQueueBuilding* line, const char* freeKey);
  DVQueueBuilding* line() const;
  Node* workInfo() const { return work_; }  // shown while something is in production
  DVSoldierButton* addOrderButton(ArmyKind kind);
  void showTitle(int taken, int capacity);

  virtual void refreshPopulation() = 0;
  virtual const char* whyNotOrder(ArmyKind kind) const = 0;  // the toast's key; null when there is room
  virtual int freeRoom() const = 0;                          // for what is finished
  virtual const char* noRoomKey() const = 0;
  virtual void reportFinished(int seconds) const = 0;

 private:
  void addWorkInfo();
  void refresh();
  void refreshCards();
  void refreshTimeLabel();
  int secondsWithRoom() const;  // of the orders that gold would finish
  void showInfo(ArmyKind kind);

  void produceSoldier(Node* button);
  bool order(ArmyKind kind, bool unlocked);
  void putOrder(ArmyKind kind, bool ifFillRes);
  void cancelOder(int slot, Node* button);
  void cancelPrdOder(Node* sender);
  void refund(const std::string& kind, Node* button);
  void finishBut(Node* sender);
  void finishAll(int seconds);
  void finishWhatFits();

  WeakPtr<DVQueueBuilding> line_;
  WeakPtr<Node> work_, freeText_;
  WeakPtr<DVSoldierTraining> current_;
  std::array<WeakPtr<DVSoldierTraining>, 4> slots_;
  std::vector<WeakPtr<DVSoldierButton>> cards_;
  WeakPtr<ProgressBar> bar_;
  WeakPtr<Label> title_, timeLeft_, totalTime_, finishPrice_;
};
