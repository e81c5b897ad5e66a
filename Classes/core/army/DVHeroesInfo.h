// One hero roster of a base, near ("h1") or far ("h2"): its heroes, their order, and the repair of one hero
// at a time.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/core/army/HeroModel.h"
#include "engine/base/OrderedMap.h"

class DVBuilding;
class DVHeroHall;

class DVHeroesInfo : public Object {
 public:
  using Heroes = OrderedMap<RefPtr<HeroModel>>;
  using HeroList = std::vector<RefPtr<HeroModel>>;

  explicit DVHeroesInfo(BaseBody* home = nullptr) : home_(home) {}  // null: the player's own
  ~DVHeroesInfo() override;
  static DVHeroesInfo* create(const Json::Value& record, const std::string& category,
                              BaseBody* home = nullptr);
  bool init(const Json::Value& record, const std::string& category);

  PROPERTY(bool, IsMine, true)                                         // only set: the home tells
  virtual Heroes& getMyHeroes() { return heroes_; }                    // by id
  virtual const HeroList& getMyHeroesSort() const { return sorted_; }  // without the hall's hero
  virtual HeroModel* getRepairingModel() const { return repairing_; }

  HeroModel* hero(const std::string& id) const;
  void insertHero(HeroModel* hero);
  void deleteHero(HeroModel* hero);
  void sortHeroesInfo();
  HeroList getAllHeroesAfterSort() const;  // by commander level
  HeroModel* getAttackHero() const;
  void refreshHeroesProperty();

  void repaireHero(HeroModel* hero);
  void checkRepairingStatus();
  void updateRepairingHeroInfo(float seconds);  // every second
  void getStopRepairNoti();

 private:
  DVHeroHall* hall() const;
  DVBuilding* ownHall() const;  // of the own base while it is shown: where bars and animation are drawn
  bool shownAtHall(const HeroModel* hero) const;
  void resumeRepair(HeroModel* hero);
  static void addBar(DVBuilding* place);
  void startTimer();

  const Home home_;
  std::string category_;
  Heroes heroes_;
  HeroList sorted_;
  WeakPtr<HeroModel> repairing_;
};
