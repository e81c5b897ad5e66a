/*
 * Builds the form for an alliance's emblem, description, admission and least points, and uses it
 * both for founding and for editing. initForm makes the shared part, after which AllianceCreate
 * and AllianceEdit add their name line and button to content_ and menu_. Choices are kept in
 * picture_, admission_ and points_ and reach the server only on confirming. The icon grid takes
 * the place of the form's content while an emblem is picked.
 */
#include "Classes/ui/alliance/AllianceForm.h"

#include "Classes/STL/DVMenuItemLongTouch.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/alliance/WordsDialog.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"
#include "Classes/ui/social/IllegalWords.h"

namespace {

constexpr Cost kFounding{Resource::ra, 80000};
constexpr int kPointsStep = 100, kMostPoints = 3000;
constexpr int kLongestName = 16, kLongestDescription = 55;
// Each stepper base also takes the number after it, for the right arrow: 111 and 112 when
// founding, 211 and 212 when editing.
constexpr int kEmblemTag = 1, kSaveTag = 12, kCreateSteppers = 111, kEditSteppers = 211;

constexpr LabelLook kCaption{.size = 28, .color = kPaleBlue, .anchor = {1, 0.5f}, .fit = 208};
constexpr LabelRow kCaptions[] = {{"Alliance_name", {256, 540}, kCaption},
                                  {"Alliance_logo", {256, 467}, kCaption},
                                  {"Alliance_desc", {256, 384}, kCaption},
                                  {"Alliance_state", {256, 225}, kCaption},
                                  {"Alliance_miniPoint", {256, 150}, kCaption}};
constexpr struct {
  ButtonLook look;
  float x;
  int by, tag;
} kArrows[] = {{.look = kStepLeftButton, .x = 316, .by = -1, .tag = 0},
               {.look = kStepRightButton, .x = 667, .by = 1, .tag = 1}};
constexpr float kValueX = 491;  // between the arrows

}  // namespace

// Must run before a subclass adds anything, since content_, menu_ and description_ are made here.
void AllianceForm::initForm(ModalWindow* window, int picture, int admission, int points, int stepperTag) {
  window_ = window;
  picture_ = picture;
  // Values from a stored alliance may lie outside the choices; they are brought to the nearest
  // one.
  admission_ = std::clamp<int>(admission, kOpenToAll, kClosedToAll);
  points_ = std::clamp(points, 0, kMostPoints);
  content_ = addGroup(this);
  addBackdrop(content_, {30, 116, 900, 462});
  addLabels(content_, kCaptions);
  description_ = addAllianceField(content_, {480, 338}, kLongestDescription, kWordsField, 130);
  description_->setMultiLine(true);
  description_->setReturnKey(EditBox::ReturnKey::Default);
  for (const float y : {225.f, 150.f}) addFrame(content_, Style::Field, {280, 50}, {kValueX, y});
  admissionLabel_ = addLabel(content_, "", {kValueX, 225}, {.fit = 260});
  pointsLabel_ = addLabel(content_, "", {kValueX, 150}, {.size = 28});

  menu_ = addMenu(content_);
  addButton(menu_, kYellowButton, tr("Alliance_choose"), {480, 462}, [this](Node*) {
    showIcons(true);
  })->setScale(0.85f);
  for (const auto& arrow : kArrows) {
    addButton(menu_, arrow.look, "", {arrow.x, 225}, [this, by = arrow.by](Node*) { stepAdmission(by); });
    // Points get buttons that repeat while held, as it takes 30 steps from 0 to 3000. Admission
    // has few choices and makes do with plain buttons.
    auto* stepper =
        DVMenuItemLongTouch::create(arrow.look.normal, [this, by = arrow.by](Node*) { stepPoints(by); });
    stepper->setPressedPicture(makePicture(arrow.look.selected));
    addButton(menu_, stepper, {arrow.x, 150}, {.tag = stepperTag + arrow.tag});
  }

  icons_ = IconNode::create(this);
  // This back button lies over that of the window, where there is one, and must get the touch first.
  addBackButton(icons_, [this](Node*) { showIcons(false); }, {.priority = priority::kTabMenu});
  add(icons_);
  // Closes the set-up: it adds the first emblem, fills both value labels and hides the grid. It
  // therefore needs content_, the labels and icons_ to exist.
  chooseIconCallback(picture);
}

void AllianceForm::closeWindow() {
  if (window_) window_->closeMenu(this);
}

// Exactly one of the two is visible, so the form's buttons are hidden while the grid is open.
void AllianceForm::showIcons(bool shown) {
  icons_->setVisible(shown);
  content_->setVisible(!shown);
}

void AllianceForm::chooseIconCallback(int picture) {
  picture_ = picture;
  // The old emblem is removed by its tag, or each choice would lay another picture over the last.
  content_->remove(kEmblemTag);
  addIcon(content_, allianceIconFrame(picture), {329, 462}, {.tag = kEmblemTag});
  showChoices();
  showIcons(false);
}

