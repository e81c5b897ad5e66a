// Cards that are used from the bag: how many of them, whether they fit, and their use.
#include <algorithm>
#include <optional>

#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/hero/HeroRules.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "engine/scene/Director.h"

namespace {

// The two step buttons and the confirm button may share one handler, which tells them apart by
// these tags. The tags of the two labels serve to read their numbers back.
enum PickerTag { kConfirm = 100, kMinus = 101, kPlus = 102, kCount = 988, kMaximum = 989 };

// A resource card's key names its resource by a letter: "a1" gives "ra".
std::optional<Resource> resourceOf(const std::string& category, const std::string& key) {
  // No resource for another category, so tooMany finds no limit for such a card and
  // onMenuUseAllCard stops.
  if (category.find("rescard") == std::string::npos) return {};
  // The second letter of a resource's key is looked for anywhere in the card's key. Where two
  // would match, the one that comes first in kResources wins.
  for (Resource resource : kResources)
    if (key.find(keyOf(resource)[1]) != std::string::npos) return resource;
  return {};
}

// Whether the roster that the hero of this card would join has no place left.
bool rosterIsFull(const std::string& key) {
  // Whole keys are compared, so "a11" does not count as "a1". A key outside both groups gives
  // false, and its card is not held up by the roster.
  const bool near = key == "a1" || key == "a2" || key == "a3";
  const bool far = key == "a11" || key == "a12" || key == "a13";
  const SoldierConfig* army = currentSoldierConfig(true);
  // Without an army the answer is false as well, which lets confirmUseSpecialCard go on.
  return army && (near || far) && isRosterFull(*army, near ? "h1" : "h2");
}

}  // namespace

// --- The variants

SmallDialog* SmallDialog::createAddMinusDialog(int maximum, const std::string& item) {
  // Opened without text, because the title needs itemCategory_, which keepCard sets.
  SmallDialog* dialog = open("", {});
  dialog->keepCard(item);
  dialog->smallLabel_->setText(tr("chooseNum", tr(dialog->itemCategory_)));
  // Steps and confirmation have separate handlers here, so neither has to look at the sender's tag
  // to know which button was pressed.
  dialog->addPicker(maximum, &SmallDialog::clickAddMinusButton, &SmallDialog::clickConfirmButton);
  return dialog;
}

// Steps and confirmation share confirmUseVipCard, which goes by the sender's tag. The whole item,
// category and name together, is the text key of the title.
SmallDialog* SmallDialog::createUseVipCard(const std::string& item, int maximum) {
  SmallDialog* dialog = open(tr("chooseNum", tr(item)), {});
  dialog->keepCard(item);
  dialog->addPicker(maximum, &SmallDialog::confirmUseVipCard, &SmallDialog::confirmUseVipCard);
  return dialog;
}

SmallDialog* SmallDialog::createUseAllCard(const std::string& item, int maximum) {
  SmallDialog* dialog = open("", {});
  dialog->keepCard(item);
  // An item with a hyphen, such as "rescard.7-a1", is titled by its category; one without, such as
  // "rescard.a1", by the whole item.
  const bool timed = item.find('-') != std::string::npos;
  dialog->smallLabel_->setText(tr("chooseNum", tr(timed ? dialog->itemCategory_ : item)));
  dialog->addPicker(maximum, &SmallDialog::onMenuUseAllCard, &SmallDialog::onMenuUseAllCard);
  return dialog;
}

// There is no picker here: the count is fixed by the caller and kept in cardCount_ until
// confirmUseSpecialCard passes it on.
SmallDialog* SmallDialog::createUseSpecialCard(const std::string& item, int count) {
  SmallDialog* dialog = open("", {{kYellowButton, "confirm", &SmallDialog::confirmUseSpecialCard, 110}});
  dialog->keepCard(item);
  dialog->cardCount_ = count;
  dialog->smallLabel_->setText(tr("sureusecardtips", tr(dialog->itemCategory_)));

  // Needs keepCard to have run, as do card() and itemCategory_ below.
  const std::string key = dialog->cardKey();
  const int points = json::intAt(dialog->card().row(), "jf", 0);
  std::string gain;
  if (dialog->itemCategory_ == "heroJfBook") gain = tr("heroJfBookUsed." + key, points);
  // A herocard key with an "o" in it shares one text, filled with the hero's name; another key has
  // a text of its own, filled with the points.
  if (dialog->itemCategory_ == "herocard")
    gain = key.find('o') == std::string::npos ? tr("heroCardUsed." + key, points)
                                              : tr("heroCardUsed.oAll", tr("heroName_" + key));
  const NineSlice* frame = dialog->frame_;
  addLabel(dialog->frame_, gain, {frame->width() / 2, frame->height() / 2}, {.fit = 600, .z = 3});
  return dialog;
}

