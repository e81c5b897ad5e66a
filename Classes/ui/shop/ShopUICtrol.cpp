/*
 * Runs the shop window, which holds three pages and shows one at a time: the categories, the
 * offers of one category, and the bag. showPage() makes the switch and has the visible page filled
 * anew; the tables then ask back through rowCount(), rowSize() and row(), which tell them apart by
 * tag. openCategory() must fill the list of keys before it shows the offers. Cards turn over by
 * actions, and a tick once a second counts down resting shields. Cards can be dropped by their
 * list meanwhile, so cellAround() is asked before a cell is used through one of its parts.
 */
#include "Classes/ui/shop/ShopUICtrol.h"

#include <algorithm>

#include "Classes/STL/DVTableViewSpriteCell.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/smithy/SmithParts.h"
#include "Classes/ui/army/smithy/SmithUIController.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/DVBuffUICrol.h"
#include "Classes/ui/shop/DVProtectLabel.h"
#include "Classes/ui/shop/ItemTips.h"
#include "Classes/ui/shop/ShopCard.h"
#include "Classes/ui/shop/VipUICtrl.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Action.h"

namespace {

// Indexed by ShopBlock, so the rows must keep the order of that enum. `below` is how far the
// picture sits under the middle of its ground.
constexpr struct {
  const char *title, *picture;
  float scale = 1, below = 30;
} kBlocks[kBlockCount] = {
    {"baowu", "UI/items/shop_baowu.png"},
    {"resource", "UI/items/shop_res.png"},
    {"items", "UI/items/shop_items.png"},
    {"solider", "UI/items/shop_soldier.png"},
    {"equip", "UI/items/shop_equip.png"},
    {"shop.defense", "UI/items/shop_def.png"},
    {"bag", "UI/items/shop_bag.png"},
    {"decoration", "UI/items/shop_decoration.png"},
    {.title = "buffer", .picture = "UI/items/shop_buffer.png", .scale = 0.85f, .below = 20},
};

constexpr struct {
  const char* icon;
  int (NetAccount::*amount)() const;
} kCounters[] = {{"icon_ra.png", &NetAccount::getRa},
                 {"icon_rb.png", &NetAccount::getRb},
                 {"icon_gold.png", &NetAccount::getGold},
                 {"icon_credit.png", &NetAccount::getCredit}};

constexpr const char* kCategoryGround = "shop_bigbg.png";
constexpr int kBagColumns = 8, kLeastBagRows = 10, kPageZ = 101;

Size sizeOf(const char* picture) { return ask(makePicture(picture), &Node::contentSize); }

int newGoodsIn(int block) {
  return json::intAt(DvGM::shared()->getShopMsgJson(), std::to_string(block), "total");
}

void noteSeen(int block) {
  // With 5 new goods in total and 3 of them in this block, the total falls to 2 and the block to
  // 0. Without new goods nothing is changed or reported.
  const int fresh = newGoodsIn(block);
  if (fresh <= 0) return;
  Json::Value badges = DvGM::shared()->getShopMsgJson();
  badges["total"] = addClamped(json::intAt(badges, "total"), -fresh);
  badges[std::to_string(block)]["total"] = 0;
  // The changes were made on a copy, so it has to be stored again.
  DvGM::shared()->setShopMsgJson(badges);
  NetAPI::shareInstance()->completeFunStepGuide("f3", block);
}

void returnToSmithy() {
  DvGM* game = DvGM::shared();
  if (!game->getIsSmithToShop()) return;
  // Cleared before the smithy opens, so that one visit from there leads back just once.
  game->setIsSmithToShop(false);
  SmithUIController* smithy = SmithUIController::create();
  if (!smithy) return;
  if (game->getSmithType() == kSmithGems) smithy->doItemDiamond();
  if (game->getSmithType() == kSmithEquipment) smithy->doItemEquip();
  openOnHud(smithy, hud::kOverPanel);
}

// Valid for cells of the offer table, whose picture comes from makeOffer(). The other tables hold
// other nodes.
ShopCard* cardOf(const DVTableViewSpriteCell* cell) { return static_cast<ShopCard*>(cell->getSprite()); }

// The cell that holds a part of a card; null once the list has dropped it.
DVTableViewSpriteCell* cellAround(Node* part) {
  for (; part; part = part->parent())
    if (auto* cell = dynamic_cast<DVTableViewSpriteCell*>(part)) return cell->index() < 0 ? nullptr : cell;
  return nullptr;
}

}  // namespace

