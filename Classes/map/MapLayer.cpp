#include "Classes/map/MapLayer.h"

#include <algorithm>
#include <array>
#include <climits>

#include "Classes/MainLoadingLayer.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/MapDepth.h"
#include "Classes/core/DvGM.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Text.h"
#include "engine/system/Files.h"

namespace {

constexpr Size kWarRow{960, 1024};
constexpr float kWarHeadroom = 150;  // the first bases can be dragged out from under the upper bar
constexpr float kLeftWidth = 2048;   // the ground is two pictures: some graphics cards take no wider one
constexpr int kGroundTag = 10;
constexpr float kScale = 1.25f, kFarScale = 0.7f, kLargestScale = 1.8f;
constexpr int kCells = Pathing::kCells, kCell = Pathing::kCellUnits;

int warRows() {
  const AllianceBattleBody* body = DvGM::shared()->getAllianceBattle();
  return body ? body->mapRows() : 1;
}

// An update may bring the picture of any map but the first. A half that is found nowhere is that of the first
// map.
Sprite* groundHalf(const char* half, int mapId) {
  const std::string update =
      Files::shared().writableDirectory() + formatText("map/mapBg%s%d.jpg", half, mapId);
  if (mapId > 1 && Files::shared().exists(update))
    if (Sprite* picture = Sprite::create(update)) return picture;
  // The maps that the shop sells come with the game; those of events are downloaded.
  const std::string shipped = formatText("mainui/mapBg%s%d.jpg", half, mapId);
  return Sprite::create(Files::shared().exists(shipped) ? shipped : formatText("mainui/mapBg%s1.jpg", half));
}

enum class Edge { AlongU, AlongV };

// The cells that buildings keep for themselves, by their corner in units, and the edges around them.
template <class OnCell, class OnEdge>
void walkZone(OnCell onCell, OnEdge onEdge) {
  const bool own = ownBaseIsShown();
  const auto taken = [own](int u, int v) { return Pathing::getPlaceInfo(u, v, own) > 0; };
  for (int u = 0; u < kCells; ++u) {
    for (int v = 0; v < kCells; ++v) {
      const Point corner{static_cast<float>(u * kCell), static_cast<float>(v * kCell)};
      const Point far = corner + Point{kCell, kCell};
      const bool here = taken(u, v);
      if (here) onCell(corner);
      if (here != taken(u, v + 1)) onEdge(Edge::AlongU, Point{corner.x, far.y}, far);
      if (here != taken(u + 1, v)) onEdge(Edge::AlongV, Point{far.x, corner.y}, far);
    }
  }
}

void drawOwnZone(Renderer& renderer, const Transform& world) {
  const auto iso = [](Point corner, float u, float v) { return Pathing::toISOPixel(corner + Point{u, v}); };
  const auto cell = [&](Point c) {
    renderer.drawPolygon({iso(c, 0, 0), iso(c, kCell, 0), iso(c, kCell, kCell), iso(c, 0, kCell)}, world,
                         {18, 18, 18, 8});
  };
  const auto edge = [&](Edge, Point from, Point to) {
    renderer.drawLine(Pathing::toISOPixel(from), Pathing::toISOPixel(to), world, {120, 120, 120, 120}, 2);
  };
  walkZone(cell, edge);
}

}  // namespace

bool MapLayer::init() {
  if (!Layer::init()) return false;
  const bool war = DvGM::shared()->getIsAllianceBattle();
  setContentSize(war ? Size{kWarRow.width, kWarRow.height * static_cast<float>(warRows())} : kMapSize);
  Controller_ = DVPanZoomController::create(this);
  if (war) Controller_->setBoundingRect({0, 0, width(), height() + kWarHeadroom});
  Controller_->setZoomOutLimit(Controller_->getOptimalZoomOutLimit());
  Controller_->setZoomInLimit(kLargestScale);
  setScale(std::max(kScale, Controller_->getZoomOutLimit()));
  centerOnPoint(war ? Point{width() / 2, height() - 300} : Point{width() / 2, height() / 2});
  if (!ownBaseIsShown()) DvGM::shared()->setisDrowLinePlayerHome(true);
  return true;
}

void MapLayer::onEnter() {
  Layer::onEnter();
  Controller_->enableWithTouchPriority(0, false);
}

