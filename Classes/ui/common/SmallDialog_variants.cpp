// The table of the dialogs: a creator is a row with its text and its answers, and sets what the answers need.
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/Constants.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/BuilderJob.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/common/SmallDialog.h"

namespace {

using D = SmallDialog;
constexpr ButtonLook kBigBlueButton{"UI/blue_button.png"};
constexpr ButtonLook kNoticeButton{.normal = "UI/button_yellow.png"};

// What is given up brings half of its price back, as far as the storages have room for it.
std::string withRefund(const char* question, const Cost& half) {
  const std::string text = tr(question);
  // The warning appears when the half exceeds the room: with 500 to come back, room for 400 adds
  // the second line and room for 500 does not.
  return half.amount > roomAtHome(half.resource) ? text + "\n" + tr("refundNoRoom") : text;
}

}  // namespace

// --- Gold in place of resources and time

D* D::creatWithLackMoneyAndType(int gold, int type, DVBuilding* building) {
  // Type 1 is a new building; any other value takes the handler that also closes the upgrade
  // dialog.
  D* dialog = open(tr("goldTurnResource", gold),
                   {price(gold, type == 1 ? &D::payGoldToBuildBuilding : &D::payGoldToUpgradeBuild)});
  // The handlers pass this on to BuilderJob as the rest to be paid.
  dialog->value_ = gold;
  dialog->upgradeBuilding_ = building;
  return dialog;
}

D* D::creatWithLackResInAllianceTech(int amount, int resourceTag, Callback<Node*> action) {
  const int gold = goldForResource(amount);
  Answer answer = price(gold, &D::allianceTechMenuCallback);
  // The tag tells the handler which resource to add after payment: 1 for ra, 2 for rb.
  answer.tag = resourceTag;
  D* dialog = open(tr("goldTurnResource", gold), {answer});
  // The amount of the resource, not the gold on the button; allianceTechMenuCallback derives the
  // gold from it again.
  dialog->value_ = amount;
  return dialog;
}

D* D::creatWithLackMoneyAndTypeAccelerate(int gold, int type, DVBuilding* building, int rest) {
  D* dialog = open(tr("comepleteBuidingUseGold", gold), {price(gold, &D::payGoldToBuildAccelerate)});
  // Here the gold is for freeing a builder, while agreedRest_ is what is owed besides.
  dialog->value_ = gold;
  dialog->agreedRest_ = rest;
  // Taken when the dialog opens, so the job later receives the cost that held at that moment.
  dialog->agreedPrice_ = BuilderJob(building).cost().amount;
  dialog->upgradeBuilding_ = building;
  return dialog;
}

// The counterpart for a hero. Its handler leads to the same BuilderJob call, which gets the hero
// from heroModel_ in place of a building.
D* D::creatWithSpeedUpgradeHero(int gold, int type, HeroModel* hero, int rest) {
  D* dialog = open(tr("comepleteBuidingUseGold", gold), {price(gold, &D::payGoldToSpeedHero)});
  dialog->value_ = gold;
  dialog->agreedRest_ = rest;
  dialog->setHeroModel(hero);
  return dialog;
}

D* D::creatCompleteHeroUpgrade(HeroModel* hero) {
  // No dialog without a hero, so a caller must be ready for null.
  if (!hero) return nullptr;
  const int gold = goldForTime(hero->getUpgradeLeftTime());
  D* dialog = open(tr("comepleteupgradehero", gold), {price(gold, &D::completeHeroUpgrade)});
  // The price that the player sees. payForHero compares the present one with it and does not
  // charge more.
  dialog->value_ = gold;
  dialog->setHeroModel(hero);
  // The hero is held weakly, so an open dialog does not keep him alive; once he is gone the answer
  // is kOver.
  const auto now = [hero = WeakPtr(hero)] { return hero ? goldForTime(hero->getUpgradeLeftTime()) : kOver; };
  // followPrice is given the price shown, the way to find the present one, and the way to build a
  // dialog with a new price.
  followPrice(dialog, gold, now, [hero = WeakPtr(hero)] { return creatCompleteHeroUpgrade(hero); });
  return dialog;
}

