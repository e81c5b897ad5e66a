/*
 * Decides how much loot a building holds and lets hits carry it off. create fills full_ by the
 * kind of building; the first hit that counts fixes the protection factor and scales left_ by it,
 * and take then runs left_ down while the loot is added to the battle's record. Storages depend on
 * the order of their creation, since each one looks at the loot of those already set up.
 */
#include "Classes/battle/BattleResBaseBuilding.h"

#include <algorithm>
#include <cmath>

#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVStorage.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"

namespace {

enum LootAnimation { kOfProducer = 0, kOfStorage = 1 };

int nint(double value) { return truncated(std::round(value)); }

bool onStage() { return DvGM::shared()->getAttackLevel() > 0; }
bool onWarField() { return DvGM::shared()->getIsAllianceBattleField(); }

// A storage's share of the loot, as the server reckons it: by the room for metal, or where no storage has
// any, by the room for uranium.
double shareOf(const DVStorage* storage, const std::vector<DVStorage*>& storages) {
  // Rooms of 100 and 300 give shares of 0.25 and 0.75. If neither kind of room adds up to
  // anything, the storages share equally.
  for (const auto capacity : {&DVStorage::getmaxRa, &DVStorage::getmaxRc}) {
    double sum = 0;
    for (const DVStorage* each : storages) sum += (each->*capacity)();
    if (sum > 0) return (storage->*capacity)() / sum;
  }
  return 1.0 / static_cast<double>(storages.size());
}

}  // namespace

BattleResBaseBuilding* BattleResBaseBuilding::create(Node* body, const std::string& category,
                                                     const std::string& name, float life, float maxLifeCfg,
                                                     float defense, int bid) {
  auto* holder = ReleasePool::add(new BattleResBaseBuilding);
  holder->setUp(body, category, name, life, maxLifeCfg, defense, bid);
  // The first matching kind decides, so the headquarters never gets a storage's share. A building
  // of no kind named here holds no loot.
  if (holder->isHeadquarters())
    holder->setparam();
  else if (dynamic_cast<DVStorage*>(body))
    name == "s2" ? holder->setRcStorage() : holder->setStorageParam();
  else if (const auto* producer = dynamic_cast<DVProducer*>(body))
    holder->setProducerParam(producer->producerResAmount());
  else if (dynamic_cast<DVAllianceBuilding*>(body))
    holder->setABStorage();
  // Rounding can push the last storage's remainder below zero: four equal storages sharing 2 get
  // 1, 1 and 1, which leaves -1 for the last.
  for (const Resource resource : kResources) holder->full_[resource] = std::max(0, holder->full_[resource]);
  holder->left_ = holder->full_;
  return holder;
}

DVBuilding* BattleResBaseBuilding::building() const { return static_cast<DVBuilding*>(getbody()); }

void BattleResBaseBuilding::setparam() {
  neverMoreThanAll_ = true;
  // The headquarters holds the stock only up to kHeadquartersStore; the storages share what lies
  // above it.
  for (const Resource resource : {Resource::ra, Resource::rb})
    full_[resource] = std::min(stockOf(currentAccount(false), resource), kHeadquartersStore);
}

void BattleResBaseBuilding::setStorageParam() {
  shareWithStorages({Resource::ra, Resource::rb}, kHeadquartersStore, kStoredPart);
}

void BattleResBaseBuilding::setRcStorage() {
  neverMoreThanAll_ = true;
  // No reserve is taken off, because the headquarters holds no rc.
  shareWithStorages({Resource::rc}, 0, kStoredRcPart);
}

// The last storage of a kind to enter the battle takes what the others' rounding has left.
void BattleResBaseBuilding::shareWithStorages(std::initializer_list<Resource> resources, int reserve,
                                              double part) {
  const DVBuildingSystem* buildings = currentBuildingSystem(false);
  if (!buildings) return;
  std::vector<DVStorage*> storages;
  for (DVBuilding* each : buildings->getBuildArrayByCategory(getcategory(), getname())) {
    if (each->getStatus() == kStateConstruction) return;
    storages.push_back(static_cast<DVStorage*>(each));
  }
  auto* self = static_cast<DVStorage*>(building());
  bool last = true;
  Resources others;
  for (const DVStorage* other : storages) {
    if (other == self) continue;
    const auto* loot = dynamic_cast<BattleResBaseBuilding*>(other->getbattleBase());
    // One storage without loot or without its mark means that more are to come, so this one takes
    // its calculated share and not the remainder.
    last = last && loot && other->getisBeenStorage();
    if (loot) others += loot->full_;
  }
  for (const Resource resource : resources) {
    const double stock =
        std::max(0.0, static_cast<double>(stockOf(currentAccount(false), resource)) - reserve);
    // On a stage or the war field the whole stock is at stake, elsewhere only the given part of
    // it.
    const double all = onStage() || onWarField() ? stock : stock * part;
    // If 10 are split equally among three, the first two get 3 each and the last gets 4.
    full_[resource] = nint(last ? all - others[resource] : all * shareOf(self, storages));
  }
  // Marked only after full_ is set, so a marked storage has an amount that the next one can
  // subtract.
  self->setisBeenStorage(true);
}

