// The panel on which the new player takes a name.
#include "Classes/STL/TextField.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/social/IllegalWords.h"
#include "Classes/ui/tutorial/NewTaskView.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Director.h"

namespace {

constexpr Size kPanel{550, 250};
// The translations need a text for each number up to kProposals, as calledRandomItem() builds the
// key from a number drawn in that range.
constexpr int kPanelZ = 10, kProposals = 481, kLongestEntry = 20;
constexpr int kRenameRequests = 4;  // sent several times, as no reply tells whether one has arrived

}  // namespace

void NewTaskView::addNamePanel() {
  const Point middle = Director::shared().center();
  const bool proposes = DvGM::shared()->getUsingLanguange() != "Korean";
  Node* panel = addSlice(this, "UI/name_input_panel.png", {}, kPanel, middle + Point{0, 100},
                         {.z = kPanelZ, .tag = kNamePanel});
  // The field is a child of the view and not of the panel, so removeNamePanel() has to remove
  // both. It moves 20 to the left where the button for proposals needs room beside it.
  addTextField(this, middle + Point{proposes ? -20.0f : 0, 150},
               {.size = {416, 53}, .mostCharacters = kLongestEntry, .z = kPanelZ, .tag = kNameBox})
      ->setDelegate(this, this);

  Menu* menu = addMenu(panel, priority::kDialog);
  addButton(menu, kYellowButton, tr("confirm"), {kPanel.width / 2, 80}, call(this, &NewTaskView::confirmBtn),
            {.costs = true});
  if (!proposes) return;
  addButton(menu, {"UI/btn_random.png"}, "", {kPanel.width - 45, 175},
            call(this, &NewTaskView::calledRandomItem));
  // Must follow the field's creation, as it writes the first proposal into it.
  calledRandomItem(nullptr);
}

void NewTaskView::removeNamePanel() {
  remove(kNamePanel);
  remove(kNameBox);
}

void NewTaskView::calledRandomItem(Node* sender) {
  // Sets name_ itself, so confirming does not depend on the field reporting the change.
  name_ = tr("playerName" + std::to_string(Random::between(1, kProposals)));
  if (auto* box = child<EditBox>(kNameBox)) box->setText(name_);
}

void NewTaskView::editEnded(EditBox* box) { log("editBox %p DidEnd !", static_cast<void*>(box)); }

void NewTaskView::confirmBtn(Node* sender) {
  if (name_.empty()) return toast("noInputName");
  NetAccount* account = ownAccount();
  // Each early return leaves the panel open on the same step, so another name can be tried.
  if (!account || !IllegalWords::checkWords(name_)) return;
  account->setName(name_);
  for (int i = 0; i < kRenameRequests; ++i)
    NetAPI::shareInstance()->renamedRequeset(account->getName(), true);
  // The next step begins with removeNamePanel(), which is why nothing is closed here.
  taskPlanByIndex(step_ + 1);
}
