/*
 * Keeps the frame animations of tower shots, mines and collapsing buildings in one shared store,
 * so that sheets are loaded just for the kinds that take part. The first shareInstance() loads
 * what is common to battles, addAnimationCath() adds the rows of one kind, and weaponAnimation()
 * looks them up. After freeWeaponsMember() the store starts afresh, and the kinds have to be added
 * again.
 */
#include "Classes/battle/defences/DVWeaponsSystem.h"

#include "Classes/battle/BattleEffects.h"
#include "engine/base/Text.h"

namespace {

struct Row {
  WeaponAnimation which;
  // In kRows exactly one of the two is set; the 0 in the other tells towers from mines.
  int tower, mine;
  const char* format;
  int frames;
  // False leaves the animation on its last frame instead of going back to the first.
  bool restores = true;
};
using enum WeaponAnimation;
// Kept out of kRows: with 0 in both columns it would pass for mine 0 and ask for a mine sheet
// whenever a tower is added.
constexpr Row kBuildingBoom{BuildingBoomAnimation, 0, 0, "build_Boom_%d.png", 12};
constexpr Row kRows[] = {
    {T2Animation, 2, 0, "t2_1_2_%d.png", 7},
    {T3Animation, 3, 0, "t3_1_2_%d.png", 12},
    {T4Animation, 4, 0, "t4_1_2_%d.png", 14},
    {T5Animation, 5, 0, "t5_1_1_%d.png", 5},
    {T5Animation_1, 5, 0, "t5_1_2_%d.png", 6, false},
    {T6Animation, 6, 0, "t6_1_1_%d.png", 9},
    {T6Animation_2, 6, 0, "t6_1_2_%d.png", 9},
    {T6Animation_1, 6, 0, "t6_1_0_%d.png", 9},
    {T7Animation, 7, 0, "t7_1_2_%d.png", 4, false},
    {T8Animation, 8, 0, "t8_1_1_%d.png", 8},
    {_land1Animation, 0, 1, "landmine1_1_anim_1_%d.png", 9},
    {_land2Animation, 0, 2, "landmine2_1_anim_1_%d.png", 10},
    {_land3Animation, 0, 3, "landmine3_1_anim_1_%d.png", 13},
    {_land4Animation, 0, 4, "landmine4_1_anim_1_%d.png", 15},
    {_land5Animation, 0, 5, "landmine5_1_anim_1_%d.png", 15},
};
// Pictures that are no effects, and that the first hits and drops of a battle show.
constexpr const char* kFirstShown[] = {"UI/battlecommand/aim.png",
                                       "UI/bloodstate/build_life_buttom.png",
                                       "UI/bloodstate/build_life_up.png",
                                       "UI/bloodstate/soldier_life_buttom.png",
                                       "UI/bloodstate/soldier_life_up.png",
                                       "UI/bloodstate/progress_red.png",
                                       "UI/towerBullet/trail.png",
                                       "UI/soldierres/heroflyer.h1.png",
                                       "UI/guideRound.png"};

constexpr int kLastMineSheet = 4;  // the two mines for flyers share it

Animation* build(const Row& row) {
  Animation* animation = frames(row.format, 1, row.frames, kEffectFrameTime);
  animation->returnsToFirst = row.restores;
  return animation;
}

// Tower 6 gives "T6Bullet.plist"; mine 5 is held down to 4 and gives "landmine4_res.plist".
std::string sheetOf(const Row& row) {
  return row.tower
             ? formatText("UI/towerBullet/T%dBullet.plist", row.tower)
             : formatText("buildings/landmine/landmine%d_res.plist", std::min(row.mine, kLastMineSheet));
}

RefPtr<DVWeaponsSystem>& instance() {
  // Never destroyed: that would be after the renderer's end, and take its textures with it.
  static auto* kept = new RefPtr<DVWeaponsSystem>;
  return *kept;
}

}  // namespace

DVWeaponsSystem* DVWeaponsSystem::shareInstance() {
  if (!instance()) {
    // adopt() takes over the reference that comes with new. The store is in place before it is
    // filled, so a lookup during the loading already finds it.
    instance() = RefPtr<DVWeaponsSystem>::adopt(new DVWeaponsSystem);
    instance()->initWeaponsSystem();
  }
  return instance();
}

void DVWeaponsSystem::freeWeaponsMember() { instance() = nullptr; }

void DVWeaponsSystem::initWeaponsSystem() {
  loadEffectSheet("UI/towerBullet/T1Bullet.plist");
  loadEffectSheet("UI/buildingBoom.plist");
  loadEffectSheet("UI/towerBullet/Fragment.plist");  // or the first explosion would load it
  for (const char* file : kFirstShown) Pictures::shared().texture(file);
  animations_[static_cast<size_t>(BuildingBoomAnimation)] = build(kBuildingBoom);
}

void DVWeaponsSystem::addAnimationCath(int towerKind, int mineKind) {
  for (const Row& row : kRows) {
    // Rows already built are skipped, so many towers of one kind load their sheet once. A call
    // with 6 and 0 takes the three T6 rows; the mine rows fail against 0.
    if (animation(row.which) || (row.tower ? row.tower != towerKind : row.mine != mineKind)) continue;
    // The sheet comes first because the frames are looked up by the names it brings.
    loadEffectSheet(sheetOf(row));
    animations_[static_cast<size_t>(row.which)] = build(row);
  }
}

Animation* weaponAnimation(WeaponAnimation which) {
  // Does not create the store. If it or the animation is absent, the caller gets an empty
  // temporary animation, so the result is never null.
  Animation* cached = instance() ? instance()->animation(which) : nullptr;
  return cached ? cached : ReleasePool::add(new Animation);
}