void AllianceForm::stepAdmission(int by) {
  // Goes round in a circle. Adding kClosedToAll before the remainder keeps a step down from the
  // first choice from turning negative. kClosedToAll also serves as the number of choices, which
  // holds while kOpenToAll is 1: with 1 and 3, a step down from 1 gives (0 - 1 + 3) % 3 + 1 = 3.
  admission_ = (admission_ - kOpenToAll + by + kClosedToAll) % kClosedToAll + kOpenToAll;
  showChoices();
}

void AllianceForm::stepPoints(int by) {
  points_ += by * kPointsStep;
  // Past either end it jumps to the other: 3000 + 100 becomes 0, and 0 - 100 becomes 3000. A
  // stored 2950 also goes to 0, as 3050 is too much.
  points_ = points_ > kMostPoints ? 0 : points_ < 0 ? kMostPoints : points_;
  showChoices();
}

void AllianceForm::showChoices() {
  admissionLabel_->setText(tr("Alliance_state" + std::to_string(admission_)));
  pointsLabel_->setText(amountText(points_));
}

bool IconNode::init(AllianceForm* listener) {
  constexpr int kColumns = 8;
  addBackdrop(this, {30, 20, 900, 558});
  Menu* menu = addMenu(this);
  // Holds the form weakly, so a tap after the form is gone does nothing. The tag of the tapped
  // icon is its picture number.
  const auto choose = [form = WeakPtr<AllianceForm>(listener)](Node* icon) {
    if (form) form->chooseIconCallback(icon->tag());
  };
  for (int i = 0; i < kAllianceIcons; ++i) {
    // Picture 9 has i = 8 and so starts the second row, at x 121 and y 406.
    const int column = i % kColumns, row = i / kColumns;
    addButton(menu, {allianceIconFrame(i + 1).c_str()}, "", {121 + 102.f * column, 516 - 110.f * row}, choose,
              {.tag = i + 1});
  }
  return true;
}

// --- Founding

bool AllianceCreate::init(ModalWindow* listener) {
  initForm(listener, 1, kOpenToAll, 0, kCreateSteppers);
  name_ = addAllianceField(content_, {480, 540}, kLongestName, kNameField);
  addCostButton(menu_, "ra", kFounding.amount, {480, 69}, call(this, &AllianceCreate::confirm), {},
                stockOf(ownAccount(), kFounding.resource));
  return true;
}

void AllianceCreate::confirm(Node* sender) {
  const std::string &name = name_->text(), &description = description_->text();
  // size() counts bytes, so one character that takes several bytes in UTF-8 passes.
  if (name.size() <= 1) return toast("Alliance_short");
  if (!IllegalWords::checkWordsWithNoSpace(name) || !IllegalWords::checkWordsWithAndSymbol(name) ||
      !IllegalWords::checkWordsWithIllegalWorlds(description) ||
      !IllegalWords::checkWordsWithAndSymbol(description))
    return;
  // The form stays open until the payment is settled; found then does the rest.
  payOrOffer(kFounding, this, call(this, &AllianceCreate::found));
}

void AllianceCreate::found(bool withGold) {
  // Turning the gold down here closes the form with nothing paid or sent.
  if (!DvGM::shared()->checkGoldShowOnUICtrl(kFounding.gold(), nullptr)) return closeWindow();
  // Both shares are worked out before pay changes the stock they depend on. With 20000 lacking,
  // the metal share is 60000 and gold covers the rest.
  const Resources metal{.ra = kFounding.amount - kFounding.lacking()};
  const int gold = kFounding.gold();
  kFounding.pay();
  NetAPI* server = NetAPI::shareInstance();
  server->createAllianceWithInfo(name_->text(), picture_, description_->text(), admission_, points_,
                                 withGold);
  server->noteCost(metal, gold);
  // Last, since the fields are still read for the request above.
  closeWindow();
}

// --- Editing

bool AllianceEdit::init(ModalWindow* listener, const Json::Value& data) {
  // Kept beyond init because confirm needs the name from it and hands the whole value to
  // setOwnAlliance.
  alliance_ = json::get(data, "m");
  const AllianceInfoMode* now = AllianceInfoMode::create(alliance_);
  initForm(listener, now->getPic(), now->getAtype(), now->getNp(), kEditSteppers);
  // The name is a plain label here and can't be edited.
  addForeignText(content_, now->getName(), {480, 540}, {.size = 28, .fit = 425});
  description_->setText(now->getDesc());
  addButton(menu_, kGreenButton, tr("Alliance_edit"), {480, 69}, call(this, &AllianceEdit::confirm),
            {.tag = kSaveTag});
  return true;
}

void AllianceEdit::confirm(Node* sender) {
  if (!IllegalWords::checkWordsWithIllegalWorlds(description_->text())) return;
  // Anything but a good reply leaves the form open with the player's entries.
  if (!replyOk(NetAPI::shareInstance()->editAllianceWithInfo(json::textAt(alliance_, "name"), picture_,
                                                             description_->text(), admission_, points_)))
    return;
  // Written only after the server agreed, so the player's own alliance never shows an emblem that
  // was refused.
  json::into(alliance_, "pic") = picture_;
  setOwnAlliance(alliance_);
  closeWindow();
  cheer("Alliance_edited");
}