D* D::creatCompleteHeroRepair(HeroModel* hero) {
  if (!hero) return nullptr;
  const int gold = goldForHeroSpeedUp(hero->getRepairLeftTime());
  // As a whole percentage for the text, with any fraction cut off: 0.25 becomes 25.
  const int share = static_cast<int>(VipInfo::getVipDiscountValue(kVipHeroRepairDiscount) * 100);
  const std::string message =
      gold < 1 ? tr("vipFreeRepairHero", ownVipLevel(), share) : tr("comepleterepairhero", gold);
  D* dialog = open(message, {price(gold, &D::completeHeroRepair)});
  dialog->value_ = gold;
  dialog->setHeroModel(hero);
  const auto now = [hero = WeakPtr(hero)] {
    return hero ? goldForHeroSpeedUp(hero->getRepairLeftTime()) : kOver;
  };
  // The replacement comes from this same creator, so a price that falls below 1 also changes the
  // text.
  followPrice(dialog, gold, now, [hero = WeakPtr(hero)] { return creatCompleteHeroRepair(hero); });
  return dialog;
}

// The price is the button's tag, and onItemHeroVipAugment charges exactly that. The slot key
// decides whether a near or a far place is opened.
D* D::createHeroVipAugment(int gold, const std::string& slotKey) {
  D* dialog = open(tr("HeroVipOpenInfo", gold), {{.look = kYellowButton,
                                                  .text = "confirm",
                                                  .action = &D::onItemHeroVipAugment,
                                                  .below = 110,
                                                  .tag = gold}});
  dialog->heroSlotKey_ = slotKey;
  return dialog;
}

D* D::creatCompleteBuilding(int gold, Callback<Node*> action) {
  // The price during the event, while gold remains the full one. With 100 in full and 50 charged,
  // the button shows 50 and the added text names 50 as saved.
  const int charged = goldInFullSpeedEvent(gold);
  const std::string freeTime = durationText(VipInfo::getVipAddNumberValue(kVipSpeedBuild));
  const std::string message =
      gold > 0 ? tr("comepleteBuild", charged) : tr("vipFreeSpeedUp", ownVipLevel(), freeTime);
  // The button does not show less than 0.
  D* dialog = open(message, {price(std::max(charged, 0), action)}, {Text::Left});
  dialog->addEventPrice(gold, gold - charged);
  return dialog;
}

D* D::creatConfirmCallBack2(const std::string& text, Callback<Node*> action, int gold) {
  const int charged = goldInFullSpeedEvent(gold);
  // The confirming dialog gets the reduced price; if that is 0 or less, its button bears a word
  // and no amount.
  D* dialog = creatConfirmCallBack(text, std::move(action), charged);
  dialog->addEventPrice(gold, gold - charged);
  return dialog;
}

// Adds the full price and the saving to the frame. Without a price or outside the event it does
// nothing, so creators may call it unconditionally.
void D::addEventPrice(int gold, int saved) {
  if (gold <= 0 || !getIsFullSpeedUpgradeOpen()) return;
  addText(frame_, tr("FullSpeedUpgrade_smalldialog", gold, saved, gold),
          {frame_->width() / 2, frame_->height() / 2 + 15},
          {.anchor = {0.5f, 1}, .box = {424, 0}, .align = Align::Left, .z = 3});
}

// --- Shop and purchases

D* D::creatUICtrlJumpShop() {
  // Handed to the pool before it is set up, so a dialog whose setup fails needs no delete of its
  // own.
  D* dialog = ReleasePool::add(new D);
  return dialog->initUICtrlJumpShop() ? dialog : nullptr;
}

bool D::initUICtrlJumpShop() {
  // The base setup must succeed first, since the label and the answer below build on it.
  if (!init()) return false;
  smallLabel_->setText(tr("buyGoldInShop"));
  addAnswer({.look = kYellowButton, .text = "enterShop", .action = &D::jumpShop, .below = 110});
  return true;
}

D* D::createUICtrlJumpOrderShop() {
  return open(tr("lackoder"), {{kYellowButton, "enterShop", &D::jumpOrderShop}});
}

