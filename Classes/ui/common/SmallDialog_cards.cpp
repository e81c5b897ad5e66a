// Cards that are used from the bag: how many of them, whether they fit, and their use.
#include <algorithm>

#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

namespace {

enum PickerTag { kConfirm = 100, kMinus = 101, kPlus = 102, kCount = 988, kMaximum = 989 };

constexpr struct {
  char letter;  // in the card's key
  const char* name;
  int (NetAccount::*amount)() const;
  int (NetAccount::*room)() const;
} kResources[] = {{'a', "ra", &NetAccount::getRa, &NetAccount::getMaxRa},
                  {'b', "rb", &NetAccount::getRb, &NetAccount::getMaxRb},
                  {'c', "rc", &NetAccount::getRc, &NetAccount::getMaxRc}};

}  // namespace

// --- The variants

SmallDialog* SmallDialog::createAddMinusDialog(int maximum, const std::string& item) {
  SmallDialog* dialog = open("", {});
  dialog->keepCard(item);
  dialog->smallLabel_->setText(tr("chooseNum", tr(dialog->itemCategory_)));
  dialog->addPicker(maximum, &SmallDialog::clickAddMinusButton, &SmallDialog::clickConfirmButton);
  return dialog;
}

SmallDialog* SmallDialog::createUseVipCard(const std::string& item, int maximum) {
  SmallDialog* dialog = open(tr("chooseNum", tr(item)), {});
  dialog->keepCard(item);
  dialog->addPicker(maximum, &SmallDialog::confirmUseVipCard, &SmallDialog::confirmUseVipCard);
  return dialog;
}

SmallDialog* SmallDialog::createUseAllCard(const std::string& item, int maximum) {
  SmallDialog* dialog = open("", {});
  dialog->keepCard(item);
  const bool timed = item.find('-') != std::string::npos;
  dialog->smallLabel_->setText(tr("chooseNum", tr(timed ? dialog->itemCategory_ : item)));
  dialog->addPicker(maximum, &SmallDialog::onMenuUseAllCard, &SmallDialog::onMenuUseAllCard);
  return dialog;
}

SmallDialog* SmallDialog::createUseSpecialCard(const std::string& item, int count) {
  SmallDialog* dialog = open("", {{kYellowButton, "confirm", &SmallDialog::confirmUseSpecialCard, 110}});
  dialog->keepCard(item);
  dialog->cardCount_ = count;
  dialog->smallLabel_->setText(tr("sureusecardtips", tr(dialog->itemCategory_)));

  const std::string key = dialog->cardKey();
  const int points = json::intAt(dialog->card(), "jf", 0);
  std::string gain;
  if (dialog->itemCategory_ == "heroJfBook") gain = tr("heroJfBookUsed." + key, points);
  if (dialog->itemCategory_ == "herocard")
    gain = key.find('o') == std::string::npos ? tr("heroCardUsed." + key, points)
                                              : tr("heroCardUsed.oAll", tr("heroName_" + key));
  const NineSlice* frame = dialog->frame_;
  addLabel(dialog->frame_, gain, {frame->width() / 2, frame->height() / 2}, {.fit = 600, .z = 3});
  return dialog;
}

// --- The card

void SmallDialog::keepCard(const std::string& item) {
  const size_t point = item.find('.');
  itemCategory_ = item.substr(0, point);
  itemName_ = point == std::string::npos ? "" : item.substr(point + 1);
}

std::string SmallDialog::cardKey() const { return itemName_.substr(itemName_.find('-') + 1); }

const Json::Value& SmallDialog::card() const {
  return json::at(DvConfig::shared()->getPropConfig(), itemCategory_, cardKey());
}

// Troops need housing, and resources a place in the storages.
bool SmallDialog::tooMany(int count) const {
  const NetAccount* account = itemCategory_ == "soildercard" ? shownAccount() : ownAccount();
  if (!account) return false;
  if (itemCategory_ == "soildercard") {
    const std::string kind = json::textAt(card(), "t");
    const int house = json::intAt(DvConfig::shared()->getSoldierConfig(), kind, "1", "_data", "h");
    return account->getMaxPopulation() - account->getPopulation() < count * house;
  }
  if (itemCategory_.find("rescard") == std::string::npos) return false;
  for (const auto& resource : kResources)
    if (cardKey().find(resource.letter) != std::string::npos)
      return (account->*resource.room)() <
             (account->*resource.amount)() + count * json::intAt(card(), "resource", resource.name);
  return false;
}

// --- The picker

void SmallDialog::addPicker(int maximum, void (SmallDialog::*step)(Node*),
                            void (SmallDialog::*confirm)(Node*)) {
  const float middle = Director::shared().center().x, height = 320;
  Menu* steps = addMenu(this, -315, 4);
  addButton(steps, {"alliance_left.png", "alliance_left_down.png"}, "", {middle - 120, height},
            call(this, step), {.tag = kMinus});
  addButton(steps, {"alliance_right.png", "alliance_right_down.png"}, "", {middle + 120, height},
            call(this, step), {.tag = kPlus});
  addFrame(this, Style::Field, {172, 52}, {middle, height}, {.z = 3});  // a red count stays readable
  addText(this, "1", {middle - 15, height}, {.size = 30, .anchor = {1, 0.5f}, .z = 4, .tag = kCount});
  addText(this, "/", {middle, height}, {.size = 30, .z = 4});
  addText(this, std::to_string(maximum), {middle + 15, height},
          {.size = 30, .anchor = {0, 0.5f}, .z = 4, .tag = kMaximum});
  addButton(this, {"UI/blue_button.png"}, tr("confirm"), {middle, 220}, call(this, confirm),
            {.z = 4, .tag = kConfirm, .priority = -315});
  child(kCount)->setColor(tooMany(1) ? kRed : kWhite);
}

int SmallDialog::pickedCount() const { return std::stoi(child<Label>(kCount)->text()); }

int SmallDialog::stepCount(const Node* sender) {
  const int maximum = std::stoi(child<Label>(kMaximum)->text());
  const int way = sender->tag() == kPlus ? 1 : sender->tag() == kMinus ? -1 : 0;
  const int count = std::max(1, std::min(pickedCount() + way, maximum));
  auto* label = child<Label>(kCount);
  label->setText(std::to_string(count));
  label->setColor(tooMany(count) ? kRed : kWhite);
  return count;
}

void SmallDialog::clickAddMinusButton(Node* sender) { stepCount(sender); }

// --- Use

void SmallDialog::clickConfirmButton(Node* sender) { NOT_BUILT(); }

void SmallDialog::confirmUseVipCard(Node* sender) {
  if (sender->tag() != kConfirm) return void(stepCount(sender));
  NOT_BUILT();
}

void SmallDialog::onMenuUseAllCard(Node* sender) {
  if (sender->tag() != kConfirm) return void(stepCount(sender));
  NOT_BUILT();
}

void SmallDialog::confirmUseSpecialCard(Node* sender) { NOT_BUILT(); }
