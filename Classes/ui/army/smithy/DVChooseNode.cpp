#include "Classes/ui/army/smithy/DVChooseNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"

namespace {

constexpr int kKinds = 10, kColumns = 5, kButtonTags = 2000;

}  // namespace

bool DVTrainButton::init(Callback<Node*> action, int id) {
  if (!DVMenuItem::init(makePicture("head_bg.png"), nullptr, nullptr, std::move(action))) return false;
  setSId(id);
  addIcon(this, formatText("UI/soilders/c%d_n.png", id), {width() / 2, height() / 2});
  info_ = addLabel(this, "", {width() / 2, 24}, {.size = 14, .box = {width() - 16, 0}, .z = 2, .outlined = true});
  badge_ = addLevelStar(this, 1, {18, height() - 18});
  refreshInfo();
  return true;
}

void DVTrainButton::refreshInfo() {
  const SoldierModel* troop = outfit::troop(getSId());
  if (!troop) return;
  setLv(troop->getLevel());
  setIsUnlocked(shownSoldierConfig()->getSoldierTrainingStatusWithSoldier(getSId()));
  badge_->setLevel(getLv());
  info_->setText(IsUnlocked_ == SoldierConfig::kTechTooLow ? tr("soldier.needTc", troop->getNextLevelNeedTcLevl())
                 : IsUnlocked_ == SoldierConfig::kAtTop    ? tr("soldier.maxLv")
                                                           : "");
}

bool DVChooseNode::init(Callback<Node*> action) {
  const int unlocked = ask(shownSoldierConfig(), &SoldierConfig::getUnlockSoldiersCount);
  Menu* menu = addMenu(this);
  for (int id = 1; id <= kKinds; ++id) {
    const Point place{static_cast<float>(173 + 155 * ((id - 1) % kColumns)), id <= kColumns ? 325.0f : 161.0f};
    if (id > unlocked) {
      addIcon(this, "trainCenterDotLine.png", place);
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
