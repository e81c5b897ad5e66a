// The tab where heroes are recruited in three tiers: for the roster of its hall, or in the command centre for
// one that chance picks.
#pragma once

#include <json/value.h>
#include <array>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"

class RecruitHeroNode : public Node {
 public:
  // The menu of tier 1, which the others follow; in each the recruit button has the tier as its tag.
  static constexpr int kFirstMenuTag = 100;
  static constexpr int kUraniumBox = 1100, kGoldBox = 1200, kCounter = 1400;  // + the tier

  CREATE(RecruitHeroNode)
  static RecruitHeroNode* shared();
  bool init() override;

  void setHeroType(const std::string& roster) { roster_ = assignedRoster_ = roster; }
  std::string getHeroType() const { return roster_; }
  const Json::Value& getheroValue() const { return reply_; }
  void setheroValue(const Json::Value& data);  // the reply
  static bool isRecruitMax(int tierFromZero);  // no more for uranium today

 private:
  struct Tier {
    WeakPtr<Button> button;
    WeakPtr<Node> uraniumTick, goldTick;  // these three only where the player chooses how to pay
    WeakPtr<Label> counter;
  };

  void addCard(int tier);
  void addPaymentChoice(Node* card, Menu* menu, int tier);
  void choosePayment(int tier, bool uranium);
  bool paysUranium(int tier) const;
  void selectedResourceRecruit(Node* sender);
  bool mayRecruit();  // chooses the roster too; tells the player why not
  void doCalledRecruitHero(Node* sender);
  void recruitForUranium(bool withGold);
  void send(const char* payType, bool withGold);
  void countRecruit();
  void enableButtons(bool enabled);

  std::array<Tier, 3> tiers_;
  std::string roster_, assignedRoster_;
  Json::Value reply_;
  int tier_ = -1;  // of the last attempt
};
