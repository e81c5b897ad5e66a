// Ten buttons, one for each troop kind, under a caption that asks for one to upgrade or to equip. No window
// opens it.
#pragma once

#include <string>
#include <vector>

#include "Classes/STL/DVMenuItem.h"

class DVSoldierLevelStar;

class DVTrainButton : public DVMenuItem {
 public:
  CREATE(DVTrainButton)
  virtual bool init(Callback<Node*> action, int id);
  void refreshInfo();
  std::string getLockedString() const { return info_->text(); }  // why it cannot be upgraded

  PROPERTY(int, Lv, 0)
  PROPERTY(int, SId, 0)
  PROPERTY(int, IsUnlocked, 0)  // a SoldierConfig::Training
  virtual Label* getInfoLabel() const { return info_; }

 private:
  using DVMenuItem::init;

  WeakPtr<Label> info_;
  WeakPtr<DVSoldierLevelStar> badge_;
};

class DVChooseNode : public Node {
 public:
  CREATE(DVChooseNode)
  bool init(Callback<Node*> action);  // its sender is a DVTrainButton

  void refreshWithId(int id);
  void refreshLabelWithTrain() { showFor("chooseSoliderUpgrade", true); }
  void refreshLabelWithEquip() { showFor("chooseSoliderEquip", false); }

 private:
  using Node::init;
  void showFor(const char* captionKey, bool withInfo);

  std::vector<WeakPtr<DVTrainButton>> buttons_;
  WeakPtr<Label> caption_;
};