ShopUICtrol* ShopUICtrol::shared() { return OpenWindow<ShopUICtrol>::shared(); }

bool ShopUICtrol::init() {
  if (!initUICtrl()) return false;
  OpenWindow<ShopUICtrol>::set(this);
  setTag(kTag);
  Pictures::shared().loadAtlas("pvr/shop_UI.plist");
  DvGM::shared()->setlastBuilding(nullptr);
  vipButton_ = addButton(this, {"vip_member.png"}, "", {750, 610}, call(this, &ShopUICtrol::doCalledVipItem),
                         {.z = 20});

  LabelLook title = kTitle;
  title.fit = 400;
  homeLayer_ = addPage();
  addLabel(homeLayer_, tr("shop"), {480, 608}, title);
  blockTable_ = addTable<MultiColumnTableView>(homeLayer_, kBlockTable, {15, 50, 920, 510});

  blockLayer_ = addPage();
  blockTitle_ = addLabel(blockLayer_, tr("shop"), {480, 608}, title);
  itemTable_ = addTable<TableView>(blockLayer_, kItemTable, {30, 105, 900, 455});
  addCounters();

  bagLayer_ = addPage();
  bagTable_ = addTable<MultiColumnTableView>(bagLayer_, kBagTable, {20, 70, 920, 500});
  addBag();

  const auto addBack = [this](Node* page) {
    return addButton(page, kBackButton, "", {32, 601}, call(this, &ShopUICtrol::backButtonClick),
                     {.anchor = {0.2f, 0.5f}, .z = 7});
  };
  addBack(bagLayer_);
  // This button is remembered because openBlock() may hide it; the one in the bag always stays.
  blockBack_ = addBack(blockLayer_);

  // Comes after the pages, the tables and the VIP button are made, since showPage() uses them.
  showPage(homeLayer_);
  // The waits are counted in seconds and each tick takes one off, so the interval has to stay 1.
  schedule(call(this, &ShopUICtrol::refreshProtectLabels), 1);
  return true;
}

// A page starts hidden and appears through showPage().
Node* ShopUICtrol::addPage() {
  Node* page = Node::create();
  page->setVisible(false);
  add(page, kPageZ);
  return page;
}

template <class Table>
Table* ShopUICtrol::addTable(Node* page, TableTag tag, Rect place) {
  Table* table = Table::create(place.size(), this, this, this);
  table->setPosition(place.origin());
  // The tag is how the callbacks know which table is asking.
  page->add(table, 2, tag);
  if (tag != kBagTable) table->setDirection(ScrollView::Direction::Horizontal);
  if (tag == kBlockTable) table->setFromTop(true);
  table->setScrollEnabled(!guided());  // the guides point at fixed places
  return table;
}

void ShopUICtrol::addCounters() {
  Node* strip = addIcon(blockLayer_, "shop_bottom.png", {480, 58}, {.z = 10});
  float x = 50;
  for (const auto& counter : kCounters) {
    Node* bar = addIcon(strip, "mainui_bar_short.png", {x, 32}, {.anchor = {0, 0.5f}});
    const float middle = bar->height() / 2;
    addIcon(bar, "icon_round.png", {10, middle}, {.z = 4});
    addIcon(bar, counter.icon, {10, middle + 2}, {.z = 5});
    DVLabel* amount = addLabel(bar, ask(shownAccount(), counter.amount), {50, middle + 2},
                               {.size = 20, .anchor = {0, 0.5f}, .fit = 110, .z = 4});
    // Gold and credits are found by their place in `kCounters`, so a change of that order must be
    // followed here. These two labels are kept for refreshGold() and refreshCredit().
    if (&counter == &kCounters[2]) gold_ = amount;
    if (&counter == &kCounters[3]) credit_ = amount;
    x += 220;
  }
}