D* D::createUICtrlJumpRaShop() {
  return open(tr("battle.lackra"), {{kYellowButton, "enterShop", &D::jumpRaShop}});
}

D* D::createUICtrlJunmMagicShop() {
  return open(tr("lackengry"), {{kYellowButton, "enterShop", &D::junpMagicShop}});
}

// The price is for show on the button; charging it is left to the caller's action.
D* D::creatShopBuyItem(int gold, Callback<Node*> action) {
  return open(tr("goldTurnResource", gold), {price(gold, action)});
}

D* D::creatUseGoldToResourceRcComplete(int gold, const std::string& text, Callback<Node*> action) {
  return open(text, {price(gold, action)});
}

D* D::createUseEquipToChangeCredit(int credit, Callback<Node*> action) {
  D* dialog = open(tr("changecreditTip"), {{kYellowButton, "confirm", action}}, {Text::Wide});
  // The credit is merely displayed. The exchange itself is up to the action.
  dialog->addYield("icon_credit.png", "getcreditNum", credit);
  return dialog;
}

D* D::creatPaymentAlertCallBack(const std::string& text, Callback<Node*> action) {
  // Both answers sit 120 from the middle, and the second one closes the dialog without running the
  // action.
  return open(text, {choice("ok", action, -120), choice("chooseCancel", &ModalWindow::closeMenu, 120)},
              {Text::Left, Closing::Hidden});
}

D* D::creatCallBack(int value, const std::string& kind, Callback<Node*> action) {
  Answer answer{.look = kYellowButton, .text = "confirm", .action = action, .below = 140};
  // A value of -1 means that there is nothing to pay, and the button keeps its word. Any other
  // value, even 0, replaces the word with the kind and the amount.
  if (value != -1) {
    answer.text = nullptr;
    // Points into the caller's string, which outlives the call to open below.
    answer.kind = kind.c_str();
    answer.amount = value;
  }
  D* dialog = open("", {answer});
  dialog->value_ = value;
  return dialog;
}

D* D::creatConfirmCallBack(const std::string& text, Callback<Node*> action, int gold) {
  Answer answer = choice("confirm", action);
  // A price above 0 takes the place of the word on the button; with 0 or less it still reads
  // "confirm".
  if (gold > 0) {
    answer.text = nullptr;
    answer.amount = gold;
  }
  return open(text, {answer});
}

D* D::creatConfirmGoldCallBack(const std::string& text, Callback<Node*> action, int gold) {
  return creatConfirmCallBack(text, std::move(action), gold);
}

D* D::createTechSpeedUp(Callback<Node*> action, int gold) {
  // The price stands in the text alone, and the button shows no amount.
  return open(tr("AllianceSkillSpeedUp", gold),
              {{.look = kYellowButton, .text = "confirm", .action = action, .below = 110}});
}

// --- Buildings, heroes and cards

D* D::creatUICtrlCancel(DVBuilding* building) {
  // Each of these tests allows for a missing building, which ends with an empty price and a dialog
  // whose handler just closes it.
  const bool isObstacle = building && building->getCategory() == "obstacle";
  const bool upgrade = building && !isObstacle && building->getStatus() == kStateUpgrade;
  // Chosen to match what stop pays back: the next level's price for an upgrade, that of level 1
  // for a building under construction.
  const BuildingPrice price = upgrade    ? BuildingPrice::ofNextLevel(building)
                              : building ? BuildingPrice::of(building->levelEntry(1))
                                         : BuildingPrice();
  D* dialog = open(withRefund("building.cancle", price.half()),
                   {{kBigBlueButton, "confirm", isObstacle ? &D::cancelRemoveObstacle : &D::stop}});
  dialog->cancelBuilding_ = building;
  return dialog;
}

D* D::creatUICtrlRemoveBuilding(DVBuilding* building) {
  // The price of level 1, as in giveUp, so the question agrees with what is paid back. If the half
  // is 0, the other question is asked.
  const Cost half = building ? BuildingPrice::of(building->levelEntry(1)).half() : Cost();
  D* dialog = open(withRefund(half.amount > 0 ? "removeBuildingstr" : "removeForNothing", half),
                   {{kBigBlueButton, "confirm", &D::removeBuilding}});
  dialog->removeBuilding_ = building;
  return dialog;
}

