// What stands over the list of an alliance's members: badge, name, four facts and its own words. Its right
// end, from 690 on, is free for the window's buttons.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class AllianceSummary : public Node {
 public:
  CREATE(AllianceSummary)
  bool init() override;
  void show(const Json::Value& alliance);

 private:
  WeakPtr<Node> facts_;
};
