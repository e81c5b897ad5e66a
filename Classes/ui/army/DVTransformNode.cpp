/*
 * Switches the tab between a grid of troops and the view that transforms one of them. A tap on an
 * unlocked card hands its kind to the view and swaps the two; the back button swaps them again.
 * Both are built once in init() and only hidden, so the view keeps its state while the grid is
 * shown.
 */
#include "Classes/ui/army/DVTransformNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/ui/army/DVIconScrollLayer.h"
#include "Classes/ui/army/DVTransformSoldier.h"
#include "Classes/ui/common/Grades.h"

namespace {

class DVTransformIcon : public KindCard {
 public:
  CREATE(DVTransformIcon)
  using KindCard::init;
  bool init(ArmyKind kind) {
    initCard(kind);
    return true;
  }
  // The grade is the troop's own, without a change that may be waiting. Locked cards get none.
  void addDetails() override {
    if (getIsUnlocked())
      addIcon(this, gradePicture(kind().troop()->gradeBeforeTransform()), {130, 134},
              {.scale = 0.8f, .z = 3});
  }
};

class DVTransformChoose : public KindGrid {
 public:
  CREATE(DVTransformChoose)
  using KindGrid::init;
  bool init(Callback<Node*> tapped) {
    if (!initGrid(std::move(tapped), 7)) return false;
    // Ordinary troops have the ids from 1 to kTroopKinds.
    for (int id = 1; id <= kTroopKinds; ++id) addCard(DVTransformIcon::create(ArmyKind{kTypeTroop, id}));
    // Dark troops count from 1 above kDarkIds, so the first has the id kDarkIds + 1. Only those
    // switched on get a card.
    for (int rank = 1; rank <= darkKindsSwitchedOn(); ++rank)
      addCard(DVTransformIcon::create(ArmyKind{kTypeTroop, kDarkIds + rank}));
    return true;
  }
};

}  // namespace

bool DVTransformNode::init() {
  view_ = DVTransformSoldier::create();
  add(view_, 1);
  back_ = addBackButton(this, call(this, &DVTransformNode::doGoBack),
                        {.z = 101, .priority = priority::kScrollView});
  title_ = addGroup(this, 1);
  addFrame(title_, Style::Field, {870, 180}, {45, 373}, {.anchor = {0, 0}, .z = 0});
  addText(title_, tr("chooseSoldierTrainsform"), {480, 463}, {.box = {780, 0}});
  grid_ = DVTransformChoose::create(call(this, &DVTransformNode::showTransformInfo));
  add(grid_, 2);
  // Everything must exist by now, since showView() touches all four nodes.
  showView(false);
  return true;
}

void DVTransformNode::refreshChooseIcon(int id) { grid_->refreshWithId({kTypeTroop, id}); }

// Grid and view are both brought up to date, whichever of them is visible.
void DVTransformNode::followArmy() {
  grid_->refresh();
  view_->followArmy();
}

void DVTransformNode::showTransformInfo(Node* icon) {
  const auto* card = static_cast<KindCard*>(icon);
  // A locked card only tells what it needs; the view is left alone.
  if (!card->getIsUnlocked()) return showToast(card->kind().lockedText());
  // The page is chosen before the view appears, so the troop shown before is not seen first.
  view_->setContainAtId(card->kind());
  showView(true);
}

void DVTransformNode::showView(bool shown) {
  grid_->setVisible(!shown);
  title_->setVisible(!shown);
  view_->setVisible(shown);
  back_->setVisible(shown);
}
