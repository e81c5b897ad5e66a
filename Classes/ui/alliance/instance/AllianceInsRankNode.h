// The instance's ranking of the alliances, under a banner with its end and its prizes.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/ui/social/RankingCell.h"

// A blank row follows the ranks 10, 50, 100, 150 and 200.
int instanceRankInRow(int row);  // 0 for a blank one
int instanceRankRows(int entries);

class AllianceInsRankCell : public AllianceAnpRankCell {
 public:
  CREATE(AllianceInsRankCell)
  bool initWithIndex(const std::string& rank, bool isOwn);
};

class AllianceInsRankNode : public Node {
 public:
  CREATE(AllianceInsRankNode)
  bool init() override;
  void reloadTabelView(const Json::Value& reply);

 private:
  void fillRow(TableCell* row, int index);

  Json::Value alliances_;
  WeakPtr<ListView> list_;
};
