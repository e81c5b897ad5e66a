/*
 * Builds the card of one shop offer and switches it between front and back. init() hangs three
 * groups on the card: one that can be dimmed, one that stays bright and one for the description.
 * The kind of the key then decides which method adds the details, and a blocked offer is dimmed at
 * the end. The offer is read only while init() runs; later calls work from the stored key and the
 * weak pointers to the parts. The shop window reaches a shield's countdown through shieldLabel()
 * and counts it down from outside.
 */
#include "Classes/ui/shop/ShopCard.h"

#include <cmath>
#include "Classes/STL/PXTextInfoNode.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/shop/DVProtectLabel.h"

namespace {

constexpr float kMiddle = 145, kRoom = 256, kPriceLine = 35, kNoteLine = 100;
constexpr int kDimmed = 100, kMonthDays = 30;

constexpr LabelLook kNameAtLeft{.size = 22, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 200};
constexpr LabelLook kCount{.size = 20, .color = kPaleBlue, .anchor = {1, 0.5f}};

constexpr struct {
  int place;
  const char *picture, *text;
} kBanners[] = {{.place = 2, .picture = "bg_calculate.png", .text = "shop_gold_hot"},
                {.place = 5, .picture = "bg_overflow.png", .text = "shop_gold_cheap"}};

// A builder and a map never get a `count` from Offer, so they are told by their kind.
bool standsOnTheMap(const Offer& offer) {
  return offer.count || offer.key.kind == "exWorker" || offer.key.kind == "basementMap";
}

// Ornaments and maps are turned away first, because standsOnTheMap() would let them through.
bool hasDescription(const Offer& offer) {
  if (offer.key.kind == "ornament" || offer.key.kind == "basementMap") return false;
  return standsOnTheMap(offer) || offer.key.isBuff() || offer.key.text == "gold.f1";
}

std::string pictureOf(const Offer& offer) {
  const std::string name = offer.key.plain();
  if (standsOnTheMap(offer)) return "UI/buildings/" + name + "_1.png";
  if (offer.key.kind == "equipment") return "UI/equipment/" + name + ".b.png";
  return (offer.key.kind == "diamond" ? "UI/diamonds/" : "UI/items/") + name + ".png";
}

// `tenths` of the full price are paid.
std::string percentOff(float tenths) {
  // A whole number of tenths gives a whole percentage, shown without decimals: 8 gives "20". Other
  // values keep one decimal: 7.25 gives "27.5".
  const float off = 100 - tenths * 10;
  return tenths == std::floor(tenths) ? std::to_string(truncated(off)) : formatText("%0.1f", off);
}

}  // namespace

bool ShopCard::init(const Offer& offer, int place, Callback<Node*> onInfo) {
  setFrame(kGround);
  key_ = offer.key.text;
  front_ = addGroup(this);
  bright_ = addGroup(this);
  back_ = addGroup(this);

  const bool onMap = standsOnTheMap(offer), hasInfo = hasDescription(offer);
  // The button is a descendant of the card, so it holds the card weakly; an owning pointer would
  // make a ring that keeps both alive. In the bright group it stays clear on a dimmed card.
  if (hasInfo)
    addButton(bright_, kInfoButton, "", {kMiddle + 105, height() / 2 + 185},
              [card = WeakPtr<Node>(this), onInfo](Node*) { onInfo(card.get()); },
              {.priority = priority::kScrollView});
  const std::string name = offer.key.kind == "zelborPay" ? tr("moreGold") : shopItemDisplayName(key_);
  if (onMap || offer.key.isBuff())
    name_ = addLabel(front_, name, {20, 410}, kNameAtLeft);
  else
    name_ = addLabel(front_, name, {kMiddle, 400}, {.size = 22, .color = kPaleBlue});
  // The name must end before the info button, whose centre is at x = 250. A name that starts at 20
  // may be 200 wide and ends at 220; one centred on 145 may be 156 wide and ends at 223. Without
  // the button both get the full room.
  name_->fitInto({onMap || offer.key.isBuff() ? (hasInfo ? 200 : kRoom) : (hasInfo ? 156 : kRoom), 50});
  addIcon(front_, pictureOf(offer), {kMiddle, 221}, {.scale = onMap ? 0.75f : 1, .z = 0});

  if (offer.key.kind == "exWorker")
    addBuilder(offer);
  else if (offer.key.kind == "basementMap")
    addMap(offer);
  else if (offer.count)
    addBuilding(offer);
  else
    addGoods(offer, place);
  // This must come after the parts are added, since dim() reaches just the children that exist by
  // then. Lacking credits does not block an offer: that card stays bright and only its price turns
  // red.
  if (offer.blocked()) dim();
  return true;
}

