/*
 * Lets the player give resources, gold or credit to the alliance and earns contribution in return.
 * The page reads the server's counts into the shared AllianceTechDonateInfo and then fills a list
 * with one row for each type of gift. A row holds the number of units chosen and works out price
 * and gain from it and from the shared count of earlier donations. A donation is booked on the
 * local account at once, then reported to the server, and the row starts again at one unit.
 */
#include "Classes/ui/alliance/AllianceTechDonateNode.h"

#include <cmath>

#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceTechNode.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/base/Singleton.h"

namespace {

constexpr int kNoLimit = 32767, kMostUnits = 5;
// Each button's tag is its base plus the type from 0 to 3, so the three groups cannot overlap.
constexpr int kLowerTag = 0, kRaiseTag = 100, kDonateTag = 200;  // plus the type

// What can be given, in the order of DonationType.
constexpr struct {
  // The type is used as an index here, so a new gift needs its entry at the same place as in the
  // enum. The member pointers let one piece of code read and charge whichever stock belongs to the
  // type.
  const char *name, *icon, *lacking;
  int (NetAccount::*stock)() const;
  void (NetAccount::*setStock)(int);
} kGifts[] = {
    {"resource.ra", "icon_ra.png", "AllianceSkillNotEnoughRa", &NetAccount::getRa, &NetAccount::setRa},
    {"resource.rb", "icon_rb.png", "AllianceSkillNotEnoughRb", &NetAccount::getRb, &NetAccount::setRb},
    {"gold", "icon_gold.png", "", &NetAccount::getGold, &NetAccount::setGold},
    {"credit", "icon_credit.png", "tip3", &NetAccount::getCredit, &NetAccount::setCredit},
};

constexpr float kTypeX = 80, kCountX = 280, kCtvX = 475, kCsvX = 610, kButtonX = 788, kMiddle = 65;

// The price of the unit that follows `before` others.
double unitPrice(int type, double before) {
  // Prices grow by a constant factor and are rounded up to a step. For the first two types the
  // first unit costs 1.6 * 8 = 12.8, rounded up to 13 thousands, and the second 21000. Gold goes
  // 1, 2, 4 and so on up to 643 for the twelfth unit, then stays at 1000. Credit starts at 100,
  // and its third unit costs 260.
  switch (type) {
    case kDonateRa:
    case kDonateRb:
      return std::ceil(std::pow(1.6, before + 1) * 8000 / 1000) * 1000;
    case kDonateGold:
      return before < 12 ? std::ceil(std::pow(1.8, before)) : 1000;
    case kDonateCredit:
      return std::ceil(std::pow(1.6, before) * 100 / 10) * 10;
  }
  // A type outside the enum costs nothing.
  return 0;
}

}  // namespace

int donationPrice(int type, int done, int count) {
  int sum = 0;
  // The factor 1.0 makes the count a double before the unit is added, so a very large count cannot
  // overflow an int. The sum is cut back to an int after each unit: two units of the first type
  // with none given before make 13000 + 21000 = 34000. A count of 0 or less leaves 0.
  for (int unit = 0; unit < count; ++unit) sum = truncated(sum + unitPrice(type, 1.0 * done + unit));
  return sum;
}

AllianceTechDonateInfo* AllianceTechDonateInfo::shareInstance() {
  return Singleton<AllianceTechDonateInfo>::get();
}

// Splits a text such as "3-5" at the dash into 3 given and at most 5. Without a dash the whole
// text is the number given, and the maximum counts as 0, which like "3-0" turns into kNoLimit. The
// dictionaries are keyed by the server's types from 1, not by DonationType.
void AllianceTechDonateInfo::read(const Json::Value& donations) {
  for (int id = 1; id <= kDonationTypes; ++id) {
    const std::string counts = json::textAt(donations, std::to_string(id));
    const size_t dash = counts.find('-');
    const int most = dash == std::string::npos ? 0 : json::toInt(counts.substr(dash + 1));
    AllianceDonateDict_[id] = json::toInt(counts.substr(0, dash));
    AllianceMaxDonateDict_[id] = most == 0 ? kNoLimit : most;
    AllianceDonateNumDict_[id] = 1;
  }
}

// --- The page

AllianceTechDonateNode* AllianceTechDonateNode::createWithData(const Json::Value& alliance) {
  auto* page = ReleasePool::add(new AllianceTechDonateNode);
  return page->initWithData(alliance) ? page : nullptr;
}

bool AllianceTechDonateNode::initWithData(const Json::Value& alliance) {
  setServerData(alliance);
  // The rows show these counts, so they must be read before the list is made.
  AllianceTechDonateInfo::shareInstance()->read(json::get(alliance, "donate"));
  contribution_ = addContributionStrip(this);
  // The heads use the same x constants as the parts of a row, which keeps captions and columns in
  // line.
  addColumnHeads(this, {30, 477},
                 {{"AllianceSkillText_TYPE", kTypeX, 150},
                  {"AllianceSkillText_NUM", kCountX, 410},
                  {"AllianceSkillText_CTV", kCtvX, 542},
                  {"AllianceSkillText_DONATE_VALUE", kCsvX, 678},
                  {"AllianceSkillText_DONATE", kButtonX}});
  // A row takes 140 in height but its background 130, which leaves a gap of 10.
  addList(this, {30, 30, 900, 410}, {900, 140}, kDonationTypes, call(this, &AllianceTechDonateNode::fillRow));
  return true;
}

void AllianceTechDonateNode::fillRow(TableCell* row, int type) {
  auto* cell = ReleasePool::add(new AllianceTechDonateCell(this));
  cell->initWithIndex(type);
  row->add(cell);
}

