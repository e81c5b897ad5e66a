// The command centre, where heroes lead as commanders: a position a level, their portraits overhead.
#pragma once

#include "Classes/buildings/DVBuilding.h"

class DVCommandCenter : public DVBuilding {
 public:
  void setStatus(int state) override;
  void setLevel(int level) override;
  void resetCommanderIcons();

 private:
  void openPosition();

  WeakPtr<Node> portraits_;
};

// The command centre's twin on the alliance's base.
class DVAbattlebase : public DVCommandCenter {};