// The front is hidden, not removed, so its dimming and a running countdown outlast the turn. The
// back is emptied on each call and built anew, so repeated calls do not pile up texts.
void ShopCard::showBack(bool back) {
  front_->setVisible(!back);
  bright_->setVisible(!back);
  back_->removeAll();
  if (!back) return;
  const bool buff = ItemKey(key_).isBuff();
  addLabel(back_, shopItemDisplayName(key_), {25, 410}, kNameAtLeft)->fitInto({240, 50});
  addText(back_, tr(key_ + ".desc"), {kMiddle, 365},
          {.size = buff ? 18.f : 20.f,
           .anchor = {0.5f, 1},
           .box = {buff ? 210.f : 230.f, 0},
           .align = Align::Left,
           .outlined = true});
}

void ShopCard::dim() {
  for (Node* part : front_->children()) part->setOpacity(kDimmed);
}

// Null on a card that is not a shield. The cast holds because addShield() is the one place that
// sets `shield_`.
DVProtectLabel* ShopCard::shieldLabel() const { return static_cast<DVProtectLabel*>(shield_.get()); }

// --- Parts of several cards

DVLabel* ShopCard::addLine(const std::string& text, float y, float size, Color color) {
  return addLabel(front_, text, {kMiddle, y}, {.size = size, .color = color, .fit = kRoom});
}

void ShopCard::addDetail(const std::string& text) { addLine(text, 352, 18)->fitInto({kRoom, 46}); }

void ShopCard::addPrice(const Offer& offer, float size, float iconGap) {
  const DVLabel* label = addLine(offer.priceText(), kPriceLine, size, offer.tooDear() ? kSoftRed : kWhite);
  // Gold packs are paid in real money and carry the dollar sign in their text, so they get no
  // icon. An empty currency has no icon to show.
  if (offer.currency.empty() || offer.key.kind == "gold") return;
  // The icon is placed from the label's left edge, so it keeps its gap however long the price is.
  // It also grows with the text: size 24 gives a scale of 0.75.
  addIcon(front_, "icon_" + offer.currency + ".png", {label->bounds().x - iconGap, 40}, {.scale = size / 32});
}

// --- What stands on the map

void ShopCard::addBuilder(const Offer& offer) {
  // Offer gives no count for builders, so one is made up here for addCount(): three builders are
  // shown as "3/5". Once there is no room for another, the price is left out.
  DVBuildingInfo* builders = DVBuildingInfo::create();
  builders->setC(ask(shownAccount(), &NetAccount::getWorkers));
  builders->setM(kMostBuilders);
  addCount(*builders, 260);
  addBuildTime(0);
  if (builders->hasRoom()) addPrice(offer, 30, 24);
}

void ShopCard::addMap(const Offer& offer) {
  // Ownership is asked first: an owned map shows whether it is in use in place of a price.
  if (offer.owned)
    addLine(tr(offer.inUse ? "mapOnUse" : "clickToUse"), kPriceLine, 24);
  else if (offer.errorCode != 0)
    addLine(offer.refusal(), kPriceLine, 24, offer.neededVip ? kPaleYellow : kWhite);
  else
    addPrice(offer, 24, 20);
}

