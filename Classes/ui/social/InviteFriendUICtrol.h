// The friends of the social network who do not play yet, each with a button to invite them.
#pragma once

#include <string>

#include "Classes/ui/common/DVUIController.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/TableView.h"

class InviteFriendCell : public TableCell {
 public:
  CREATE(InviteFriendCell)
  using TableCell::init;
  bool init(int index);

  PROPERTY(std::string, MevvoName, "")
  PROPERTY(std::string, MVName, "")  // the platform's id
  PROPERTY(std::string, MVOS, "")
  PROPERTY(std::string, MVBlock, "")

  void doTarget();  // asks, or says why not
  void enableButton() {}

 private:
  bool mayBeInvited() const;
  void doInvite();
  void doNothing();
  void construct();  // waits for the platform's answer

  WeakPtr<Button> button_;
};

class InviteFriendUICtrol : public DVUIController, public TableSource, public TableDelegate {
 public:
  CREATE(InviteFriendUICtrol)
  bool init() override;
  void closeMenu(Node* sender) override;  // back to the friends page

  int rowCount(TableView* table) override;
  Size rowSize(TableView* table, int row) override { return {930, 136}; }
  TableCell* row(TableView* table, int row) override;
  void rowTouched(TableView* table, TableCell* cell) override;

 private:
  std::map<int, RefPtr<InviteFriendCell>> rows_;  // kept: one may be waiting for the platform
};
