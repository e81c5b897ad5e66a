// The cards of the base that was loaded last, in use or out of date: five kinds that work alike.
#pragma once

#include <json/value.h>

#include <array>
#include <string>
#include <vector>

#include "Classes/core/items/CurrentStock.h"

// Category in rewards and replies; name of the stock; names of the two key lists; operation that adds a card.
#define CARD_KINDS(KIND)                                            \
  KIND("soildercard", SoldierCardJson, SoldierKeys, addSoldierCard) \
  KIND("herocard", HeroCardJson, HeroesKeys, addHeroCard)           \
  KIND("heroJfBook", HeroJfBookJson, JfBookKeys, addJfBook)         \
  KIND("rescard", ResMetalJson, ResMetalKeys, addResMetalCard)      \
  KIND("missilecard", MissileCardJson, MissileCardKeys, addMissileCard)

class SoldierCardManager : public CurrentStock<SoldierCardManager> {
 public:
  using Keys = std::vector<std::string>;

#define KIND(category, Stock, KeyList, add) category,
  static constexpr const char* kCategories[] = {CARD_KINDS(KIND)};
#undef KIND

  virtual bool init(const Json::Value& cards);

  // The stock: {"inUse": {time key: {name: {"num"}}}, "outDate": {name: {"num"}}}. In-use keys are
  // "time-name".
#define KIND(category, Stock, KeyList, add)                                                 \
  virtual Json::Value get##Stock() const { return kind(category).stock; }                   \
  virtual void set##Stock(Json::Value stock) { kind(category).stock = std::move(stock); }   \
  virtual Keys& get##KeyList() { return kind(category).inUse; }                             \
  virtual void set##KeyList(Keys keys) { kind(category).inUse = std::move(keys); }          \
  virtual Keys& getOutDate##KeyList() { return kind(category).outDate; }                    \
  virtual void setOutDate##KeyList(Keys keys) { kind(category).outDate = std::move(keys); } \
  void add(const std::string& name, int number, const std::string& time) {                  \
    addCard(category, name, number, time);                                                  \
  }
  CARD_KINDS(KIND)
#undef KIND

  // The count is set, not added. False for an unknown category.
  bool addCard(const std::string& category, const std::string& name, int number, const std::string& time);

  Keys keysOf(const std::string& category);  // those in use, then those out of date
  // An empty time stands for the cards that are out of date.
  int countOf(const std::string& category, const std::string& name, const std::string& time);
  void removeCards(const std::string& category, const std::string& name, const std::string& time, int number);

 private:
  struct Kind {
    const char* category;
    Json::Value stock;
    Keys inUse, outDate;
  };
  Kind* find(const std::string& category);
  Kind& kind(const char* category) { return *find(category); }
  const Kind& kind(const char* category) const {
    return *const_cast<SoldierCardManager*>(this)->find(category);
  }

#define KIND(category, Stock, KeyList, add) Kind{category, {}, {}, {}},
  std::array<Kind, 5> kinds_{CARD_KINDS(KIND)};
#undef KIND
};
