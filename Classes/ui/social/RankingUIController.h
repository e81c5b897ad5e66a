// The rankings of players and of alliances, the search for an alliance, and an alliance's members. Buttons
// and replies change the state, and `refresh` shows it.
#pragma once

#include <json/value.h>

#include "Classes/STL/TabRow.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/social/RankingRows.h"
#include "engine/nodes/EditBox.h"
#include "engine/nodes/TableView.h"

class AllianceSummary;
class PlayerPopup;

class RankingUIController : public DVUIController, public TableSource, public TableDelegate {
 public:
  CREATE(RankingUIController)
  static RankingUIController* shared();
  bool init() override;
  void onEnter() override;
  void closeMenu(Node* sender) override;

  void reloadTabelView(const Json::Value& reply);  // the players
  void reloadAllianceRanking(const Json::Value& reply);
  void reloadAllianceInfo(const Json::Value& reply);

  // This reads the size of rows_ directly, so a change to rows_ alters the count at once, whether
  // or not the table has been reloaded.
  int rowCount(TableView* table) override { return static_cast<int>(rows_.size()); }
  Size rowSize(TableView* table, int row) override { return {900, 59}; }
  TableCell* row(TableView* table, int row) override;
  void rowTouched(TableView* table, TableCell* cell) override;

 private:
  enum Tab { kPlayers, kAlliances, kSearch };

  Node* addLists(TabRow& lists);
  void addSearch();
  void addDetails();
  void refresh();
  std::vector<RankRow> rowsToShow() const;
  // True only while the tab's own list is on screen. Once an alliance is opened, lookedAt_ is its
  // id and this answers false for every tab.
  bool shows(Tab tab) const { return tabs_.selected() == tab && lookedAt_ == 0; }
  TableCell* allianceRow(const RankRow& row) const;

  void chooseTab(Node* sender);
  void doGoBack();
  void showHelpInfo();
  void searchAllianceAction();
  void doVisitMember();
  void doVipPrivilege();

  // --- RankingUIController_alliances.cpp
  void askForAlliances();
  // The event being on is not enough: the alliances' tab must be chosen, its first list (index 0)
  // selected and no alliance opened.
  bool showsChampionship() const {
    return championship_ && shows(kAlliances) && allianceLists_.selected() == 0;
  }
  void createAllianceActiveNode();
  void updateActiveNodeTime();
  void updateAllianceInfoNode();
  void dojoinedAlliance();

  TabRow tabs_, playerLists_, allianceLists_;
  // alliances_ is set back to null whenever a new ranking is asked for. details_ has its "id"
  // overwritten with lookedAt_, so it names the opened alliance even when the reply did not.
  Json::Value players_, alliances_, found_, details_;
  std::vector<RankRow> rows_;
  // 0 stands for none, so replies about an alliance are dropped while it is 0.
  int lookedAt_ = 0;  // the alliance whose members are shown in place of the tab's list
  int selectedPlayer_ = -1;
  // Worked out from each ranking reply that is accepted, and cleared by updateActiveNodeTime once
  // the end time is reached.
  bool championship_ = false;

  RefPtr<Node> playerPage_, alliancePage_, searchPage_, banner_;
  RefPtr<Node> helpButton_, backButton_, joinButton_, refusedButton_, noResult_;
  RefPtr<Label> searched_;
  RefPtr<EditBox> name_;
  RefPtr<TableView> table_;
  WeakPtr<AllianceSummary> summary_;
  WeakPtr<PlayerPopup> popup_;
};