void ShopUICtrol::refreshGold() { gold_->setText(amountText(ask(ownAccount(), &NetAccount::getGold))); }
void ShopUICtrol::refreshCredit() { credit_->setText(amountText(ask(ownAccount(), &NetAccount::getCredit))); }

void ShopUICtrol::closeMenu(Node* sender) {
  // A second call while the window closes does nothing, so a double tap cannot run the steps below
  // twice.
  if (std::exchange(closing_, true)) return;
  returnToSmithy();
  DVUIConfig::shared()->setIsOpenView(false);
  DVUIController::closeMenu(sender);
  // Hands the main screen the number of new goods that is left after noteSeen().
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl())
    hud->setShopMsg(json::intAt(DvGM::shared()->getShopMsgJson(), "total"));
}

void ShopUICtrol::doCalledVipItem(Node* sender) {
  if (bagLayer_->visible()) return;
  closeMenu(sender);
  // The shop may have been opened with the buff window still there; that one is closed as well
  // before the VIP window opens.
  if (DVBuffUICrol* buffs = DVBuffUICrol::shareBuffUICrol()) buffs->closeMenu(sender);
  openOnHud(VipUICtrl::create(), hud::kOverPanel);
}

bool ShopUICtrol::guided() { return DvGM::shared()->getCurNewTask() || DvGM::shared()->getInEquipTask(); }

void ShopUICtrol::tellGuides() {
  if (guided()) DVUIConfig::shared()->setIsActivate(true);
}

// --- Pages

void ShopUICtrol::showPage(Node* page) {
  hideTips();
  // The reload makes new cards, which enter their labels again in makeOffer(). Labels kept from
  // before would be left over from the old cards.
  protectLabels_.clear();
  // Visibility is set before the pages are filled, because rowCount() gives the bag no rows while
  // its page is hidden.
  for (Node* each : {homeLayer_.get(), blockLayer_.get(), bagLayer_.get()}) each->setVisible(each == page);
  vipButton_->setVisible(page != bagLayer_.get());  // a tab of the bag stands there
  if (homeLayer_->visible()) blockTable_->reload();
  if (blockLayer_->visible()) itemTable_->reload();
  if (bagLayer_->visible()) refreshBag();
}

void ShopUICtrol::backButtonClick(Node*) { showPage(homeLayer_); }

// A window that is opened for one thing has no way back to the front page.
void ShopUICtrol::openBlock(int index, const std::string& name) {
  tellGuides();
  // openCategory() runs first, and a refused category leaves the button alone. The whole treasure
  // keeps the way back; the treasure filtered to "rb" does not.
  if (openCategory(index, name) && (index != kTreasureBlock || !name.empty())) blockBack_->setVisible(false);
}

bool ShopUICtrol::openCategory(int index, const std::string& filter) {
  if (index < 0 || index >= kBlockCount) return false;
  noteSeen(index);
  // A refusal returns before the filter, the keys and the page are touched, so the player stays
  // where he was.
  if (index == kEquipmentBlock && refusedBelowHeadquarters(kSmithyLevel)) return false;
  setFilterCate(filter);
  // Must precede showPage(), whose reload reads these keys. For the bag the list is empty, as its
  // rows come from elsewhere.
  itemKeys_ = goodsOf(index, filter);
  blockTitle_->setText(tr(kBlocks[index].title));
  showPage(index == kBagBlock ? bagLayer_ : blockLayer_);
  return true;
}

void ShopUICtrol::setTableViewContentOffSetIndex(int column) {
  const float wanted = static_cast<float>(column) * rowSize(itemTable_, 0).width;
  // The furthest the list can scroll, or 0 when it is shorter than the table. With ten cards of
  // 300 in a table 900 wide this is 2100, so column 8, which would want 2400, ends at -2100.
  const float last = std::max(itemTable_->contentExtent().width - itemTable_->width(), 0.f);
  itemTable_->setOffset({-std::min(wanted, last), itemTable_->offset().y});
}