void ShopCard::addBuilding(const Offer& offer) {
  const bool ornament = offer.key.kind == "ornament";
  // There is no count to show while the base may have none of the building, or while the VIP level
  // is too low. The level note then moves down from 140 to the free line at 100, except on
  // ornaments, where it stays at 140.
  const bool counted = offer.count->getM() != 0 && offer.neededVip == 0;
  if (offer.neededLevel)
    addText(bright_, tr("upgradeBasementTo", offer.neededLevel),
            {kMiddle, ornament || counted ? 140 : kNoteLine},
            {.size = ornament ? 18.f : 22.f, .color = kBlack})
        ->fitInto({kRoom, 56});
  if (counted) {
    addCount(*offer.count, ornament ? 260 : 250);
    addBuildTime(json::intAt(*offer.row, "time"));
  }
  if (offer.neededVip)
    addLine(tr("needVipTip", offer.neededVip), kPriceLine, 24, kPaleYellow);
  else
    addPrice(offer, ornament ? 24 : 30, ornament ? 20 : 32);
}

// From right to left: "3/3" "+2" "(VIP6)".
void ShopCard::addCount(const DVBuildingInfo& count, float right) {
  addText(bright_, titleOnTheLeft(tr("canBuild")), {265, 105},
          {.size = 18, .color = kBlack, .anchor = {1, 0.5f}, .fit = 150});
  // Puts a text with its right end at `right`, then moves `right` to 2 left of that text. With
  // `right` at 273 and a text 50 wide, the next one ends at 221.
  const auto addPart = [&](const std::string& text, float size, Color color) {
    LabelLook look = kCount;
    look.size = size;
    look.color = color;
    right = addLabel(bright_, text, {right, 80}, look)->bounds().x - 2;
  };
  if (count.getE() > 0) {
    // The two extra parts need more space, so the row starts further right than the caller asked.
    right = 273;
    addPart(formatText("(VIP%d)", ownVipLevel()), 16, kPaleYellow);
    addPart(amountText("+%d", count.getE()), 16, count.hasRoom() ? kPaleYellow : kSoftRed);
  }
  addPart(amountText("%d/%d", count.getC(), count.getM()), 20, count.hasRoom() ? kPaleBlue : kSoftRed);
}

void ShopCard::addBuildTime(int seconds) {
  addIcon(front_, "shop_time.png", {30, 90});
  addLabel(front_, jobTimeText(seconds), {45, 80},
           {.size = 20, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 120});
}

// --- What is bought on the spot

void ShopCard::addGoods(const Offer& offer, int place) {
  const std::string& kind = offer.key.kind;
  // Leaves before addPrice(): this card has no price, and its tip may stand on nearly the same
  // line.
  if (kind == "zelborPay") return addPublisherPage();
  if (kind == "gold") addGoldPack(offer, place);
  if (kind == "protect") addShield(offer);
  if (kind == "equipment") addEquipment(offer);
  if (kind == "suite" || kind == "order") addDiscount(offer);
  if (kind == "buyResource") addDetail(resourcePackText(offer.key.name));
  if (kind == "magic") addDetail(tr("magic") + " " + amountText(json::intAt(*offer.row, "add")));
  if (kind == "diamond")
    addDetail(tr(offer.key.plain() + ".propname") +
              formatText("+%0.1f%%", json::floatAt(*offer.row, "addPercent")));
  addPrice(offer, 30, 30);
}

