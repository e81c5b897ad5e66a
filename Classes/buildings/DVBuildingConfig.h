// The lowest layer of a building: its description file and level table, the look that it shows, and the
// footprint painted under it while it is selected. Its origin is the middle of the footprint.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/buildings/BuildingCategory.h"
#include "Classes/buildings/DVBuildingCache.h"
#include "Classes/core/Prelude.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// The sprites of a look, among the children of a building.
enum LookTag {
  kTagLookStill = 1,
  kTagLookAnimation = 2,
  kTagLookSecondAnimation = 3,  // of the towers t7 and t8, in their wide mode
  kTagLookEmpty = 4,            // of the same towers, out of ammunition
  kTagLookWeapon = 1217,        // the second still picture of tower t5
};

struct ColorFloats {
  float r, g, b, a;
};

class DVBuildingConfig : public Node {
 public:
  // Reads a description, "buildings/CATEGORY_NAME.json"; false when there is none.
  bool initWithXML(const std::string& file);

  const std::string& getCategory() const { return categoryName_; }
  void setCategory(const std::string& name);
  const BuildingCategory& category() const { return *category_; }
  bool is(Category id) const { return category_->id == id; }
  const std::string& getName() const { return name_; }
  void setName(const std::string& name) { name_ = name; }
  std::string kindKey() const { return categoryName_ + "." + name_; }  // "barracks.b1"

  const Json::Value& getBuildConfig() const;  // the level table
  void setBuildConfig(const Json::Value& levels);
  const Json::Value& levelEntry(int level) const;  // null for a level that the table lacks
  const Json::Value& description() const;

  // A look is named by a level and "-normal", "-damaged" or "-destroyed".
  virtual void activateState(const std::string& look);
  virtual bool checkState(const std::string& look) const;
  void prepareLook(const std::string& look);  // reads its pictures now, not when it is shown, and keeps them
  const std::string& currentLook() const { return look_; }

  virtual bool getDrawArea() const { return drawArea_; }
  virtual void setDrawArea(bool shown);
  void addMoveArrows();  // around the footprint; they go with it
  void removeMoveArrows();
  void draw(Renderer& renderer, const Transform& world) override;

  PROPERTY(Point, ProgressPoint, Point())  // where bars and the name stand
  PROPERTY(Point, Stamp, Point())
  PROPERTY(int, BulkRow, 0)  // cells along the grid's x
  PROPERTY(int, BulkCol, 0)  // and y
  PROPERTY(bool, BelongPlayer, false)
  PROPERTY(ColorFloats, ShadowColor, kFreeShadow)  // 0 to 1
  PROPERTY(ColorFloats, LineColor, kFreeLine)      // 0 to 255

 protected:
  static constexpr ColorFloats kFreeShadow{0.33f, 0.74f, 0.27f, 0.9f}, kFreeLine{135, 252, 48, 255};

  const std::vector<RefPtr<Node>>& lookNodes() const { return lookNodes_; }
  bool lookContains(Point local) const;

 private:
  std::string inOwnFolder(const std::string& file) const;
  void dropLook();
  void addStills(const Json::Value& look);
  void addAnimations(const Json::Value& list, int tag);
  void addToLook(Node* sprite, Point place, int tag);

  std::string categoryName_, name_, look_;
  const BuildingCategory* category_ = &categoryOf(Category::None);
  RefPtr<DVBuildingCacheObject> shared_;
  std::vector<RefPtr<Node>> lookNodes_;
  std::vector<std::string> looseTextures_;
  std::vector<RefPtr<engine::Texture>> prepared_;
  std::vector<Rect> touchAreas_;
  bool drawArea_ = false;
  WeakPtr<Node> rangeRing_;
};
