/*
 * Builds the frame, picture, attribute bars and hero view of a building's page. addRows creates a
 * bar for each row and keeps it in bars_; refreshRows later writes new figures into those same
 * bars. Picture names that pass through borrowed() are collected in borrowed_, and the destructor
 * hands each of them to letGoLater.
 */
#include "Classes/ui/main/BuildingPanel.h"

#include <algorithm>

#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/ui/common/RecentPictures.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/main/BuildingKindUi.h"

BuildingPanel::~BuildingPanel() {
  for (const std::string& file : borrowed_) letGoLater(file);
}

std::string BuildingPanel::borrowed(std::string file) { return borrowed_.emplace_back(std::move(file)); }

bool BuildingPanel::initFrame() {
  constexpr int kBeforeTheHeroView = -216;
  if (!initUICtrl()) return false;
  closeButtonMenu()->setPriority(kBeforeTheHeroView);
  return true;
}

void BuildingPanel::addPortrait(const DVBuilding* building, int level, float y, float fieldTop) {
  constexpr float kTop = 584, kGap = 6, kInset = 5, kStand = 130;
  // The field fills what is left between `fieldTop` and 584. With `fieldTop` 215 it starts at 221
  // and is 363 high, so the view inside is 353 high.
  const Rect field{30, fieldTop + kGap, 900, kTop - fieldTop - kGap};
  addFrame(this, Style::Field, field.size(), field.origin(), {.anchor = kBottomLeft, .z = 1});
  addIcon(this, "UI/skyline.png", {700, field.y + kInset}, {.anchor = kBottomMiddle, .z = 1});

  const Size view{430, field.height - 2 * kInset};
  auto* landscape = ReleasePool::add(new NineSlice);
  landscape->init(borrowed("UI/traingcenter/blue_bg.png"), {0, 0, view.width, view.height});
  landscape->setContentSize(view);
  landscape->setPosition(250, field.center().y);
  add(landscape, 2);
  addSlice(this, "UI/traingcenter/view_rim.png", {20, 20, 20, 20}, view, landscape->position(), {.z = 2});
  // The picture stands at least 130 above the field's bottom: a field from 221 keeps a `y` of 420,
  // one from 295.5 lifts it to 425.5. Its scale follows the view's height.
  addIcon(this, borrowed(buildingPicture(building, level)), {250, std::max(y, field.y + kStand)},
          {.scale = view.height / 285, .z = 3});
}

void BuildingPanel::addRows(const AttributeRows& rows) {
  for (const AttributeRow& row : rows) {
    auto* bar = PXProgressTimer::createWithNumber(row.type, row.now, row.next, row.text.c_str());
    bar->setAnchor(0, 0);
    bar->setPosition(517, row.y);
    add(bar, 6);
    bars_.emplace_back(bar);
  }
}

void BuildingPanel::refreshRows(const AttributeRows& rows) {
  // Bars and rows are matched by index, so `rows` must keep the order that addRows got. Surplus
  // rows are ignored.
  for (size_t i = 0; i < std::min(rows.size(), bars_.size()); ++i) {
    bars_[i]->setPercentage1(rows[i].now);
    bars_[i]->getTitleLabel()->setText(titled(PXProgressTimer::getTitleFromType(rows[i].type), rows[i].text));
  }
}

void BuildingPanel::addHero(HeroModel* hero, int nodeType) {
  // Without a hero, or when no view can be created for it, nothing is added.
  if (Node* view = hero ? HeroAttNode::create(hero, nodeType) : nullptr) add(view, 10);
}