void BattleResBaseBuilding::setProducerParam(int amount) {
  holder_ = Holder::Producer;
  // A stage has only its stock to give: its uploads have no place for what lies in its mines.
  if (building()->getStatus() == kStateConstruction || onWarField() || onStage()) return;
  for (const Resource resource : kResources)
    if (getname() == keyOf(resource))
      full_[resource] = nint(amount * (resource == Resource::rc ? kProducedRcPart : kProducedPart));
}

void BattleResBaseBuilding::setABStorage() {
  holder_ = Holder::Bastion;
  const auto* bastion = static_cast<DVAllianceBuilding*>(building());
  full_ = {nint(bastion->getRa() * kBastionPart), nint(bastion->getRb() * kBastionPart),
           nint(bastion->getRc() * kBastionRcPart)};
}

// Gives the part of full_ that may be robbed. Stages have no protection, and in alliance war only
// producers are subject to it.
float BattleResBaseBuilding::protection() const {
  const BaseBody* base = shownBody();
  const bool war = onWarField() || DvGM::shared()->getIsAllianceBattleFieldVisit();
  if (!base || onStage() || (war && holder_ != Holder::Producer)) return 1;
  const float factor = base->getLowLevelProtectPercent();
  // The factor may exceed 1: a storage with 100 then offers 120 at 1.2. The headquarters and the
  // rc storage are held to 1.
  return neverMoreThanAll_ ? std::min(factor, 1.0f) : factor;
}

Resources BattleResBaseBuilding::withProtection(float part) const {
  Resources loot;
  for (const Resource resource : kResources)
    loot[resource] = nint(static_cast<float>(full_[resource]) * part);
  return loot;
}

Resources BattleResBaseBuilding::onOffer() const {
  if (getlife() <= 0) return {};  // nobody can rob a ruin
  // Before the first hit that counts, the factor is asked afresh at each call; afterwards left_
  // holds the answer.
  return protection_ ? left_ : withProtection(protection());
}

HitResult BattleResBaseBuilding::beAttackedAndTakcResource(BattleBaseElement* attacker, float factor) {
  const float share = beAttackedToReturnAttackDamage(attacker, factor);
  const HitResult result = beAttacked(attacker, factor);
  BattleRecordMgr* record = BattleRecordMgr::running();
  // The hit itself has already been dealt with; without a record only the robbing is left out.
  if (result == kHitRefused || !record) return result;
  // Fixed once, so that left_ and the amounts of later hits rest on the same factor even if the
  // base's protection changes.
  if (!protection_) {
    protection_ = protection();
    left_ = withProtection(*protection_);
  }
  if (holder_ == Holder::Producer)
    takeResourceFromProducer(share, result, *record);
  else
    takeResourceExecresPerAttack(share, result,
                                 holder_ == Holder::Bastion ? record->bastionLoot : record->storageLoot);
  return result;
}

// The rounded amounts of many small hits may add up to more than there is.
int BattleResBaseBuilding::take(Resource resource, int amount, HitResult result) {
  int& left = left_[resource];
  // The destroying hit takes all that is left, including what earlier rounding held back. Any
  // other hit takes at most what is left: 5 asked of 3 gives 3.
  const int taken = result == kHitDestroyed ? left : std::max(0, std::min(amount, left));
  left -= taken;
  return taken;
}

void BattleResBaseBuilding::takeResourceExecresPerAttack(float share, HitResult result, Resources& pool) {
  Resources taken;
  for (const Resource resource : kResources)
    taken[resource] =
        take(resource, nint(share * static_cast<float>(full_[resource]) * *protection_), result);
  pool += taken;
  // The destroying hit's loot still enters the pool, but the animation is given zeros.
  const Resources shown = result == kHitDestroyed ? Resources() : taken;
  if (building()) building()->resourcesBeAttackedAnim(kOfStorage, shown.ra, shown.rb, shown.rc);
}

void BattleResBaseBuilding::takeResourceFromProducer(float share, HitResult result, BattleRecordMgr& record) {
  Resources taken;
  for (const Resource resource : kResources) {
    const auto whole = static_cast<float>(nint(static_cast<float>(full_[resource]) * *protection_));
    // Unlike at a storage, the share is cut off, not rounded: 0.25 of 7 gives 1. The remainder
    // stays in left_ for the hit that destroys the producer.
    taken[resource] = take(resource, truncated(share * whole), result);
  }
  record.producerLoot += taken;
  const int amount = taken.ra + taken.rb + taken.rc;  // it makes only one of them
  // Kept for each building besides the total in producerLoot, and also called when the amount is
  // 0.
  record.includeRespByBid(bid_, getcategory(), getname(), amount);
  if (building()) building()->resourcesBeAttackedAnim(kOfProducer, amount, 0, 0);
}