void ShopCard::addGoldPack(const Offer& offer, int place) {
  const int gold = json::intAt(*offer.row, "add"), daily = json::intAt(*offer.row, "dayadd");
  name_->setColor(kGolden);
  // `place` is the position in the list, counted from 0, so the banners go to the third and sixth
  // cards, whichever packs stand there.
  for (const auto& banner : kBanners)
    if (place == banner.place) {
      addIcon(front_, banner.picture, {kMiddle, 310});
      addLine(tr(banner.text), 318, 24, kGolden)->fitInto({180, 0});
    }
  if (offer.key.name == "f1") {
    name_->setText(tr("monthCard"));
    // A running card tells the days that are left, otherwise the whole yield: 500 at once and 100
    // a day would make 500 + 100 * 30 = 3500.
    const int daysLeft = monthCardDaysLeft();
    addLine(daysLeft > 0 ? tr("monthCardLeft", daysLeft) : tr("monthCardTotal", gold + daily * kMonthDays),
            350, 22);
    addLine(tr("monthCardDay", daily), kNoteLine, 18, kGolden);
    // The daily amount already fills the note line, which the first purchase text below would use
    // too.
    return;
  }
  name_->setText(amountText(gold) + " " + tr("gold"));
  if (firstPurchaseCountsDouble())
    addLine(titled(tr("first_pay") + " " + tr("present")) + "\n" + amountText(gold) + " " + tr("gold"),
            kNoteLine, 24, kGolden);
}

void ShopCard::addPublisherPage() {
  name_->setColor(kGolden);
  addLine(tr("buyMoreGold"), kNoteLine, 24, kGolden);
  if (firstPurchaseCountsDouble()) addLine(tr("buyMoreGoldTip"), 32, 22, kGolden);
}

void ShopCard::addShield(const Offer& offer) {
  DVProtectLabel* label = DVProtectLabel::create();
  label->setName(offer.key.name);
  label->setHours(shieldRestHours(offer.key.name));
  // A second more: the shop's tick may come at once, and must not end the wait early.
  label->showWait(offer.errorCode == kShieldRests ? shieldRestLeft(offer.key.name) + 1 : -1);
  label->setPosition(16, 64);
  // In the bright group the countdown stays readable after the card is dimmed. A wait of -1 means
  // none, and the window's tick passes over it.
  bright_->add(label, 3);
  shield_ = label;
}

void ShopCard::addEquipment(const Offer& offer) {
  const Json::Value& values =
      json::at(DvConfig::shared()->getEquipPConfig(), offer.key.type, offer.key.level);
  // The bonus adds up the steps to the item's own level. A base of 5 with steps of 2, 3 and 4 at
  // levels 1, 2 and 3 shows "+10.0%" at level 2.
  float bonus = json::floatAt(values, "base", 0);
  for (const auto& [level, step] : json::numbered(json::get(values, "addPercent")))
    if (level <= json::toInt(offer.key.level)) bonus += json::toFloat(*step);
  addDetail(tr("equipment.target." + json::textAt(*offer.row, "target")) + formatText("+%.1f%%", bonus));
  const std::string troops = json::textAt(*offer.row, "type");
  addLine(tr("fitFor", tr("equipment.type." + troops)), kNoteLine, 18);
}

void ShopCard::addDiscount(const Offer& offer) {
  addDetail(tr(offer.key.text + ".desc"));
  const int fullPrice = json::intAt(*offer.row, "sgold");
  // Without a higher full price there is no sale to show, and the description stands alone.
  if (fullPrice <= offer.price) return;
  addIcon(front_, "icon_gold.png", {105, 100}, {.scale = 0.7f});
  const DVLabel* full = addLabel(front_, fullPrice, {125, 95}, {.anchor = {0, 0.5f}});
  addIcon(front_, "saleIcon.png", full->bounds().center(), {.scale = 0.6f});
  addIcon(front_, "hotIcon.png", {50, 103});
  // `sdiscount` is the share that is paid, and percentOff() wants tenths: 0.8 becomes 8, shown as
  // 20 percent off.
  addLabel(front_, tr("saleoff", percentOff(json::floatAt(*offer.row, "sdiscount") * 10)), {42, 95},
           {.size = 14.4f, .fit = 50});
}