void MapLayer::onExit() {
  Controller_->disable();
  Layer::onExit();
}

// --- Ground

void MapLayer::loadBg(int mapId) {
  const PixelFormatScope format(PixelFormat::Rgb565);
  if (DvGM::shared()->getIsAllianceBattle()) {
    for (int row = 0; static_cast<float>(row) * kWarRow.height < height() + kWarHeadroom; ++row)
      layGround(Sprite::create("mainui/mapBgLeft7.png"),
                {0, static_cast<float>(row) * kWarRow.height, kWarRow.width, kWarRow.height},
                kGroundTag + row);
    return;
  }
  // The frames outlive the map, so that the way home does not read the pictures again. But the game may have
  // been loaded anew because of an update, which may bring another ground.
  static auto& kept = *new std::array<RefPtr<Frame>, 2>;
  if (MainLoadingLayer::instance())
    for (const RefPtr<Frame>& half : std::exchange(kept, {}))
      if (half) Pictures::shared().removeTexture(half->texture->file());
  Sprite *left = groundHalf("Left", mapId), *right = groundHalf("Right", mapId);
  layGround(left, {0, 0, kLeftWidth, kMapSize.height}, kGroundTag);
  layGround(right, {kLeftWidth, 0, kMapSize.width - kLeftWidth, kMapSize.height}, kGroundTag + 1);
  if (left && right) kept = {left->frame(), right->frame()};
}

// The picture covers its area whatever the number of pixels that an update brought.
void MapLayer::layGround(Sprite* picture, Rect area, int tag) {
  remove(tag);
  if (!picture) return;
  picture->setAnchor(0, 0);
  picture->setPosition(area.origin());
  picture->setScale(area.width / picture->width(), area.height / picture->height());
  add(picture, INT_MIN, tag);
}

// --- View

void MapLayer::mapFarIn() {
  setScale(kFarScale);
  run(DVPanZoomControllerScale::create(0.6f, kScale, Controller_, {kMapSize.width / 2, kMapSize.height / 2}));
}

void MapLayer::centerOnPoint(Point point) { Controller_->centerOnPoint(point); }
void MapLayer::nodeMoveByPoint(Point way) { Controller_->updatePosition(position() + way); }
void MapLayer::setIsEnableScroll(bool enabled) { Controller_->setIsEnableScroll(enabled); }

Point MapLayer::boundPos(Point point) const {
  return {std::clamp(point.x, 0.0f, width()), std::clamp(point.y, 0.0f, height())};
}

// --- Outlines

void MapLayer::draw(Renderer& renderer, const Transform& world) {
  if (IsDrawBorder_) {
    static constexpr Point kCorners[] = {{1280, 1584}, {160, 1024}, {1280, 464}, {2400, 1024}};
    for (size_t i = 0; i < std::size(kCorners); ++i)
      renderer.drawLine(kCorners[i], kCorners[(i + 1) % std::size(kCorners)], world, {255, 0, 0, 150}, 2);
  }
  if (ownBaseIsShown() && DvGM::shared()->getisDrowLineMyHome()) drawOwnZone(renderer, world);
}

void MapLayer::drawPlayerHome() {
  if (CommandUI::getIsReplay()) return;
  if (BatchNode_) return BatchNode_->setVisible(true);
  Pictures::shared().loadAtlas("UI/redBG.plist");
  BatchNode_ = SpriteBatch::create("UI/redBG.pvr.ccz");
  if (!BatchNode_) return;
  add(BatchNode_);
  const auto put = [this](const char* frame, Point unit) {
    Sprite* sprite = Sprite::fromFrame(frame);
    if (!sprite) return;
    sprite->setPosition(Pathing::toISOPixel(unit));
    BatchNode_->add(sprite);
  };
  walkZone(
      [&](Point corner) {
        put("bg_red.png", corner + Point{kCell / 2, kCell / 2});
      },
      [&](Edge edge, Point from, Point to) {
        put(edge == Edge::AlongU ? "bg_red_line_right.png" : "bg_red_line_left.png", lerp(from, to, 0.5f));
      });
}

void MapLayer::removeDrawMyhome(Node* zone) {
  if (zone) zone->setVisible(false);
}