D* D::creatStopHeroUpgrade(HeroModel* hero) {
  // Halved as a whole number, so an odd price loses its last unit: 301 gives 150. Without a hero
  // it is 0, and no warning about room is added for it.
  const Cost half{Resource::rc, hero ? hero->getLevelUpNeedRes() / 2 : 0};
  D* dialog = open(withRefund("upgradeherocancel", half), {{kBigBlueButton, "confirm", &D::stopHeroUpgrade}});
  dialog->setHeroModel(hero);
  return dialog;
}

// The hero is not set here. The caller must do so with setHeroModel, because conversionSoul sells
// nothing without one.
D* D::createSureConversionSoul(int souls) {
  D* dialog = open(
      tr("conversionsoulTip"),
      {{.look = kYellowButton, .text = "confirm", .action = &D::conversionSoul, .below = 110, .tag = souls}});
  // Raised by 20 to make room for the yield that is added below it.
  dialog->smallLabel_->setPosition(dialog->smallLabel_->position() + Point{0, 20});
  dialog->addYield("icon_soul.png", "getsoulNum", souls);
  return dialog;
}

void D::addYield(const char* icon, const char* key, int amount) {
  const float middle = frame_->width() / 2, height = frame_->height() / 2;
  // The icon ends 20 left of the middle and the number starts at the middle, so the gap between
  // them stays the same however many digits there are.
  addIcon(frame_, icon, {middle - 20, height - 30}, {.anchor = {1, 0.5f}, .z = 3});
  addLabel(frame_, tr(key), {middle, height + 10}, {.fit = 544, .z = 3});
  addLabel(frame_, amount, {middle, height - 30}, {.anchor = {0, 0.5f}, .z = 3});
}

// Returns the dialog itself, so that a creator can append it to open.
D* D::withLossWarning() {
  const Point middle{frame_->width() / 2, frame_->height() / 2};
  addFrame(frame_, Style::Field, {600, 48}, middle);  // red is hard to read on the frame itself
  addLabel(frame_, tr("herobreaktips"), middle, {.size = 22, .color = kSoftRed, .fit = 560, .z = 3});
  return this;
}

D* D::creatHeroBreak(Callback<Node*> action) {
  return open(tr("sureherobreak"),
              {{.look = kYellowButton, .text = "confirm", .action = action, .below = 110}})
      ->withLossWarning();
}

D* D::creatHeroFusion(Callback<Node*> action) {
  // The wide text setting is the difference from the dialog for breaking a hero; the warning is
  // the same.
  return open(tr("sureherofusion"),
              {{.look = kYellowButton, .text = "confirm", .action = action, .below = 110}}, {Text::Wide})
      ->withLossWarning();
}

// --- Battle, log-in and platform

D* D::creatNoScreenAction(bool playAction) {
  // There is no way to close this dialog; its single answer reloads the game.
  D* dialog = open(
      tr("noScreenAction"),
      {{.look = kNoticeButton, .text = "confirm", .action = &D::reload, .priority = priority::kNoticeMenu}},
      {.closing = Closing::None});
  dialog->setIsPlayAction(playAction);
  return dialog;
}

D* D::createUpdateAction() {
  // Shares its text with the dialog above, but the answer leads to the store. jumpUpdate does not
  // close anything, so the dialog is still there when the player returns.
  D* dialog = open(tr("noScreenAction"),
                   {{.look = kNoticeButton,
                     .text = "update",
                     .action = &D::jumpUpdate,
                     .priority = priority::kNoticeMenu}},
                   {.closing = Closing::None});
  dialog->setIsPlayAction(false);
  return dialog;
}

D* D::creatAttackWarning() {
  return open(tr("multiAccount"), {{kYellowButton, "reload", &D::reload}}, {.closing = Closing::None});
}

