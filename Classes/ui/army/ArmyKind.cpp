/*
 * Turns a kind, which is just a type and a number, into the texts, pictures and figures of the
 * army panels. Nothing is cached: level, cost and status are looked up in the shown base's army at
 * each call, and missiles and troops go to different models behind the same methods. The widgets
 * below draw a kind's card and the buttons the panels share.
 */
#include "Classes/ui/army/ArmyKind.h"

#include <algorithm>

#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/core/Ask.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/UnitKeys.h"

namespace {
constexpr int kFaint = 100;
}

// The reverse of name(): "m3" is missile 3 and "c102" is troop 102, a dark one of rank 2. Whatever
// does not start with 'm' is taken for a troop.
ArmyKind ArmyKind::named(const std::string& name) {
  return name.starts_with('m') ? ArmyKind{kTypeMissile, unitNumber(name, 'm')}
                               : ArmyKind{kTypeTroop, unitNumber(name, 'c')};
}

std::string ArmyKind::picture(char size) const { return "UI/soilders/" + name() + "_" + size + ".png"; }
std::string ArmyKind::title() const {
  return isMissile() ? tr("missile.name." + name()) : tr("soldiers.name." + name());
}

// The number shown is the building level that opens the kind: c4 asks for level 4 of the first
// barracks, c103 for level 3 of the second. Missiles use their id as it is, up to kMissileKinds.
std::string ArmyKind::lockedText() const {
  if (isMissile()) return id > kMissileKinds ? tr("Stay_tuned") : tr("needMissileBaseLevel", id);
  return tr(isDark() ? "needBarrack2" : "needBarrack", rank());
}

std::string ArmyKind::statusText() const {
  switch (status()) {
    case SoldierConfig::kLocked:
      return lockedText();
    case SoldierConfig::kTechTooLow:
      return tr("soldier.needTc", upgrade().centreLevel);
    case SoldierConfig::kAtTop:
      return tr("soldier.maxLv");
    default:
      return "";
  }
}

SoldierModel* ArmyKind::troop() const {
  return shownSoldierConfig() ? shownSoldierConfig()->getSoldierModelWithName(name()) : nullptr;
}

MissileModel* ArmyKind::missile() const {
  return shownSoldierConfig() ? shownSoldierConfig()->getMissileModelWithName(name()) : nullptr;
}

int ArmyKind::level() const {
  return isMissile() ? ask(missile(), &MissileModel::getLevel) : ask(troop(), &SoldierModel::getLevel);
}

int ArmyKind::unitCost() const {
  return isMissile() ? ask(missile(), &MissileModel::getRes) : ask(troop(), &SoldierModel::getNeedResure);
}

int ArmyKind::status() const {
  const SoldierConfig* army = shownSoldierConfig();
  // Without an army every kind counts as locked, so statusText() falls back to lockedText().
  if (!army) return SoldierConfig::kLocked;
  return isMissile() ? army->getMissileStatusWithSoldier(name())
                     : army->getSoldierTrainingStatusWithSoldier(id);
}

ArmyKind::Upgrade ArmyKind::upgrade() const {
  // Generic because the two models are separate types with the same getters; a null model gives
  // zeros.
  const auto of = [](const auto* model) {
    return model ? Upgrade{model->getUpgradeNeedRes(), model->getUpgradeNeedTime(),
                           model->getNextLevelNeedTcLevl()}
                 : Upgrade{};
  };
  return isMissile() ? of(missile()) : of(troop());
}

// Each level of the second barracks opens one dark kind, so its highest level is also their
// number.
int darkKindsSwitchedOn() { return std::clamp(getBuildingMaxLevel("barracks", "b2"), 0, kTroopKinds); }

// --- Widgets

const char* cardPicture(bool locked) { return locked ? "trainCenterDotLine.png" : "head_bg.png"; }

// Only ever dims. A card that is drawn again after being unlocked must have its opacity restored
// first, as KindCard::refreshInfo does.
void dressCard(Node* card, ArmyKind kind, bool locked) {
  Sprite* portrait =
      addIcon(card, kind.picture('n'), {card->width() / 2, card->height() / 2}, {.scale = 0.9f});
  if (!locked) return;
  card->setOpacity(kFaint);
  portrait->setOpacity(kFaint);
}

DVLabel* addCardText(Node* card, const std::string& text, float size) {
  return addLabel(card, text, {card->width() / 2, card->height() / 2},
                  {.size = size, .box = {card->width() - 16, 0}, .z = 3});
}

// The label starts empty, so the caller has to fill in the price. It is a child of the button and
// shrinks with it: size 32 shows as about 22.
DVLabel* addFinishButton(Node* parent, Point place, Callback<Node*> action) {
  DVMenuItem* button = addButton(parent, kYellowButton, "", place, std::move(action), {.costs = true});
  button->setScale(0.7f);
  addIcon(button, "icon_gold.png", {58, 43});
  return addLabel(button, "", {90, 40}, {.size = 32, .anchor = {0, 0.5f}, .fit = 95});
}

// Must come before setEnabled, which uses both buttons unchecked.
Menu* PageArrows::addTo(Node* parent, Callback<Node*> onLeft, Callback<Node*> onRight) {
  Menu* menu = addMenu(parent, priority::kScrollView, 5);
  left = addButton(menu, {"UI/factory/Btn_left.png"}, "", {25, 260}, std::move(onLeft));
  right = addButton(menu, {"UI/factory/Btn_right.png"}, "", {935, 260}, std::move(onRight));
  return menu;
}

void PageArrows::setEnabled(bool enabled) const {
  left->setEnabled(enabled);
  right->setEnabled(enabled);
}
