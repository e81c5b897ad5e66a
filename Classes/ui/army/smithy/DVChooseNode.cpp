/*
 * Lays out the troop kinds in two rows and keeps the text and level badge of the unlocked ones
 * current. A button reads its kind afresh in refreshInfo, which refreshWithId calls for a given
 * id, while showFor sets the caption and shows or hides the status texts.
 */
#include "Classes/ui/army/smithy/DVChooseNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"

namespace {

constexpr int kColumns = 5, kButtonTags = 2000;

}  // namespace

bool DVTrainButton::init(Callback<Node*> action, int id) {
  if (!DVMenuItem::init(makePicture(cardPicture(false)), nullptr, nullptr, std::move(action))) return false;
  setSId(id);
  dressCard(this, {kTypeTroop, id}, false);
  info_ = addCardText(this, "", 14);
  badge_ = addLevelStar(this, 1, {15, 140});
  refreshInfo();
  return true;
}

void DVTrainButton::refreshInfo() {
  const ArmyKind kind{kTypeTroop, getSId()};
  setLv(kind.level());
  setIsUnlocked(kind.status());
  badge_->setLevel(getLv());
  info_->setText(kind.statusText());
}

bool DVChooseNode::init(Callback<Node*> action) {
  const int unlocked = ask(shownSoldierConfig(), &SoldierConfig::getUnlockSoldiersCount);
  Menu* menu = addMenu(this);
  for (int id = 1; id <= kTroopKinds; ++id) {
    // Id 7 has column 6 % 5 = 1, so it stands at x = 173 + 155 = 328 in the lower row, y = 161.
    const Point place{static_cast<float>(173 + 155 * ((id - 1) % kColumns)),
                      id <= kColumns ? 325.0f : 161.0f};
    // Ids above the unlocked count get a plain picture and no entry in buttons_, so refreshWithId
    // passes over them.
    if (id > unlocked) {
      addIcon(this, cardPicture(true), place);
      continue;
    }
    buttons_.emplace_back(DVTrainButton::create(action, id));
    addButton(menu, buttons_.back(), place, {.tag = kButtonTags + id});
  }
  caption_ = addLabel(this, "", {480, 520}, {.color = kPaleBlue, .fit = 800});
  refreshLabelWithTrain();
  return true;
}

void DVChooseNode::refreshWithId(int id) {
  for (DVTrainButton* button : buttons_)
    if (button->getSId() == id) button->refreshInfo();
}

void DVChooseNode::showFor(const char* captionKey, bool withInfo) {
  caption_->setText(tr(captionKey));
  for (DVTrainButton* button : buttons_) button->getInfoLabel()->setVisible(withInfo);
}
