// The smithy's right half: a worn piece beside its next step, the price in gold or credit, and the button
// that orders it. While an order is out it shows that piece, whichever is chosen.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

class EquipmentModel;
class SmithEquipNode;

class StrengthenView : public Node {
 public:
  enum Tag { kRate = 1001, kGoldBox = 1002, kSmithButton = 1004, kCreditBox = 1006 };

  CREATE(StrengthenView)
  bool init(SmithEquipNode* owner);
  void updateSmithEquipLayer(const std::string& id);  // "" for none

 private:
  using Node::init;
  void addCurrency(Tag box, float x, const char* icon, int price);
  void addButtons(bool waiting);
  void toggleGou(Node* box);
  void showChoice();
  void upgradeEquipment(Node* sender);

  WeakPtr<SmithEquipNode> owner_;
  RefPtr<EquipmentModel> piece_;
  bool withGold_ = false;
  WeakPtr<Label> rate_;
  WeakPtr<Menu> boxes_;
};
