// A cell of the shop: one picture, and the data of its offer.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/nodes/TableView.h"

class DVTableViewSpriteCell : public TableCell {
 public:
  CREATE(DVTableViewSpriteCell)

  PROPERTY(std::string, Name, "")
  PROPERTY(std::string, Type, "")
  PROPERTY(std::string, FilterCate, "")
  PROPERTY(int, Price, 0)
  PROPERTY(int, ErrorCode, 0)
  PROPERTY(bool, IsChange, false)
  PROPERTY(bool, IsRotating, false)
  PROPERTY(bool, Owned, false)
  PROPERTY(bool, IsUsing, false)

  virtual Node* getSprite() const { return sprite_; }
  // Null leaves the cell without a picture; IsChange is cleared either way.
  virtual void setSprite(Node* sprite);
  // The offer's other properties are not cleared here, so whoever fills a used cell again sets
  // them all.
  void reset() override;
  void rotatingFalse() { setIsRotating(false); }

 private:
  // A reference of its own keeps the picture alive while setSprite takes it out and adds it back.
  RefPtr<Node> sprite_;
};
