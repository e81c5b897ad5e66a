// The two pages of the alliance window on which an alliance is described: founding and editing.
#pragma once

#include <json/value.h>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/ModalWindow.h"
#include "engine/nodes/EditBox.h"

class AllianceForm : public Node {
 public:
  void chooseIconCallback(int picture);

 protected:
  void initForm(ModalWindow* window, int picture, int admission, int points, int stepperTag);
  void closeWindow();

  WeakPtr<Node> content_;
  WeakPtr<Menu> menu_;
  WeakPtr<EditBox> description_;
  int picture_ = 1, admission_ = 0, points_ = 0;

 private:
  void showIcons(bool shown);
  void stepAdmission(int by);
  void stepPoints(int by);
  void showChoices();

  WeakPtr<ModalWindow> window_;
  WeakPtr<Node> icons_;
  WeakPtr<Label> admissionLabel_, pointsLabel_;
};

// The page on which the player chooses one of all emblems.
class IconNode : public Node {
 public:
  CREATE(IconNode)
  using Node::init;
  bool init(AllianceForm* listener);
};

class AllianceCreate : public AllianceForm {
 public:
  CREATE(AllianceCreate)
  using Node::init;
  bool init(ModalWindow* listener);

 private:
  void confirm(Node* sender);
  void found(bool withGold);

  WeakPtr<EditBox> name_;
};

class AllianceEdit : public AllianceForm {
 public:
  CREATE(AllianceEdit)
  using Node::init;
  bool init(ModalWindow* listener, const Json::Value& data);  // the "d" that opened the window

 private:
  void confirm(Node* sender);

  Json::Value alliance_;
};
