// What the shop lists in each of its categories, what an offer costs and why it cannot be had: all of it for
// the base that is shown, and without a scene.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/ui/shop/ItemKey.h"

class DVBuildingInfo;

enum ShopBlock {
  kNoBlock = -1,
  kTreasureBlock,
  kResourceBlock,
  kItemBlock,
  kArmyBlock,
  kEquipmentBlock,
  kDefenceBlock,
  kBagBlock,
  kDecorationBlock,
  kBuffBlock,
  kBlockCount
};

// The keys of a category's goods, in the order shown. `filter` names the one kind that is wanted, or in the
// treasure a resource.
std::vector<std::string> goodsOf(int block, const std::string& filter);
// Keeps the buildings that the highest headquarters allows, and the builder.
std::vector<std::string> checkAndFiltrateBuilding(std::vector<std::string> keys);
int getBuildingMaxLevel(const std::string& key);

inline constexpr const char* kBuilderKey = "exWorker.2";
inline constexpr int kMostBuilders = 5;

// Below 50 an error code is the level of the headquarters that is needed.
enum ShopError {
  kMoreAtLevel = 50,  // + the level that allows more of them
  kPlainTip = 100,    // + the number of a text
  kStorageFull = 101,
  kLacksCredit = 103,
  kHasAllBuilders = 105,
  kNeedsVip = 150,  // + the level
  kEventPrize = 200,
  kShieldRests = 1001,
};

struct Offer {
  explicit Offer(const std::string& key);

  bool blocked() const { return errorCode != 0 && errorCode != kLacksCredit; }
  bool tooDear() const;
  std::string priceText() const;
  std::string refusal() const;  // what the player is told of the error code

  ItemKey key;
  const Json::Value* row;  // of the tables; for a building its first level
  int price = 0;
  std::string currency;  // "gold", "credit", "ra", "rb", "rc", or none
  int errorCode = 0;
  int neededLevel = 0, neededVip = 0;     // of the headquarters and of the player; 0 when it is reached
  const DVBuildingInfo* count = nullptr;  // of buildings and ornaments
  bool owned = false, inUse = false;      // of a map
};

int resourcePackAmount(const std::string& name);
std::string resourcePackText(const std::string& name);
float shieldRestHours(const std::string& name);  // between two uses
int shieldRestLeft(const std::string& name);     // seconds; 0 when it may be used
int monthCardSecondsLeft();
// The payments to come: the server pays on each day after the purchase, its own days, and also on the last.
int monthCardDaysLeft();
bool refuseLongBuff(const std::string& group);  // tells the player when it runs more than 30 days
