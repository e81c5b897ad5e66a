/*
 * Reads a building's description and level table once per file name, and turns a named look from
 * it into child sprites, touch areas and anchor points. initWithXML comes first: it sets the
 * category, which decides how pictures are loaded, and the shared data that the looks are read
 * from. activateState then drops the old look and builds the new one through addToLook, which
 * records its nodes so that dropLook can find them again. The footprint is painted apart from the
 * looks, in draw, while setDrawArea has it switched on.
 */
#include "Classes/buildings/DVBuildingConfig.h"

#include <algorithm>
#include <cmath>

#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/buildings/DVBuildingCache.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DataPool.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVBatchOrnament.h"
#include "engine/base/Log.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Action.h"
#include "engine/system/Files.h"

namespace {

constexpr float kLookScale = 0.5f;
constexpr float kLetGoAfter = 0.5f;  // a removed sprite holds its texture to the end of the frame
constexpr struct {
  const char* frame;
  float x, y;  // the corner
  int tag;
} kMoveArrows[] = {{"arrowLeftUp.png", -1, 1, 2012},
                   {"arrowLeftDown.png", -1, -1, 2013},
                   {"arrowRightUp.png", 1, 1, 2014},
                   {"arrowRightDown.png", 1, -1, 2015}};
constexpr Point kCellLeftDown{-28, -14}, kCellRightDown{28, -14};

// Ornaments whose picture does not stand in the middle of their footprint, or is not shown at all.
constexpr struct {
  const char* name;
  float lift;
  bool hidden = false;
} kOrnaments[] = {{"d14", 0, true}, {"d15", 0, true}, {"d16", 0, true}, {"d17", 0, true}, {"d18", 32},
                  {"d19", 32},      {"d20", 32},      {"d21", 32},      {"d25", 36}};

// A list of a description is an object with the members "0", "1", …
template <class Visit>
void forEachEntry(const Json::Value& list, Visit visit) {
  // Stops at the first number that is missing: with "0", "1" and "3" in the list, "3" is not
  // visited.
  for (int index = 0; json::has(list, std::to_string(index)); ++index)
    visit(json::get(list, std::to_string(index)), index);
}

Point pointOf(const Json::Value& record) { return {json::floatAt(record, "x"), json::floatAt(record, "y")}; }

Color4 bytesOf(ColorFloats color, float full) {
  // The cast does not clamp, so a part has to lie between 0 and full. With full at 1, a part of
  // 0.33 gives 84.
  const auto byte = [full](float part) { return static_cast<uint8_t>(std::lround(part / full * 255)); };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

DVBuildingCacheObject* sharedData(const std::string& file, const std::string& category,
                                  const std::string& name) {
  DataPool::Cache& cache = DataPool::shared()->getBuildingCache();
  // Category and name are cut from the file name, so the file alone is enough as the key.
  if (const auto found = cache.find(file); found != cache.end()) return found->second;

  bool parsed = false;
  Json::Value description = json::parse(Files::shared().read(file).value_or(""), parsed);
  // Nothing is stored on failure, so the next building with this file tries to read it again.
  if (!parsed) {
    warn("Json::Reader Parse Error! initWithXML: %s", file.c_str());
    return nullptr;
  }
  const auto& shared = cache[file] = RefPtr<DVBuildingCacheObject>::adopt(new DVBuildingCacheObject);
  shared->setJsonObj(std::move(description));
  shared->setBuildJson(json::at(DvConfig::shared()->getBuildingConfig(), category, name));
  return shared;
}

}  // namespace

bool DVBuildingConfig::initWithXML(const std::string& file) {
  // "buildings/barracks_b1.json" gives the category "barracks" and the name "b1"; a further "_2"
  // after the name would be cut off. A path without a slash works as well, since npos + 1 is 0.
  const size_t begin = file.find('/') + 1, middle = file.find('_', begin);
  if (middle == std::string::npos) return false;
  setCategory(file.substr(begin, middle - begin));
  name_ = file.substr(middle + 1, file.find_first_of("_.", middle + 1) - middle - 1);

  shared_ = sharedData(file, categoryName_, name_);
  // Category and name are set by now, but without shared data description() and getBuildConfig()
  // answer null.
  if (!shared_) return false;
  BulkRow_ = json::intAt(description(), "row");
  BulkCol_ = json::intAt(description(), "col");
  // The sheet has to be loaded before activateState asks for sprites by the names of its frames.
  if (!category_->has(BuildingCategory::kNoSheet))
    Pictures::shared().loadAtlas(inOwnFolder(json::textAt(description(), "plistFile")));
  if (category_->isWall()) Pictures::shared().loadAtlas("buildings/defense/defense_d1_1.plist");
  return true;
}

std::string DVBuildingConfig::inOwnFolder(const std::string& file) const {
  return "buildings/" + categoryName_ + "/" + file;
}

void DVBuildingConfig::setCategory(const std::string& name) {
  categoryName_ = name;
  // Only the address is kept, so the entry must outlive the building.
  category_ = &categoryNamed(name);
}

const Json::Value& DVBuildingConfig::description() const {
  return shared_ ? shared_->getJsonObj() : json::kNull;
}

const Json::Value& DVBuildingConfig::getBuildConfig() const {
  return shared_ ? shared_->getBuildJson() : json::kNull;
}

void DVBuildingConfig::setBuildConfig(const Json::Value& levels) {
  // The shared object serves other buildings with the same file, so a table for this one alone
  // goes into an object of its own. shared_ is replaced last, because description() still reads
  // the old object and levels may refer into it.
  const auto own = RefPtr<DVBuildingCacheObject>::adopt(new DVBuildingCacheObject);
  own->setJsonObj(description());
  own->setBuildJson(levels);
  shared_ = own;
}

const Json::Value& DVBuildingConfig::levelEntry(int level) const {
  return json::get(getBuildConfig(), std::to_string(level));
}

// --- Looks

bool DVBuildingConfig::checkState(const std::string& look) const {
  return !json::get(description(), look).isNull();
}

void DVBuildingConfig::activateState(const std::string& name) {
  // Asking for the look that is already shown changes nothing, so its animations run on. A name
  // that the description lacks still drops the old look and leaves none in its place; checkState
  // tells beforehand.
  if (name == look_) return;
  dropLook();
  look_ = name;
  const Json::Value& look = json::get(description(), name);

  addStills(look);
  addAnimations(json::get(look, "DVAnimSprite"), kTagLookAnimation);
  const TowerKind* tower = is(Category::Tower) ? towerKind(name_) : nullptr;
  // Both animations and the empty picture are built together and told apart by their tags alone.
  if (tower && tower->ammunition) {
    addAnimations(json::get(look, "DVAnimSprite2"), kTagLookSecondAnimation);
    forEachEntry(json::get(look, "DVSpriteEmpty"), [&](const Json::Value& frame, int) {
      addToLook(Sprite::fromFrame(json::toText(frame)), {}, kTagLookEmpty);
    });
  }
  forEachEntry(json::get(look, "boundingBox"), [&](const Json::Value& box, int) {
    const Point middle = pointOf(box);
    const float width = json::floatAt(box, "w"), height = json::floatAt(box, "h");
    // The description gives the middle of a box, a Rect wants its corner: a box at (0, 10), 40
    // wide and 20 high, starts at (-20, 0).
    touchAreas_.push_back({middle.x - width / 2, middle.y - height / 2, width, height});
  });
  // A look without a point of its own keeps the one set before it.
  if (json::has(look, "ProgressBar")) ProgressPoint_ = pointOf(look["ProgressBar"]);
  if (json::has(look, "Stamp")) Stamp_ = pointOf(look["Stamp"]);
}

void DVBuildingConfig::prepareLook(const std::string& look) {
  // Pictures of these categories are frames of a sheet, so there are no separate files to read.
  if (category_->has(BuildingCategory::kFrames)) return;
  forEachEntry(json::at(description(), look, "DVSprite"), [this](const Json::Value& entry, int) {
    prepared_.emplace_back(Pictures::shared().texture(inOwnFolder(json::toText(entry))));
  });
}

void DVBuildingConfig::dropLook() {
  // Arrows and other children that did not come through addToLook stay.
  for (Node* node : lookNodes_) node->removeFromParent();
  lookNodes_.clear();
  touchAreas_.clear();
  // The list is emptied first and each file name copied into its action, since activateState fills
  // looseTextures_ again before the delay is over.
  for (const std::string& file : std::exchange(looseTextures_, {}))
    run(act::sequence(act::delay(kLetGoAfter), act::call([file] { Pictures::shared().removeUnused(file); })));
}

void DVBuildingConfig::addStills(const Json::Value& look) {
  forEachEntry(json::get(look, "DVSprite"), [&](const Json::Value& entry, int index) {
    const std::string picture = json::toText(entry);
    // Only loose files are noted for dropLook to release; a frame belongs to a sheet that other
    // looks use too.
    Sprite* sprite = category_->has(BuildingCategory::kFrames)
                         ? Sprite::fromFrame(picture)
                         : Sprite::create(looseTextures_.emplace_back(inOwnFolder(picture)));
    if (!sprite) return;
    const bool weapon = index == 1 && is(Category::Tower) && name_ == "t5";
    addToLook(sprite, {}, weapon ? kTagLookWeapon : kTagLookStill);
    if (!is(Category::Ornament)) return;
    for (const auto& ornament : kOrnaments)
      if (name_ == ornament.name) {
        // This must follow addToLook, which has just put the sprite at the middle and would undo
        // the lift.
        sprite->setPosition(0, ornament.lift);
        sprite->setVisible(!ornament.hidden);
      }
  });
}

void DVBuildingConfig::addAnimations(const Json::Value& list, int tag) {
  // The flag is read from the whole description, so it holds for the animations of all looks.
  const bool loops = json::boolAt(description(), "repForCreate");
  forEachEntry(list, [&](const Json::Value& part, int) {
    addToLook(DVAnimSprite::create(json::textAt(part, "fileName"), json::intAt(part, "frameCount"),
                                   json::floatAt(part, "delay"), loops),
              pointOf(part), tag);
  });
}

void DVBuildingConfig::addToLook(Node* sprite, Point place, int tag) {
  // The frames for empty ammunition arrive here unchecked, so a picture that was not found is
  // skipped.
  if (!sprite) return;
  sprite->setScale(kLookScale);
  sprite->setPosition(place);
  add(sprite, 0, tag);
  lookNodes_.emplace_back(sprite);
}

bool DVBuildingConfig::lookContains(Point local) const {
  // A look without boxes contains no point.
  return std::ranges::any_of(touchAreas_, [local](const Rect& area) { return area.contains(local); });
}

// --- The painted footprint

void DVBuildingConfig::setDrawArea(bool shown) {
  drawArea_ = shown;
  if (shown) {
    DVBatchOrnament* rings = ask(shownBody(), &BaseBody::getBatchOrnament);
    // Showing the area twice keeps the one ring. Without a ring layer the footprint is painted all
    // the same.
    if (rings && !rangeRing_) rangeRing_ = rings->addDefAreaNode(this, 0);
    return;
  }
  if (rangeRing_) rangeRing_->removeFromParent();
  rangeRing_ = nullptr;
  removeMoveArrows();
}

void DVBuildingConfig::addMoveArrows() {
  // For 3 by 3 cells this is (69, 40), and the signs in kMoveArrows mirror it to the four sides.
  const Point corner{kCellRightDown.x * static_cast<float>(BulkRow_ + 1) / 2 + 13,
                     -kCellRightDown.y * static_cast<float>(BulkCol_ + 1) / 2 + 12};
  for (const auto& arrow : kMoveArrows)
    if (Sprite* sprite = Sprite::fromFrame(arrow.frame)) {
      sprite->setPosition(arrow.x * corner.x, arrow.y * corner.y);
      add(sprite, 0, arrow.tag);
    }
}

void DVBuildingConfig::removeMoveArrows() {
  for (const auto& arrow : kMoveArrows) remove(arrow.tag);
}

void DVBuildingConfig::draw(Renderer& renderer, const Transform& world) {
  if (!drawArea_) return;
  const Point left = kCellLeftDown * BulkRow_, right = kCellRightDown * BulkCol_;
  // Half the diagonal back from the origin, which centres the diamond: 3 by 3 cells give left
  // (-84, -42), right (84, -42) and top (0, 42), so the lowest corner is (0, -42).
  const Point top = (left + right) * -0.5f;
  renderer.drawPolygon({top, top + left, top + left + right, top + right}, world, bytesOf(ShadowColor_, 1));

  const auto drawLines = [&](int cells, Point step, Point length) {
    // One line more than there are cells, so that both borders are drawn: 3 cells take 4 lines.
    for (int i = 0; i <= cells; ++i)
      renderer.drawLine(top + step * i, top + step * i + length, world, bytesOf(LineColor_, 255), 2);
  };
  // Lines that part the columns step along the right side and run the length of the left one;
  // those of the rows do the reverse.
  drawLines(BulkCol_, kCellRightDown, left);
  drawLines(BulkRow_, kCellLeftDown, right);
}
