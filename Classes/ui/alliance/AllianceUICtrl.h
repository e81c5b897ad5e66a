// The alliance window: the own alliance with its members, technologies and rivals; or, without one, those to
// join and the page to found one. It opens empty and is built by the server's answer.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/STL/ListView.h"
#include "Classes/STL/TabRow.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/common/DVUIController.h"
#include "engine/nodes/EditBox.h"

class AllianceSummary;
class PlayerPopup;

class AllianceUICtrl : public DVUIController {
 public:
  CREATE(AllianceUICtrl)
  static AllianceUICtrl* shared();
  bool init() override;
  void onEnter() override;

  void reloadAllianceListView(const Json::Value& reply);
  void reloadInfoAllianceView(const Json::Value& reply);
  void reloadRevengeListValue(const Json::Value& reply);

 private:
  enum Page {
    kCreate = 99,
    kJoinList = 100,
    kOwn = 101,
    kListed = 102,  // one of the join list, with its members
    kEdit = 105,
    kFound = 106,  // one of the search
    kSearch = 130,
    kRivals = 131,
    kRival = 132,
    kTechnology = 133,
  };
  struct PageLook;
  struct Row {
    std::string key;
    Json::Value entry;
  };
  static const PageLook& lookOf(Page page);

  // --- AllianceUICtrl.cpp: the pages
  void build(const Json::Value& data);
  void addTabs();
  void addSearch();
  void openTab(Page page);
  void show(Page page);
  void back(Node* sender);
  void search(Node* sender);
  const Json::Value& shownAlliance() const;
  bool showsOwnAlliance() const;
  std::vector<Row> rowsOfPage() const;
  void fillRow(TableCell* row, int index);
  void touchRow(TableCell* row, int index);

  // --- AllianceUICtrl_members.cpp: what can be done with an alliance and its members
  void fillSummary();
  void addSummaryButtons(Node* parent);
  void addRivalsHead(Node* parent);
  void offerActions(const Node* row, const Json::Value& member);
  void askAndClose(const std::string& question, Callback<Node*> send);
  void join(Node* sender);
  void edit(Node* sender);
  void leave(Node* sender);

  Page page_ = kJoinList, beforeEdit_ = kOwn;
  int post_ = kNoPost, askedId_ = 0;
  Json::Value own_, listed_, found_;
  Json::Value details_, rivals_;  // null until their answer has come
  std::vector<Row> rows_;

  TabRow tabs_;
  std::vector<Page> tabPages_;
  WeakPtr<Node> content_, search_, create_, edit_, technology_, back_;
  WeakPtr<AllianceSummary> summary_;
  WeakPtr<ListView> list_;
  WeakPtr<PlayerPopup> popup_;
  WeakPtr<EditBox> searchField_;
  WeakPtr<Label> prompt_, noResult_;
};
