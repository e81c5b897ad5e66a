// The bag of equipment: pages of four by three cells. A tap on a piece opens its card beside it; any other
// touch puts the card away.
#pragma once

#include <vector>

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/ui/army/smithy/Outfit.h"

class DVEquipIcon;
class EquipPage;

class DVEquipScroll : public DVScrollLayer {
 public:
  static constexpr int kCellsAPage = 12, kFirstCellTag = 5000;

  CREATE(DVEquipScroll)
  bool init(EquipPage* listener, float pageWidth, int pageCount);
  void refreshWithInfo(const outfit::Pieces& usable, const outfit::Pieces& unusable);  // as many as have room

  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;

 private:
  using DVScrollLayer::init;
  DVEquipIcon* getTouchedEquipIconOnPoint(Point world) const;  // null for an empty cell too
  void doLongTouch();
  void dismissTip();

  WeakPtr<EquipPage> listener_;
  std::vector<WeakPtr<DVEquipIcon>> cells_;
  WeakPtr<DVEquipIcon> touchedCell_;
  bool dragging_ = false;
};
