/*
 * Draws one base of the war map from its JSON record and turns a tap on it into the map's
 * selection. initWithJson keeps the record and builds picture, workers, stars and name from it;
 * tag and phase must be set by then, because title() and addStars() read them. DvGM holds the
 * selected tile, so showinfoUI can take the ring off the previous one before it marks itself and
 * opens a new panel from the record.
 */
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"

#include <algorithm>

#include "Classes/STL/TextField.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/ui/alliance/war/AllianceBattleDownInfoUI.h"
#include "Classes/ui/alliance/war/WarPieces.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/scene/Action.h"

namespace {

using Tile = AllianceBattleBuildItem;

constexpr int kLastLook = 9;
constexpr Point kStarSlots[kStarsOfABase] = {{-18, 83}, {0, 90}, {18, 83}},
                kWorkers[] = {{-59, -34}, {-67, -12}};

// From 1 upwards the ruin is the same for every level; from 0.5 the level's damaged picture is
// used, so level 4 at 0.6 gives basic0_4_damagedbody.png.
std::string basePicture(int level, float destroyed) {
  if (destroyed >= 1) return "buildings/basement/basic0_1_destroyedbody.png";
  return formatText("buildings/basement/basic0_%d_%s.png", level, destroyed >= 0.5f ? "damagedbody" : "body");
}

void pulse(Node* marker, float seconds, float large, float small) {
  marker->run(act::forever(act::sequence(act::scaleTo(seconds, large), act::scaleTo(seconds, small))));
}

}  // namespace

// DvGM outlives the map's tiles, so a tile that goes withdraws itself as the selection. The
// comparison leaves another tile's selection alone.
Tile::~AllianceBattleBuildItem() {
  if (DvGM::shared()->getSelectAllianceItem() == this) DvGM::shared()->setSelectAllianceItem(nullptr);
}

int Tile::getId() const { return json::intAt(record_, "id"); }

std::string Tile::title() const {
  // Tag 1003 on the own side gives "3." before the name, so the side has to be read from the
  // record first.
  return std::to_string(tag() - (IsselfAliance_ ? kOwnTags : kEnemyTags)) + "." +
         json::textAt(record_, "name");
}

void Tile::initWithJson(const Json::Value& member) {
  record_ = member;
  IsselfAliance_ = json::boolAt(member, "myTeam");
  // The level becomes part of a file name, so 12 is drawn as 9 and 0 as 1.
  Level_ = std::clamp(json::intAt(member, "blevel"), 1, kLastLook);
  base_ = addButton(addMenu(this, priority::kOnMap, 98, kBase), {shrinkable(basePicture(Level_, 0)).c_str()},
                    "", {}, call(this, &Tile::showinfoUI), {.tag = kBase});
  base_->setScale(0.2f);
  if (step_ > kWarPreparation) {
    Pictures::shared().loadAtlas("UI/soldierres/worker.plist");
    // One worker for each fight up to the number of places: a fightNum of 5 still shows two.
    for (int i = 0; i < std::min<int>(json::intAt(member, "fightNum"), std::size(kWorkers)); ++i)
      addIcon(this, "worker_stand1_1_1.png", kWorkers[i], {.scale = 0.4f, .z = 2});
  }
  if (json::boolAt(member, "beingAttack"))
    addIcon(this, "icon_Checkpoint.png", {}, {.scale = 0.7f, .z = 9999});
  addStars();
  name_ = addForeignText(this, title(), {0, 60}, {.size = 14, .fit = 130, .z = 99, .outlined = true});
  if (const Json::Value& best = json::get(member, "bestReport"); !json::isEmpty(best))
    showUIWithDamage(json::floatAt(best, "pt"));
}

// Whatever their names say, the first picture is an empty slot and the second a star that was won.
void Tile::addStars() {
  const int taken = json::intAt(record_, "start");
  // A base without a taken star gets no empty slots either. With 2 taken after the preparation,
  // three slots are drawn and won stars cover the first two.
  for (int i = 0; taken > 0 && i < kStarsOfABase; ++i) {
    if (step_ > kWarPreparation)
      addIcon(this, "commadstar_light.png", kStarSlots[i], {.scale = 0.5f, .z = 99});
    if (i < taken) addIcon(this, "commadstar_gray.png", kStarSlots[i], {.scale = 0.5f, .z = 99});
  }
}

void Tile::showUIWithDamage(float rate) {
  if (Sprite* picture = makePicture(shrinkable(basePicture(Level_, rate))); picture && base_)
    base_->setPicture(picture);
}

void Tile::bestattackaction() {
  pulse(addIcon(this, "UI/battlecommand/aim.png", {0, -5}, {.z = 0, .tag = kAim}), 0.5f, 1.3f, 0.8f);
}

void Tile::showinfoUI() {
  if (json::boolAt(record_, "beingAttack")) return;
  remove(kAim);
  DvGM* game = DvGM::shared();
  // Comes before the new ring is added, so a second tap on the same tile replaces its ring instead
  // of adding another.
  if (Tile* before = game->getSelectAllianceItem()) before->refreshIsSelect(false);
  // Has to precede the panel's init, which takes its heading from the selected tile.
  game->setSelectAllianceItem(this);

  AllianceBattleDownInfoUI* panel = AllianceBattleDownInfoUI::create();
  replaceOnHud(panel, hud::kWarBaseDetails);
  warPhase() < kWarFighting ? panel->initWithJson(record_) : panel->initWithBattleJson(record_);

  if (name_) name_->setColor(IsselfAliance_ ? kPaleYellow : kSoftRed);
  const char* ring =
      IsselfAliance_ ? "UI/battlecommand/selectotheralliance.png" : "UI/battlecommand/selectselfalliance.png";
  pulse(addIcon(this, ring, {0, -5}, {.scale = 0.7f, .z = 0, .tag = kSelection}), 0.4f, 0.9f, 0.5f);
}

void Tile::refreshIsSelect(bool unused) {
  remove(kSelection);
  if (name_) name_->setColor(kWhite);
}

void Tile::callbacktorefresh(const Json::Value& reply) {
  // Each new panel is built from this record, so the tile must keep its own copy current.
  noteContribution(record_, reply);
  const Tile* selected = DvGM::shared()->getSelectAllianceItem();
  auto* panel = onHud<AllianceBattleDownInfoUI>(hud::kWarLowerPanel);
  if (panel && selected && selected->getId() == getId()) panel->callbacktorefresh(reply);
}