// --- The card

void SmallDialog::keepCard(const std::string& item) {
  // Splits at the first point: "rescard.7-a1" becomes "rescard" and "7-a1". Without a point the
  // whole item is the category and the name stays empty.
  const size_t point = item.find('.');
  itemCategory_ = item.substr(0, point);
  itemName_ = point == std::string::npos ? "" : item.substr(point + 1);
}

// What follows the first hyphen: "7-a1" gives "a1". Without a hyphen find returns npos, npos + 1
// wraps to 0, and the whole name comes back.
std::string SmallDialog::cardKey() const { return itemName_.substr(itemName_.find('-') + 1); }

// Made anew from the two kept strings at each call, so keepCard must come first.
Card SmallDialog::card() const { return Card({itemCategory_, itemName_}); }

// Troops need housing, and resources a place in the storages.
bool SmallDialog::tooMany(int count) const {
  // Troops are measured against the shown account, other cards against the player's own.
  const NetAccount* account = itemCategory_ == "soildercard" ? shownAccount() : ownAccount();
  // Without an account nothing counts as too many; handlers that need one must check for it
  // themselves.
  if (!account) return false;
  if (itemCategory_ == "soildercard") {
    const std::string kind = json::textAt(card().row(), "t");
    const int house = json::intAt(DvConfig::shared()->getSoldierConfig(), kind, "1", "_data", "h");
    // Filling the last place is allowed. With 200 places, 190 taken and 5 per card, two cards fit
    // (10 < 10 is false) and three do not (10 < 15).
    return account->getMaxPopulation() - account->getPopulation() < count * house;
  }
  // A card without a resource has no limit here. The sum is made in 64 bits, so a large count
  // cannot overflow it, and a storage filled exactly to its capacity still fits.
  const auto resource = resourceOf(itemCategory_, cardKey());
  return resource && capacityOf(account, *resource) <
                         stockOf(account, *resource) +
                             int64_t{count} * json::intAt(card().row(), "resource", keyOf(*resource));
}

// --- The picker

void SmallDialog::addPicker(int maximum, void (SmallDialog::*step)(Node*),
                            void (SmallDialog::*confirm)(Node*)) {
  // Call keepCard before this: the first colouring at the end asks tooMany, which reads the kept
  // card. The step handler goes to both arrows, the other one to the confirm button.
  const auto [middle, height] = Director::shared().center();
  Menu* steps = addMenu(this, priority::kDialogMenu, 4);
  addButton(steps, kStepLeftButton, "", {middle - 120, height}, call(this, step), {.tag = kMinus});
  addButton(steps, kStepRightButton, "", {middle + 120, height}, call(this, step), {.tag = kPlus});
  addFrame(this, Style::Field, {172, 52}, {middle, height}, {.z = 3});  // a red count stays readable
  // Anchored at its right edge, and the maximum at its left, so that both numbers grow away from
  // the slash.
  addText(this, "1", {middle - 15, height}, {.size = 30, .anchor = {1, 0.5f}, .z = 4, .tag = kCount});
  addText(this, "/", {middle, height}, {.size = 30, .z = 4});
  addText(this, std::to_string(maximum), {middle + 15, height},
          {.size = 30, .anchor = {0, 0.5f}, .z = 4, .tag = kMaximum});
  // The tag is what lets a handler shared with the arrows recognise the confirmation.
  const DVMenuItem* button =
      addButton(this, {"UI/blue_button.png"}, tr("confirm"), {middle, height - 100}, call(this, confirm),
                {.z = 4, .tag = kConfirm, .priority = priority::kDialogMenu, .costs = true});
  // The upper edge of the button, whose centre lies 100 below the middle. A frame 400 high and a
  // button 60 high would give 200 - 100 + 30 = 130.
  keepFieldAbove(kFrame.height / 2 - 100 + button->height() / 2);
  // Even a single card may be too many, so the colour is set before the first step.
  setUseNumTipColor(child(kCount), 1);
}

