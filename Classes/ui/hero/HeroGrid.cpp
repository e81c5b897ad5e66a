/*
 * Lays hero icons out in two rows, column by column, and keeps at most one of them lit. The shared
 * grid appends icons, finds them by hero and scrolls to them. The hall's list fills it with
 * heroes, then free places, then places still to be bought, and builds all of it anew on each
 * refresh; a chooser's list is filled once. initGrid() has to run before the first append(), since
 * it sets the height of the upper row and the tap callback.
 */
#include "Classes/ui/hero/HeroGrid.h"

#include "Classes/core/DvConfig.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr float kColumn = 173, kRow = 184;
constexpr float kMargin = 14;  // badges and the light stand out of the first column
constexpr float kLastSeenColumn = 630;
constexpr int kFirstIconTag = 2001;
constexpr int kMostPlaces = 200;  // whatever the server says has been bought

}  // namespace

// --- The grid

void HeroGrid::initGrid(Rect place, float upperRow, Callback<DVHeroIcon*> tapped) {
  // The view is wider than asked by the margin and starts that much further left, so the first
  // column still appears 3 to the right of place.x.
  IconGrid::init({place.width + kMargin, place.height},
                 [tapped](Node* icon) { tapped(static_cast<DVHeroIcon*>(icon)); });
  setDirection(Direction::Horizontal);
  setPosition(place.x - kMargin, place.y);
  upperRow_ = upperRow;
}

DVHeroIcon* HeroGrid::append(HeroModel* hero, kHeroLvType type) {
  const int index = static_cast<int>(items().size());
  // A column is filled from top to bottom before the next begins: index 5 is the lower icon of the
  // third column, at x = 14 + 3 + 2 * 173 = 363.
  const Point corner{kMargin + 3 + kColumn * static_cast<float>(index / 2),
                     index % 2 ? upperRow_ - kRow : upperRow_};
  DVHeroIcon* icon = addHeroIcon(container(), hero, type, corner);
  icon->setTag(kFirstIconTag + index);
  addItem(icon);
  setContentExtent({corner.x + kColumn, height()});
  return icon;
}

DVHeroIcon* HeroGrid::iconOf(const HeroModel* hero) const {
  // Places without a hero hold a null model, so a null hero must not be compared or he would match
  // one of them.
  for (Node* item : items())
    if (auto* icon = static_cast<DVHeroIcon*>(item); hero && icon->getModel() == hero) return icon;
  return nullptr;
}

void HeroGrid::setTouchedIcon(DVHeroIcon* icon) {
  // The old icon goes dark first; if the same icon is passed again, it therefore ends up lit.
  if (lit_) lit_->setLightSelect(false);
  lit_ = icon;
  if (icon) icon->setLightSelect(true);
}

void HeroGrid::scrollToShow(const DVHeroIcon* icon) {
  // An icon at x = 1055 gives an offset of 644 - 1055 = -411; up to x = 644 the list stays at its
  // start.
  if (icon) setOffset({std::min(0.0f, kLastSeenColumn + kMargin - icon->position().x), 0});
}

// --- The places of a hall

bool DVHeroScrollLayer::init(SoldierConfig* army, const std::string& roster,
                             Callback<DVHeroIcon*> heroTapped) {
  army_ = army;
  roster_ = roster;
  heroTapped_ = std::move(heroTapped);
  initGrid({266, 148, 655, 370}, 195, call(this, &DVHeroScrollLayer::iconTapped));
  refreshAllIcons();
  return true;
}

void DVHeroScrollLayer::refreshAllIcons() {
  // The light goes out while the icons still exist, before they are removed.
  setLightIconNull();
  removeAll();
  // Rewards may have brought more heroes than there are places; each of them is shown.
  const HeroList heroes = army_->getHeroesSortArray(roster_);
  // One place belongs to the hero who stands in the hall and is not listed, hence the count from
  // size + 1: two heroes and five places give two free icons.
  for (const auto& hero : heroes) append(hero, kHeroLvFighter)->offerSale();
  for (auto place = std::ssize(heroes) + 1; place < std::min(placesOf(*army_, roster_), kMostPlaces); ++place)
    append(nullptr, kHeroLvEmpty);

  const int bought = boughtPlacesOf(*army_, roster_);
  for (const auto& [number, place] : json::numbered(
           json::get(DvConfig::shared()->getHeroWindowConfig(), roster_ == "h1" ? "jin" : "yuan"))) {
    // After two bought places, entry 3 is the one on offer if the VIP level suffices; entry 4 and
    // those after it stay locked.
    if (number <= bought) continue;
    const bool offered = number - 1 == bought && ownVipLevel() >= json::intAt(*place, "vip");
    append(nullptr, offered ? kHeroLvOnOffer : kHeroLvLocked)->setHeroJsonInfo(*place);
  }
  setOffset({0, 0});
}

void DVHeroScrollLayer::iconTapped(DVHeroIcon* icon) {
  if (icon->getLvType() == kHeroLvOnOffer)
    return openOnHud(SmallDialog::createHeroVipAugment(json::intAt(icon->getVipJsonData(), "gold"), roster_),
                     hud::kOverPanel);
  // Free and locked places have no hero, so a tap on them does nothing.
  if (icon->getModel()) heroTapped_(icon);
}

// --- The list of a chooser

bool DVCommanderScrollLayer::init(const HeroList& heroes, float bottom, float upperRow,
                                  Callback<DVHeroIcon*> tapped) {
  initGrid({86, bottom, 790, upperRow + 172}, upperRow, std::move(tapped));
  for (const auto& hero : heroes) append(hero, kHeroLvCommander);
  return true;
}
