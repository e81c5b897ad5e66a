// The instance's ranking of the members of the own alliance.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/ui/social/RankingCell.h"

// Rows are made through createFor, which calls initWithIndex itself and then fills in the texts.
class AlliancePerRankCell : public RankingCell {
 public:
  CREATE(AlliancePerRankCell)
  static AlliancePerRankCell* createFor(int rank, const Json::Value& member);
  bool initWithIndex(const std::string& rank, int vipLevel);
};

class AlliancePerRankNode : public Node {
 public:
  CREATE(AlliancePerRankNode)
  bool init() override;
  void reloadTabelView(const Json::Value& reply);

 private:
  void fillRow(TableCell* row, int index);

  // In the order of the reply, which fillRow takes as the ranking.
  Json::Value members_;
  WeakPtr<ListView> list_;
};
