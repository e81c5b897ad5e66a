// The friends page of the message centre: those of the social network who play the game.
#pragma once

#include <string>

#include "Classes/STL/MultiColumnTableView.h"
#include "Classes/core/Prelude.h"

class PlayerPopup;

// One friend, by the place in DvGM's list.
class DVFriendIcon : public TableCell {
 public:
  CREATE(DVFriendIcon)
  using TableCell::init;
  bool init(int index);

  PROPERTY(int, FriendId, 0)
  PROPERTY(std::string, FacebookName, "")
  PROPERTY(std::string, FName, "")  // the platform's id
  PROPERTY(std::string, Shield, "")
};

class DVFriendsNode : public Layer, public TableSource, public TableDelegate {
 public:
  CREATE(DVFriendsNode)
  static DVFriendsNode* shared();
  bool init() override;
  void setTarget(Node* centre) { target_ = centre; }

  void initNode();  // shows the list that is kept, or asks the platform for one
  void createFriendsIcon();
  void setNoFriend();

  int rowCount(TableView* table) override;
  Size rowSize(TableView* table, int row) override { return {440, 150}; }
  TableCell* row(TableView* table, int row) override { return DVFriendIcon::create(row); }
  void rowTouched(TableView* table, TableCell* cell) override;

 private:
  Node* startPage();  // in place of what was shown
  void inviteFriends();
  void visiteFriend();
  void inviteAllianceFriend();

  WeakPtr<Node> target_;
  WeakPtr<PlayerPopup> details_;
  int selectedId_ = 0;
  std::string selectedPlatformId_;
};
