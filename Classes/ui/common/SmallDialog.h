// The small message box of the game, in named variants. Their creators stand in SmallDialog_variants.cpp,
// those for cards in SmallDialog_cards.cpp; what the buttons do, by topic in the other sources. The opener
// adds it to a parent:
//
//   hud->add(SmallDialog::creatConfirmCallBack(tr("leave"), call(this, &Team::leave), 0), 100, 92);
#pragma once

#include <json/value.h>

#include <climits>
#include <initializer_list>
#include <string>

#include "Classes/ui/common/DialogBox.h"

class DVBuilding;
class HeroModel;
struct Card;

class SmallDialog : public DialogBox {
 public:
  // --- Gold in place of resources and time
  // For one who waits for a builder. `rest`: the gold agreed to already for what is missing of his price.
  static SmallDialog* creatWithLackMoneyAndTypeAccelerate(int gold, int type, DVBuilding* building,
                                                          int rest = 0);
  static SmallDialog* creatWithSpeedUpgradeHero(int gold, int type, HeroModel* hero, int rest = 0);
  static SmallDialog* creatCompleteHeroUpgrade(HeroModel* hero);
  static SmallDialog* creatCompleteHeroRepair(HeroModel* hero);
  static SmallDialog* createHeroVipAugment(int gold, const std::string& slotKey);
  static SmallDialog* creatCompleteBuilding(int gold, Callback<Node*> action);
  static SmallDialog* creatConfirmCallBack2(const std::string& text, Callback<Node*> action, int gold);

  // --- Shop and purchases
  static SmallDialog* creatUICtrlJumpShop();
  static SmallDialog* createUICtrlJumpOrderShop();
  static SmallDialog* createUICtrlJumpRaShop();
  static SmallDialog* creatShopBuyItem(int gold, Callback<Node*> action);
  static SmallDialog* createUseEquipToChangeCredit(int credit, Callback<Node*> action);
  static SmallDialog* creatPaymentAlertCallBack(const std::string& text, Callback<Node*> action);
  // A value of -1 asks to confirm; others are a price of that kind (addCostButton). The caller sets the text.
  static SmallDialog* creatCallBack(int value, const std::string& kind, Callback<Node*> action);
  static SmallDialog* creatConfirmCallBack(const std::string& text, Callback<Node*> action, int gold);
  static SmallDialog* createTechSpeedUp(Callback<Node*> action, int gold);

  // --- Buildings, heroes and cards
  static SmallDialog* creatUICtrlCancel(DVBuilding* building);
  static SmallDialog* creatUICtrlRemoveBuilding(DVBuilding* building);
  static SmallDialog* creatStopHeroUpgrade(HeroModel* hero);
  static SmallDialog* createSureConversionSoul(int souls);
  static SmallDialog* creatHeroBreak(Callback<Node*> action);
  static SmallDialog* creatHeroFusion(Callback<Node*> action);
  // An item's text is its category and its name, joined by a point.
  static SmallDialog* createAddMinusDialog(int maximum, const std::string& item);
  static SmallDialog* createUseVipCard(const std::string& item, int maximum);
  static SmallDialog* createUseAllCard(const std::string& item, int maximum);
  static SmallDialog* createUseSpecialCard(const std::string& item, int count);

  // --- Battle, log-in and platform
  static SmallDialog* creatNoScreenAction(bool playAction);
  static SmallDialog* createUpdateAction();
  static SmallDialog* creatAttackWarningTime(int seconds);
  static SmallDialog* creatToShowBattleReport();
  static SmallDialog* creatWayHome(const std::string& text);  // its only answer
  static SmallDialog* createUICtrlAttackWarning();
  static SmallDialog* createUICtrlRevengeWarning(int target, bool isAlliance, int revengeId);
  static SmallDialog* creatRevengeTips(const char* text);
  static SmallDialog* createGoToAppStore();
  static SmallDialog* creatHarbekLoginCallBack(Callback<Node*> action, bool closeVisible);

  // --- No screen opens these today
  // Type 1 is for a new building, any other for an upgrade.
  static SmallDialog* creatWithLackMoneyAndType(int gold, int type, DVBuilding* building);
  static SmallDialog* creatWithLackResInAllianceTech(int amount, int resourceTag, Callback<Node*> action);
  static SmallDialog* createUICtrlJunmMagicShop();
  static SmallDialog* creatUseGoldToResourceRcComplete(int gold, const std::string& text,
                                                       Callback<Node*> action);
  static SmallDialog* creatConfirmGoldCallBack(const std::string& text, Callback<Node*> action, int gold);
  static SmallDialog* creatAttackWarning();
  static SmallDialog* creatAllianceErrorTips(const char* text);
  static SmallDialog* creatFacebookCallBack(Callback<Node*> onOk, Callback<Node*> onCancel);
  static SmallDialog* createPostFacebookFeedAlert();

  CREATE(SmallDialog)
  bool init() override;  // frame, close button and an empty message
  bool initUICtrlJumpShop();
  bool initNOClose();  // for those that must be answered

