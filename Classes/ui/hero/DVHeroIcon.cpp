/*
 * Draws one hero place: a frame with portrait, level star, roster icon and state icon, or an empty
 * frame that can carry the terms for opening it. setHeroInfo rebuilds the picture, and init and
 * setHeroJsonInfo call it with null to get back to an empty place. The selection light is a
 * separate child, so a change of hero leaves it as it is.
 */
#include "Classes/ui/hero/DVHeroIcon.h"

#include "Classes/core/progress/VipInfo.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

// Indexed by the hero's status, so the entries must stay in the order of the status values.
constexpr const char* kStateIcons[] = {"", "bg_state_attack.png", "bg_state_standby.png",
                                       "bg_state_sleep.png", "GeneralStateIcon.png"};

}  // namespace

DVHeroIcon* addHeroIcon(Node* parent, HeroModel* hero, kHeroLvType type, Point corner, int z) {
  DVHeroIcon* icon = DVHeroIcon::create();
  // The type goes first because setHeroInfo uses it to pick the level and the place of the star.
  icon->setHeroLvType(type);
  icon->setHeroInfo(hero);
  icon->setPosition(corner);
  parent->add(icon, z);
  return icon;
}

bool DVHeroIcon::init() {
  setContentSize({2 * kMiddle.x, 2 * kMiddle.y});
  light_ = addIcon(this, "UI/hero/circle_light.png", kMiddle, {.z = 0});
  light_->setVisible(false);
  badge_ = addLevelStar(this, 1, {});
  stateBg_ = addIcon(this, "bg_state.png", {10, 5}, {.anchor = kBottomLeft, .z = 3});
  // Comes last because it touches the badge and the state background made above.
  setHeroInfo(nullptr);
  return true;
}

DVSoldierLevelStar* DVHeroIcon::badge() const { return static_cast<DVSoldierLevelStar*>(badge_.get()); }
void DVHeroIcon::setLightSelect(bool lit) { light_->setVisible(lit); }

void DVHeroIcon::setStateBgVisible(bool visible) {
  // The roster and state icons do not exist until a first hero has been set, hence the check for
  // null.
  for (Sprite* part : {stateBg_.get(), roster_.get(), state_.get()})
    if (part) part->setVisible(visible);
}

void DVHeroIcon::showPortraitOnly() {
  setStateBgVisible(false);
  badge_->setVisible(false);
}

void DVHeroIcon::setHeroInfo(HeroModel* hero) {
  hero_ = hero;
  // The portrait is a child of the face and goes with it. The roster and state icons hang on this
  // node and are replaced by their own methods.
  if (face_) face_->removeFromParent();
  const std::string frame = hero ? qualityFramePath(hero) : "";
  face_ = addIcon(this, frame.empty() ? "UI/hero/circleEmpty_bg.png" : frame, {}, {.anchor = kBottomLeft});
  badge_->setVisible(hero != nullptr);
  setStateBgVisible(hero != nullptr);
  if (!hero) return;
  addIcon(face_, portraitPath(hero), {11, 11}, {.anchor = kBottomLeft, .z = -1});
  badge()->setIsCommander(type_ == kHeroLvCommander);
  badge_->setPosition(type_ == kHeroLvCommander ? Point{11, 138} : Point{15, 150});
  resetLevel();
  setCategorySprite(hero->getCategory());
  // Follows setStateBgVisible because it may hide the background again when the state has no
  // picture.
  resetStateIcon();
}

void DVHeroIcon::resetLevel() {
  if (hero_) badge()->setLevel(type_ == kHeroLvCommander ? hero_->getCommanderLevel() : hero_->getLevel());
}

void DVHeroIcon::setCategorySprite(const std::string& roster) {
  if (roster_) roster_->removeFromParent();
  roster_ = addIcon(this, roster == "h1" ? "icon_melee.png" : "icon_remote.png", {30, 26}, {.z = 4});
}

void DVHeroIcon::resetStateIcon() {
  if (state_) state_->removeFromParent();
  if (!hero_) return;
  // A running repair is shown in place of the status.
  const std::string picture =
      hero_->getRepairTime() != 0 ? "bg_state_repair.png" : kStateIcons[hero_->getStatus()];
  stateBg_->setVisible(!picture.empty());
  state_ = addIcon(this, picture, {130, 26}, {.z = 4});
}

void DVHeroIcon::setHeroJsonInfo(const Json::Value& place) {
  place_ = place;
  // Also clears the lock and text of an earlier place, since both are children of the old face.
  setHeroInfo(nullptr);
  if (place.isNull()) return;
  addIcon(face_, "CommanderLock.png", kMiddle + Point{0, 30});
  const int vip = json::intAt(place, "vip");
  const bool offered = type_ == kHeroLvOnOffer;
  // A place on offer names its gold price in white. Otherwise the text names the VIP level needed,
  // red while the player's is lower: if 3 is needed, level 2 sees red and level 3 yellow.
  addText(face_, offered ? tr("HeroVipOpenNeed", json::intAt(place, "gold")) : tr("HeroVipOpenTip", vip),
          kMiddle - Point{0, 10},
          {.size = 20,
           .color = offered               ? kWhite
                    : ownVipLevel() < vip ? kSoftRed
                                          : kYellow,
           .anchor = {0.5f, 1},
           .box = {width() - 20, 0},
           .outlined = true});
}

// --- Selling

void DVHeroIcon::offerSale() {
  addButton(this, {"UI/build_cancel.png"}, "", {136, 136}, call(this, &DVHeroIcon::changeSoulItem), {.z = 5})
      ->setScale(0.65f);
}

void DVHeroIcon::changeSoulItem(Node*) {
  // A hero in repair, in an upgrade or serving as a commander is not put up for sale.
  if (!hero_ || refused({{hero_->getRepairTime() != 0, "hero_is_repairing"},
                         {hero_->getUpgradeSt() != 0, "hero_is_upgrading"},
                         {hero_->getStatus() == kHeroStGeneral, "hero_is_battle"}}))
    return;
  openOnHud(askToSell(hero_), hud::kOverPanel);
}