// The label's text is the one place where the count is kept, so it must remain a plain number that
// stoi can read.
int SmallDialog::pickedCount() const { return std::stoi(child<Label>(kCount)->text()); }

// Moves the count by one, writes it back to the label and recolours it. A sender that is neither
// arrow leaves the count within its limits.
int SmallDialog::stepCount(const Node* sender) {
  const int maximum = std::stoi(child<Label>(kMaximum)->text());
  const int way = sender->tag() == kPlus ? 1 : sender->tag() == kMinus ? -1 : 0;
  // The lower limit is applied last, so the result is at least 1 even if the maximum is 0. With a
  // maximum of 5, plus at 5 stays at 5, and minus at 1 stays at 1.
  const int count = std::max(1, std::min(pickedCount() + way, maximum));
  auto* label = child<Label>(kCount);
  label->setText(std::to_string(count));
  setUseNumTipColor(label, count);
  return count;
}

// Red is a warning and does not stop the picker; the confirming handlers for troops and resources
// ask tooMany again and refuse there.
void SmallDialog::setUseNumTipColor(Node* label, int count) const {
  label->setColor(tooMany(count) ? kSoftRed : kWhite);
}

void SmallDialog::clickAddMinusButton(Node* sender) { stepCount(sender); }

// --- Use

void SmallDialog::clickConfirmButton(Node* sender) {
  // Read from the label while the dialog is still open.
  const int count = pickedCount();
  if (itemCategory_ == "soildercard") {
    if (card().refuseExpired()) return;
    // The dialog stays open after this refusal, so the player can pick a smaller count.
    if (tooMany(count)) return toast("houseNotEngough");
    ShopUICtrol::useSoldierCard(card(), count);
  } else if (itemCategory_ == "heroJfBook") {
    if (card().refuseExpired()) return;
    ShopUICtrol::useSpecialCard(card(), count);
  }
  closeMenu(sender);
}

// Any tag other than kConfirm is taken as a step and ends here.
void SmallDialog::confirmUseVipCard(Node* sender) {
  if (sender->tag() != kConfirm) return void(stepCount(sender));
  NetAccount* account = ownAccount();
  const ItemConfig* bag = currentItemConfig(true);
  // Leaves before anything is changed, with the dialog still open.
  if (!account || !bag) return;
  const int count = pickedCount();
  // The product is formed before it is cut to a whole number, so fractions add up over the cards:
  // three at 2.5 make 7.5 and give 7.
  const int gold = truncated(static_cast<double>(count) * bag->getpPropAddValue(itemCategory_, itemName_));
  account->addBuyGoldCoins(gold);
  NetAPI::shareInstance()->useNoTimeCardAll(itemCategory_, itemName_, count);
  cheer("vipcardUsedTip", gold);
  closeMenu(sender);
  ShopUICtrol::uesPropByName(itemCategory_ + "." + itemName_, count);
}

void SmallDialog::onMenuUseAllCard(Node* sender) {
  if (sender->tag() != kConfirm) return void(stepCount(sender));
  const auto resource = resourceOf(itemCategory_, cardKey());
  NetAccount* account = ownAccount();
  // The expiry is asked about last, when there is a resource and an account to use the card on.
  if (!resource || !account || card().refuseExpired()) return;
  const int count = pickedCount();
  if (tooMany(count)) return toast("rescardUseLimit");
  closeMenu(sender);
  // The stock grows only if the card was really used; after a failure here the dialog is closed
  // and nothing is added.
  if (!ShopUICtrol::useInShopTimeAllCard(card(), count)) return;
  // The same product that tooMany has checked: three cards of 1000 add 3000.
  const int amount = count * json::intAt(card().row(), "resource", keyOf(*resource));
  addStock(account, *resource, amount);
  cheer("rescardUsedTip", amount, tr(std::string("resource.") + keyOf(*resource)));
}

void SmallDialog::confirmUseSpecialCard(Node* sender) {
  if (itemCategory_ != "herocard" || card().refuseExpired()) return;
  // Asked before the card is spent, and the dialog stays open if there is no place.
  if (rosterIsFull(cardKey())) return toast("maxheroNumTip");
  ShopUICtrol::useSpecialCard(card(), cardCount_);
  closeMenu(sender);
}
