// The numbers of a building that holds resources: it decides once what can be taken from it, and hands that
// out hit by hit. `body` is the DVBuilding.
#pragma once

#include <optional>

#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/core/Resource.h"

class BattleRecordMgr;
class DVBuilding;

class BattleResBaseBuilding : public BattleBaseBuilding {
 public:
  // The parts of a player's stock that can be taken; uranium is safer in the storage than at its producer.
  static constexpr double kStoredPart = 0.2, kStoredRcPart = 0.05, kProducedPart = 0.5,
                          kProducedRcPart = 0.75, kBastionPart = 0.1, kBastionRcPart = 0.05;

  static BattleResBaseBuilding* create(Node* body, const std::string& category, const std::string& name,
                                       float life, float maxLifeCfg, float defense, int bid);

  HitResult beAttackedAndTakcResource(BattleBaseElement* attacker, float factor);
  const Resources& getFull() const { return full_; }  // before the protection of low levels
  Resources onOffer() const;                          // what can still be taken

 private:
  enum class Holder { Storage, Producer, Bastion };

  DVBuilding* building() const;
  void setparam();
  void setStorageParam();
  void setRcStorage();
  void setProducerParam(int amount);
  void setABStorage();
  void shareWithStorages(std::initializer_list<Resource> resources, int reserve, double part);

  float protection() const;
  Resources withProtection(float part) const;
  int take(Resource resource, int amount, HitResult result);
  void takeResourceFromProducer(float share, HitResult result, BattleRecordMgr& record);
  void takeResourceExecresPerAttack(float share, HitResult result, Resources& pool);

  Holder holder_ = Holder::Storage;
  Resources left_, full_;
  bool neverMoreThanAll_ = false;    // a protection factor above 1 counts as 1 here
  std::optional<float> protection_;  // known from the first hit on
};
