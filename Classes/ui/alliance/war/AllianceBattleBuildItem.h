// A member's base on the alliance war map. The map gives it its tag and phase, and then its record; a tap
// selects it and opens the lower panel.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"

class AllianceBattleBuildItem : public Sprite {
 public:
  enum Tag { kSelection = 233, kAim, kBase = 2048 };
  static constexpr int kOwnTags = 1000, kEnemyTags = 2000;  // a tile's tag is this plus its base's number

  static AllianceBattleBuildItem* create() { return make<AllianceBattleBuildItem>(); }
  ~AllianceBattleBuildItem() override;
  PROPERTY(bool, IsselfAliance, true)
  PROPERTY(int, step, 0)   // the war's phase
  PROPERTY(int, Level, 1)  // of the picture
  int getId() const;
  std::string title() const;  // "3.Wren"

  void initWithJson(const Json::Value& member);
  void showUIWithDamage(float rate);
  void bestattackaction();
  void showinfoUI();
  void refreshIsSelect(bool unused);
  void callbacktorefresh(const Json::Value& reply);

 private:
  void addStars();

  Json::Value record_;
  WeakPtr<Button> base_;
  WeakPtr<Label> name_;
};