void ShopUICtrol::refreshOffers() {
  refreshGold();
  refreshCredit();
  // The place is put back after the reload, so the player keeps looking at the same cards. Labels
  // of the old cards are sorted out at the next tick.
  const Point place = itemTable_->offset();
  itemTable_->reload();
  itemTable_->setOffset(place);
}

// --- The three tables

int ShopUICtrol::rowCount(TableView* table) {
  // Buffs are the last category, so leaving them out means stopping the count at their index.
  if (table->tag() == kBlockTable) return isSwitchedOn("buff") ? kBlockCount : kBuffBlock;
  if (table->tag() == kItemTable) return static_cast<int>(itemKeys_.size());
  if (table->tag() != kBagTable || !bagLayer_->visible()) return 0;
  // Rounds up to full rows and shows at least ten: 20 things give 80 places, 81 give 88.
  return kBagColumns * std::max(kLeastBagRows, (getCurrentCount() + kBagColumns - 1) / kBagColumns);
}

Size ShopUICtrol::rowSize(TableView* table, int) {
  if (table->tag() == kItemTable) return sizeOf(ShopCard::kGround);
  const Size size = sizeOf(table->tag() == kBlockTable ? kCategoryGround : kBagSlot);
  return table->tag() == kBlockTable ? Size{size.width - 5, size.height}
                                     : Size{size.width * 1.2f, size.height * 1.5f};
}

TableCell* ShopUICtrol::row(TableView* table, int index) {
  Cell* cell = Cell::create();
  cell->setContentSize(rowSize(table, index));
  Node* picture = table->tag() == kBlockTable  ? makeCategory(index)
                  : table->tag() == kItemTable ? makeOffer(cell, index)
                                               : getSpriteInBag(getItemName(index));
  cell->setSprite(picture);
  // The anchor is in the middle so that turn() flips a card round its centre; the position makes
  // up for it by half the size.
  picture->setAnchor(0.5f, 0.5f);
  picture->setPosition(picture->width() / 2 + (table->tag() == kBagTable ? 10 : 0), picture->height() / 2);
  return cell;
}

Node* ShopUICtrol::makeCategory(int index) {
  const auto& block = kBlocks[index];
  Sprite* ground = Sprite::create();
  ground->setFrame(kCategoryGround);
  const float middle = ground->width() / 2;
  Node* picture =
      addIcon(ground, block.picture, {middle, ground->height() / 2 - block.below}, {.scale = block.scale});
  addIcon(ground, "shop_deco.png", {middle, 220}, {.z = 2});
  addText(ground, tr(block.title), {middle, 225}, {.size = 30, .color = kBlack, .fit = 220, .z = 3});
  // The badge hangs on the picture, not on the ground, so it shares the picture's scale.
  if (const int fresh = newGoodsIn(index); fresh > 0) {
    Node* badge = addIcon(picture, "numberBackground.png", {215, 200}, {.scale = 1.2f});
    addText(badge, fresh, {badge->width() / 2, badge->height() / 2},
            {.size = 16.8f, .fit = badge->width() - 6});
  }
  return ground;
}

Node* ShopUICtrol::makeOffer(Cell* cell, int index) {
  // The offer is worked out anew for each row that is made, so a reload brings the present prices
  // and limits. It ends with this method; the cell keeps what is needed of it after that.
  const Offer offer(itemKeys_[static_cast<size_t>(index)]);
  cell->setName(offer.key.text);
  cell->setType(offer.currency);
  cell->setPrice(offer.price);
  cell->setErrorCode(offer.errorCode);
  cell->setOwned(offer.owned);
  cell->setIsUsing(offer.inUse);
  ShopCard* card = ShopCard::create(offer, index, call(this, &ShopUICtrol::changeAmi));
  // Enters the countdown for the tick; cards without a shield have no such label.
  if (card->shieldLabel()) protectLabels_.emplace_back(card->shieldLabel());
  return card;
}