void AllianceTechDonateNode::refresh() { contribution_->setText(amountText(ownContribution())); }

// --- A row

bool AllianceTechDonateCell::initWithIndex(int type) {
  // The type indexes kGifts below, so a wrong one is turned away before anything is drawn.
  if (type < 0 || type >= kDonationTypes) return false;
  type_ = type;
  addRowBackground(this, false, {900, 130});
  addIcon(this, kGifts[type].icon, {kTypeX, 84}, {.scale = 1.2f});
  addLabel(this, tr(kGifts[type].name), {kTypeX, 34}, {.size = 22, .fit = 130});
  addIcon(this, "numBg.png", {kCountX, 78});
  countLabel_ = addLabel(this, "", {kCountX, 78}, {.fit = 110});
  doneLabel_ = addLabel(this, "", {kCountX, 30}, {.size = 20, .fit = 240});
  addIcon(this, "UI/skill/ctv.png", {kCtvX, 86}, {.scale = 0.55f});
  ctvLabel_ = addLabel(this, "", {kCtvX, 40}, {.fit = 120});
  addIcon(this, "UI/skill/csv.png", {kCsvX, 86}, {.scale = 0.55f});
  csvLabel_ = addLabel(this, "", {kCsvX, 40}, {.fit = 120});

  Menu* menu = addMenu(this);
  addButton(menu, kMinusButton, "", {kCountX - 96, 78}, call(this, &AllianceTechDonateCell::menuDown),
            {.tag = kLowerTag + type});
  addButton(menu, kPlusButton, "", {kCountX + 96, 78}, call(this, &AllianceTechDonateCell::menuUp),
            {.tag = kRaiseTag + type});
  Button* give = addButton(menu, {"button_yellow.png", "button_yellow_selected.png", "button_disable.png"},
                           "", {kButtonX, kMiddle}, call(this, &AllianceTechDonateCell::donate),
                           {.tag = kDonateTag + type, .costs = true});
  priceLabel_ = addLabel(give, "", {give->width() / 2, give->height() / 2}, {.size = 28, .fit = 170});
  // Comes last, as it writes to all the labels made above.
  resetAllValue();
  return true;
}

// The configuration is keyed by the server's type, one above the enum's. The product is formed as
// a double, so a large count cannot overflow before it is cut to an int.
int AllianceTechDonateCell::gain(const char* key, int count) const {
  const Json::Value& config = DvConfig::shared()->getAllianceTechConfig();
  return truncated(1.0 * count * json::intAt(config, "donate", std::to_string(type_ + 1), key));
}

// The one place that changes the count and redraws what depends on it. count_ has to be set first,
// because price() reads it.
void AllianceTechDonateCell::setCount(int count) {
  count_ = count;
  countLabel_->setText(amountText(count));
  ctvLabel_->setText("+" + amountText(getCtvByDonateNum(count)));
  csvLabel_->setText("+" + amountText(getDonateValuebyDonateNum(count)));
  priceLabel_->setText(amountText(price()));
  const std::string limit = type_ == kDonateGold ? tr("AllianceSkillDonateNolimit") : amountText(most());
  doneLabel_->setText(amountText("( %d / %s )", done(), limit.c_str()));
  doneLabel_->setColor(done() < most() ? kWhite : kSoftRed);
  checkIsResEnough(type_);
}

bool AllianceTechDonateCell::checkIsResEnough(int type) {
  const bool enough = ask(ownAccount(), kGifts[type].stock) >= price();
  priceLabel_->setColor(enough ? kWhite : kTooDear);
  return enough;
}

void AllianceTechDonateCell::menuUp(Node* sender) {
  // Except for gold, units given and units chosen together stay within 5: with 3 given the count
  // can rise from 1 to 2, but not to 3. Subtracting on the right keeps a huge number given from
  // overflowing.
  if (type_ == kDonateGold || done() < kMostUnits - count_) setCount(count_ + 1);
}

void AllianceTechDonateCell::menuDown(Node* sender) { setCount(std::max(1, count_ - 1)); }

bool AllianceTechDonateCell::mayDonate() {
  if (refused({{type_ != kDonateGold && done() >= most(), "AllianceSkillDonateMax"},
               {json::boolAt(page_->getServerData(), "isfull"), "AllianceSkillDonateMaxPeople"}}))
    return false;
  // Asked again at the tap, since the stock may have changed after the price was last coloured.
  const bool enough = checkIsResEnough(type_);
  // Too little gold brings up the way to the shop; the other types have a message of their own in
  // kGifts.
  if (!enough && type_ == kDonateGold) openOnHud(SmallDialog::creatUICtrlJumpShop(), hud::kDialog.at(20));
  return !refused({{!enough, kGifts[type_].lacking}});
}

void AllianceTechDonateCell::donate(Node* sender) {
  NetAccount* account = ownAccount();
  if (!account || !page_ || !mayDonate()) return;
  const auto& gift = kGifts[type_];
  (account->*gift.setStock)((account->*gift.stock)() - price());
  // The price depends on done(), so the payment above must precede the raising of done() below.
  // Two units of the first type cost 34000 when none was given before; counted after the raise,
  // they would cost more.
  account->setAllianceCtv(addClamped(account->getAllianceCtv(), getCtvByDonateNum(count_)));
  page_->refresh();
  done() = addClamped(done(), count_);
  cheer("AllianceSkillDonateSuccess", getCtvByDonateNum(count_), getDonateValuebyDonateNum(count_));
  // Must come before the reset, which puts count_ back to 1.
  NetAPI::shareInstance()->allianceDonate(type_ + 1, count_);
  // Draws the row anew with the raised done(), so it now shows the higher price of the next unit.
  resetAllValue();
}