D* D::creatAttackWarningTime(int seconds) {
  D* dialog = open("", {{kNoticeButton, "reload", &D::reload}}, {.closing = Closing::None});
  // Scheduled before the first call of atkTime, which may already have to unschedule it when no
  // seconds are left.
  dialog->schedule(call(dialog, &D::atkTime), 1);
  // One more than asked, because atkTime subtracts before it shows: 30 is stored as 31 and appears
  // as 30. Clamping keeps the largest int from overflowing.
  dialog->countdown_ = addClamped(seconds, 1);
  // Fills the empty label at once; otherwise it would stay blank for the first second.
  dialog->atkTime();
  return dialog;
}

D* D::creatToShowBattleReport() {
  return open(
      tr("isEndBattle"),
      {{.look = kYellowButton, .text = "confirm", .action = &D::ShowBattleReport, .below = 140, .right = 150},
       {.look = kBlueButton,
        .text = "cancel",
        .action = &ModalWindow::closeMenu,
        .below = 140,
        .right = -150}},
      {.text = Text::Wide, .closing = Closing::None});
}

D* D::creatWayHome(const std::string& text) {
  return open(text, {{kNoticeButton, "confirm", &D::goHome}}, {.closing = Closing::None});
}

D* D::createUICtrlAttackWarning() { return open(tr("isprotect"), {{kBlueButton, "confirm", &D::atkBut}}); }

D* D::createUICtrlRevengeWarning(int target, bool isAlliance, int revengeId) {
  // The target goes into the button's tag, where revengeBut reads it.
  D* dialog = open(tr("isprotect"),
                   {{.look = kBlueButton, .text = "confirm", .action = &D::revengeBut, .tag = target}});
  // Selects the path in revengeBut. The revenge id matters for a player's revenge and is not used
  // for an alliance target.
  dialog->allianceTarget_ = isAlliance;
  dialog->revengeId_ = revengeId;
  return dialog;
}

D* D::creatRevengeTips(const char* text) {
  // Without a text there is no dialog, and the caller gets null.
  return text ? open(text, {{kBigBlueButton, "confirm", &ModalWindow::closeMenu}}, {.unasked = true})
              : nullptr;
}

D* D::creatAllianceErrorTips(const char* text) {
  // Null without a text, like the tips above, but here confirming opens the alliance window as
  // well.
  return text ? open(text, {{kBigBlueButton, "confirm", &D::jumpAlliance}}, {.unasked = true}) : nullptr;
}

D* D::createGoToAppStore() {
  D* dialog = open(
      tr("doyoulovethisgame"),
      {{.look = kYellowButton, .text = "gotoappstore", .action = &D::clicGoTo, .below = 140, .right = 150},
       {.look = kBlueButton,
        .text = "delaytogotoappstore",
        .action = &D::delayToGoTo,
        .below = 140,
        .right = -150}},
      {.closing = Closing::None, .unasked = true});
  // Placed 60 above the middle of the frame, clear of the two answers.
  dialog->smallLabel_->setPosition(dialog->frame_->width() / 2, dialog->frame_->height() / 2 + 60);
  return dialog;
}

D* D::creatHarbekLoginCallBack(Callback<Node*> action, bool closeVisible) {
  // The caller decides whether a close button is shown; the action is the same either way.
  return open(tr("registerInfo"), {choice("goToRegister", action)},
              {Text::Left, closeVisible ? Closing::Button : Closing::Hidden, true});
}

D* D::creatFacebookCallBack(Callback<Node*> onOk, Callback<Node*> onCancel) {
  // Both answers belong to the caller, so unlike the payment alert a cancel runs the caller's
  // code, which has to close the dialog if it should go.
  D* dialog = open(tr("guestLoginAlert"), {choice("ok", onOk, -120), choice("chooseCancel", onCancel, 120)},
                   {Text::Left, Closing::Hidden});
  dialog->frame_->setPosition(dialog->frame_->position() + Point{0, 20});
  return dialog;
}

D* D::createPostFacebookFeedAlert() {
  return open(
      tr("feedAlert"),
      {choice("alertShare", &D::postFacebookFeed, -120), choice("alertGoOn", &ModalWindow::closeMenu, 120)},
      {Text::Left, Closing::Hidden});
}
