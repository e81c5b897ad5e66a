/*
 * Holds the five pages of the instance under tabs and hands one reply to them. init asks for the
 * data and adds the pages under their Page tags; reloadData finds them again by these tags, so it
 * must not run before init is done. Until a reply says that the alliance has signed up, the tabs
 * from the members' ranking on stay shut.
 */
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"

#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceEvents.h"
#include "Classes/ui/alliance/instance/AllianceBattleFieldNode.h"
#include "Classes/ui/alliance/instance/AllianceBattleReportNode.h"
#include "Classes/ui/alliance/instance/AllianceInsRankNode.h"
#include "Classes/ui/alliance/instance/AllianceInsShopNode.h"
#include "Classes/ui/alliance/instance/AlliancePerRankNode.h"

bool AllianceInstanceUICtrl::init() {
  if (!initUI()) return false;
  setTitle("AllianceInstance");
  NetAPI::shareInstance()->getAllianceInstance();
  if (!maySignUp()) NetAPI::shareInstance()->getAllianceLogs();  // he may have been made an officer
  const std::pair<const char*, Node*> pages[] = {{"AllianceInstanceMap", AllianceBattleFieldNode::create()},
                                                 {"AllianceInsRank", AllianceInsRankNode::create()},
                                                 {"myAlliance", AlliancePerRankNode::create()},
                                                 {"pointsRaceReport", AllianceBattleReportNode::create()},
                                                 {"AllianceInsShop", AllianceInsShopNode::create()}};
  // Pages get their tags by counting up from kMap, so the table has to keep the order of the Page
  // enum. A tab's tag is its page's less kPageTag.
  int tag = kMap;
  for (const auto& [title, page] : pages) {
    add(page, 1, tag);
    addTab(tr(title), tag++ - kPageTag);
  }
  setSelectedTab(kMap - kPageTag);
  return true;
}

void AllianceInstanceUICtrl::reloadData(const Json::Value& reply) {
  // Only "bm" 1 fills the members, the log and the shop. Other replies leave these pages as they
  // were, and signedUp_ does not go back to false.
  if (json::intAt(reply, "d", "bm") == 1) {
    signedUp_ = true;
    child<AlliancePerRankNode>(kMembers)->reloadTabelView(reply);
    child<AllianceBattleReportNode>(kLog)->reloadData(reply);
    child<AllianceInsShopNode>(kShop)->reloadData(reply);
  }
  child<AllianceInsRankNode>(kAlliances)->reloadTabelView(reply);
  child<AllianceBattleFieldNode>(kMap)->reloadData(reply);
}

void AllianceInstanceUICtrl::doButtonAction(Node* tab) {
  // Adding kPageTag turns the tab's tag back into its page's, which makes the comparison with
  // kMembers valid.
  if (!signedUp_ && tab->tag() + kPageTag >= kMembers) return toast("AllianceIns_notOpen");
  TabUIController::doButtonAction(tab);
}

bool AllianceInstanceUICtrl::touchBegan(Touch* touch) {
  child<AllianceBattleFieldNode>(kMap)->hideMeun();
  return TabUIController::touchBegan(touch);
}