void ShopUICtrol::rowTouched(TableView* table, TableCell* touched) {
  hideTips();
  tellGuides();
  // A table on a hidden page must not react.
  if (!table->parent()->visible()) return;
  auto* cell = static_cast<Cell*>(touched);
  // A card that shows its back is just turned over again; buying takes another touch on the front.
  // This is asked before the check for a running turn, as turn() makes that check itself.
  if (cell->getIsChange()) return turn(cell, &ShopUICtrol::cellTouchedCallFunc);
  if (cell->getIsRotating()) return;
  playSound("Button.mp3", 0.5f);
  if (table->tag() == kBlockTable) openCategory(cell->index(), "");
  if (table->tag() == kItemTable) offerTouched(cell->index());
  if (table->tag() == kBagTable) bagTouched(cell);
}

// --- The two sides of a card

void ShopUICtrol::changeAmi(Node* card) {
  // The card knows nothing of its cell, so the cell is looked up from it. One that has been
  // dropped is ignored.
  if (Cell* cell = cellAround(card)) turn(cell, &ShopUICtrol::changeAmiCallFunc);
}

// The card holds the actions: while they run, it has its cell and the cell its window.
void ShopUICtrol::turn(Cell* cell, void (ShopUICtrol::*midway)(Cell*)) {
  // One turn at a time: a second one would swap the sides in the middle of the first.
  if (cell->getIsRotating()) return;
  cell->setIsRotating(true);
  // The two flips take 0.2 seconds together, so touches count again shortly after the card has
  // come to rest.
  cell->scheduleOnce(call(cell, &Cell::rotatingFalse), 0.3f);
  // `midway` swaps the sides at 90 degrees, when the card is seen edge-on and the change does not
  // show. The second half starts at -90, so that the new side is not mirrored.
  cell->getSprite()->run(act::sequence(
      act::flip(0.1f, 0, 90), act::call([=, this] { (this->*midway)(cell); }), act::flip(0.1f, -90, 0)));
}

void ShopUICtrol::changeAmiCallFunc(Cell* cell) {
  // Tells rowTouched() that the next touch turns the card back.
  cell->setIsChange(true);
  cardOf(cell)->showBack(true);
}

void ShopUICtrol::cellTouchedCallFunc(Cell* cell) {
  cell->setIsChange(false);
  cardOf(cell)->showBack(false);
}

// --- Shields that rest

void ShopUICtrol::refreshProtectLabels() {
  // After this the remaining labels have a cell, which the loop below relies on when it asks for
  // the index.
  std::erase_if(protectLabels_, [](const auto& label) { return !cellAround(label.get()); });
  // Rows are collected first and renewed after the loop, because renewing one makes a new card
  // whose label is added to the very list being walked.
  std::vector<int> rested;
  for (DVProtectLabel* label : protectLabels_) {
    if (label->getRTime() < 0) continue;
    // A wait of 1 ends with this tick. Its row is then built from a new offer, which finds the
    // shield ready. Negative values mean no wait and were passed over above.
    if (label->getRTime() == 1) rested.push_back(cellAround(label)->index());
    label->showWait(label->getRTime() - 1);
  }
  for (int index : rested) itemTable_->updateRow(index);
}

void ShopUICtrol::useProtectResetLaebelWithName(const std::string& name) {
  // Starts the rest right after use without a reload: 2 hours become 7200 seconds. The cell gets
  // the code as well, so that it agrees with the dimmed card. The search ends at the first shield
  // of that name, and nothing happens if its card is not in the list.
  for (DVProtectLabel* label : protectLabels_)
    if (Cell* cell = cellAround(label); cell && label->getName() == name) {
      label->showWait(truncated(label->getHours() * 3600));
      cell->setErrorCode(kShieldRests);
      return cardOf(cell)->dim();
    }
}