  virtual Label* getSmallLabel() const { return smallLabel_; }  // the message
  virtual void setSmallLabel(Label* label) { smallLabel_ = label; }
  virtual HeroModel* getHeroModel() const { return heroModel_; }
  virtual void setHeroModel(HeroModel* hero);
  bool asksToCancel(const DVBuilding* building) const { return cancelBuilding_.get() == building; }

  void doCallbackCloseMenu() override;

  // --- SmallDialog_gold.cpp
  void payGoldToUpgradeBuild(Node* sender);
  void payGoldToBuildBuilding(Node* sender);
  void payGoldToBuildAccelerate(Node* sender);
  void payGoldToSpeedHero(Node* sender);
  void completeHeroUpgrade(Node* sender);
  void completeHeroRepair(Node* sender);
  void allianceTechMenuCallback(Node* sender);  // tag: 1 = ra, 2 = rb
  void onItemHeroVipAugment(Node* sender);      // tag: the price

  // --- SmallDialog_undo.cpp
  void stop(Node* sender);
  void cancelRemoveObstacle(Node* sender);
  void removeBuilding(Node* sender);
  void stopHeroUpgrade(Node* sender);
  void conversionSoul(Node* sender);  // tag: the souls

  // --- SmallDialog_cards.cpp
  void clickAddMinusButton(Node* sender);
  void clickConfirmButton(Node* sender);
  void confirmUseVipCard(Node* sender);
  void onMenuUseAllCard(Node* sender);
  void confirmUseSpecialCard(Node* sender);

  // --- SmallDialog_jumps.cpp
  void revengeBut(Node* sender);  // tag: whom
  void atkBut(Node* sender);
  void ShowBattleReport(Node* sender);
  void reload(Node* sender);
  void goHome(Node* sender);
  void atkTime();
  void jumpShop(Node* sender);
  void jumpRaShop(Node* sender);
  void jumpOrderShop(Node* sender);
  void junpMagicShop(Node* sender);
  void jumpAlliance(Node* sender);
  void jumpUpdate(Node* sender);
  void clicGoTo(Node* sender);
  void delayToGoTo(Node* sender);
  void postFacebookFeed(Node* sender);

 protected:
  // One of the dialog's own operations, or the caller's.
  struct Action {
    Action(void (SmallDialog::*own)(Node*)) : own(own) {}
    Action(void (ModalWindow::*close)(Node*)) : own(close), closes(true) {}
    Action(Callback<Node*> callers) : callers(std::move(callers)) {}
    void (SmallDialog::*own)(Node*) = nullptr;
    Callback<Node*> callers;
    bool closes = false;
  };
  // A button, placed from the middle of the frame. Without a text it is a price: `kind` and `amount`.
  struct Answer {
    ButtonLook look;
    const char* text;
    Action action;
    float below = 150, right = 0;
    int tag = -1, priority = priority::kDialogMenu;
    const char* kind = "gold";
    int amount = 0;
  };
  enum class Text { Centred, Wide, Left };
  enum class Closing { Button, Hidden, None };
  struct Form {
    Text text = Text::Centred;
    Closing closing = Closing::Button;
    bool unasked = false;  // the game opens it by itself, so that no guide leads to its answer
  };
  static SmallDialog* open(const std::string& message, std::initializer_list<Answer> answers,
                           const Form& form = {Text::Centred, Closing::Button, false});
  static Answer price(int gold, Action action, float below = 150);
  static Answer choice(const char* text, Action action, float right = 0);

  void addAnswer(const Answer& answer);

  RefPtr<Label> smallLabel_;
  WeakPtr<DVMenuItem> closeItem_;
  int value_ = -1;  // the price or amount offered
  int agreedRest_ = 0, agreedPrice_ = INT_MAX;
  WeakPtr<HeroModel> heroModel_;
  WeakPtr<DVBuilding> cancelBuilding_, upgradeBuilding_, removeBuilding_;
  bool allianceTarget_ = false;
  std::string itemCategory_, itemName_;  // of a card
  int cardCount_ = 0;
  int revengeId_ = 0;
  int countdown_ = 0;
  bool unasked_ = false;
  std::string heroSlotKey_;

 private:
  bool payForHero(int gold, SmallDialog* (*again)(HeroModel*));
  void closeOverHeroHall();
  void addYield(const char* icon, const char* key, int amount);  // what the player gets, below the question
  void addEventPrice(int gold, int saved);
  SmallDialog* withLossWarning();
  void keepCard(const std::string& item);
  std::string cardKey() const;  // its name without the time at which it was received
  Card card() const;
  bool tooMany(int count) const;
  void setUseNumTipColor(Node* label, int count) const;
  void addPicker(int maximum, void (SmallDialog::*step)(Node*), void (SmallDialog::*confirm)(Node*));
  int pickedCount() const;
  int stepCount(const Node* sender);  // for a press on minus or plus: returns the new count
};
