// The shop: a front page of categories, the list of one category's offers, and the bag. What is listed and
// what it costs stands in ShopGoods.h, what the bag holds in Bag.h.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

#include "Classes/STL/MultiColumnTableView.h"
#include "Classes/STL/TabRow.h"
#include "Classes/ui/army/smithy/DVEquipTips.h"
#include "Classes/ui/common/DVUIController.h"

class DiamondTips;
class DVPropTips;
class DVProtectLabel;
class DVTableViewSpriteCell;
struct Card;
struct Offer;

class ShopUICtrol : public DVUIController,
                    public TableSource,
                    public TableDelegate,
                    public DVEquipTipsListener {
 public:
  static constexpr int kTag = 90;
  enum TableTag { kBlockTable = 1, kItemTable = 2, kBagTable = 3 };

  CREATE(ShopUICtrol)
  static ShopUICtrol* shared();
  bool init() override;
  void closeMenu(Node* sender) override;

  PROPERTY(bool, IsOpenSmallDialog, false)  // a purchase waits for its confirmation
  PROPERTY(std::string, FilterCate, "")     // of the open category
  MultiColumnTableView* getBagTableView() const { return bagTable_; }

  // --- Pages (ShopUICtrol.cpp)
  void openBlock(int index, const std::string& name);  // a ShopBlock; `name` keeps the goods of one kind
  void setTableViewContentOffSetIndex(int column);
  void backButtonClick(Node* sender);
  void doCalledVipItem(Node* sender);
  void refreshGold();
  void refreshCredit();
  void refreshOffers();  // and the two counters
  void refreshProtectLabels();
  void useProtectResetLaebelWithName(const std::string& name);
  void changeAmi(Node* card);  // turns it to its description

  int rowCount(TableView* table) override;
  Size rowSize(TableView* table, int index) override;
  TableCell* row(TableView* table, int index) override;
  void rowTouched(TableView* table, TableCell* cell) override;

  // --- Buying (ShopUICtrol_buying.cpp)
  void payGoldToBuy(Node* sender);
  void changeMap();
  void paymentCallback(Node* sender);
  void doPayment(Node* sender);

  // --- The bag (ShopUICtrol_bag.cpp)
  void selectTabIndex(Node* sender);
  int getCurrentCount() const;
  std::string getItemName(int index) const;
  // These use an item, also from a dialog that has outlived the shop.
  static void uesPropByName(const std::string& key, int count);
  static void useSoldierCard(const Card& card, int count);
  static void useSpecialCard(const Card& card, int count);
  static bool useInShopTimeAllCard(const Card& card, int count);  // true: its goods are to be given
  void sellEquipToGetCredit(Node* sender) override;
  void setHeroValue(const Json::Value& data);  // the reply to a hero card

 private:
  using Cell = DVTableViewSpriteCell;

  Node* addPage();
  template <class Table>
  Table* addTable(Node* page, TableTag tag, Rect place);
  void addCounters();
  void showPage(Node* page);
  bool openCategory(int index, const std::string& filter);
  Node* makeCategory(int index);
  Node* makeOffer(Cell* cell, int index);
  void turn(Cell* cell, void (ShopUICtrol::*midway)(Cell*));
  void changeAmiCallFunc(Cell* cell);
  void cellTouchedCallFunc(Cell* cell);
  static bool guided();
  static void tellGuides();  // a tutorial that waits for this touch goes on

  void offerTouched(int index);
  void mapTouched(const Offer& offer);
  void goldTouched(const Offer& offer);
  void askToBuy(const Offer& offer);
  void showQuestion(Node* dialog);
  bool pay();
  void startStorePurchase();

  void addBag();
  void refreshBag();
  static void refreshOpenBag();
  static void closeOpenShop();
  void bagTouched(Cell* cell);
  void hideTips();

  WeakPtr<Node> homeLayer_, blockLayer_, bagLayer_, blockBack_, vipButton_;
  WeakPtr<TableView> itemTable_;
  WeakPtr<MultiColumnTableView> blockTable_, bagTable_;
  WeakPtr<DVLabel> blockTitle_, gold_, credit_;
  std::vector<WeakPtr<DVProtectLabel>> protectLabels_;
  std::vector<std::string> itemKeys_;
  bool closing_ = false;

  std::string itemKey_, payType_;  // of the purchase that is asked about
  int price_ = 0, mapIdToUse_ = -1, payIndex_ = 0;
  double busyUntil_ = 0;  // the second of two quick taps must not start another purchase

  TabRow bagTabs_;
  std::vector<std::string> bagKeys_;
  WeakPtr<DVEquipTips> equipTips_;
  WeakPtr<DiamondTips> diamondTips_;
  WeakPtr<DVPropTips> propTips_;
};
