// One event of the alliance in the chat panel's third tab, with what the player can do about it.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/TableView.h"

namespace engine {
class Label;
class Menu;
class ProgressBar;
}  // namespace engine

class AllianceInfoMessageCell : public TableCell {
 public:
  enum Type { kApplication = 3, kSharedBattle = 5, kTroopRequest = 11 };
  static constexpr float kHeight = 190;

  CREATE(AllianceInfoMessageCell)
  using TableCell::init;
  bool init(const Json::Value& entry, int index);  // the entry's place in the stored reply

  PROPERTY(std::string, Name, "")
  PROPERTY(int, Id, 0)
  PROPERTY(int, type, 0)
  PROPERTY(int, VipLevel, 0)
  PROPERTY(int, contributeNum, 0)

  void refreshCellWithJson(const Json::Value& reply);  // of a donation

 private:
  std::string text() const;
  void addApplication();
  void addSharedBattle();
  void addTroopRequest();
  void showHousing(const Json::Value& request);
  void showDecision();
  void decide(const Json::Value& answer);

  void contributeSoldier();  // donates, or accepts
  void cancleBut();
  void doReplay();
  void dovisit();

  Json::Value entry_;
  int index_ = 0, freeHousing_ = 0;
  WeakPtr<Menu> buttons_;
  WeakPtr<Label> result_, housing_, experience_;
  WeakPtr<ProgressBar> bar_;
};
