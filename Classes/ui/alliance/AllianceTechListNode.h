// The research list: a row for each technology that the alliance can use, and the one research that runs.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "engine/base/Property.h"
#include "engine/nodes/Label.h"

class AllianceTechModel;
class SmallDialog;

// The experience that a technology is shown to be heading for.
int nextTechXp(int id, const AllianceTechModel& tech);
void addResearch(int id, AllianceTechModel& tech);  // a finished one; it brings one level at most

class AllianceTechListNode : public Node {
 public:
  static AllianceTechListNode* createWithData(const Json::Value& alliance);
  bool initWithData(const Json::Value& alliance);
  PROPERTY(int, TrainEndTime, 0)          // 0: no research runs
  PROPERTY(std::string, TargetSkill, "")  // "s1" to "s8"

  void refresh();
  void startResearch(int id, int price);
  void tick();
  void onTouchMenuCoolDown(Node* sender = nullptr);
  void speedUpTrain(Node* sender = nullptr);

 private:
  void readTechnologies(const Json::Value& skills);
  void fillRow(TableCell* row, int index);
  void refreshRow(int id);
  SmallDialog* speedUpQuestion();
  bool runsAsShown() const;  // asks the server, and tells the player if not
  void finishResearch();
  void showTimeLeft();
  int targetId() const;  // 0: no research runs
  int secondsLeft() const;

  std::vector<int> ids_;  // of the rows
  WeakPtr<ListView> list_;
  WeakPtr<Node> clock_;
  WeakPtr<Label> contribution_, timeLeft_;
};

class AllianceTechListCell : public Node {
 public:
  explicit AllianceTechListCell(AllianceTechListNode* page) : page_(page) {}
  bool initWithIndex(int index);  // the technology's id less 1
  PROPERTY(int, Cur_xp, 0)
  PROPERTY(int, Next_xp, 0)
  PROPERTY(int, Skill_level, 0)

  void refreshUI();
  std::string getDescStr() const;
  void onResearchClicked(Node* sender);

 private:
  void addFacts();
  void addProgress();
  void addResearchButton(bool open, bool running);
  int price() const;
  int effectLevel() const { return std::min(Skill_level_, blevel_); }
  std::string homeName() const;  // of the building that it depends on

  WeakPtr<AllianceTechListNode> page_;
  int id_ = 0, blevel_ = 0;
};
