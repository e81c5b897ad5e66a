/*
 * Draws the two kinds of row in the daily task window from their models. A category row shows its
 * name and percentage, with a mark when something can be claimed. A task row shows its progress
 * and either a tick or a button, which passes the task's key to the callback given through
 * setTarget.
 */
#include "Classes/ui/events/DailyTaskCells.h"

#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/ui/events/AwardParts.h"

bool DailyTaskCategoryCell::init(const TaskCategoryModel* category, bool selected) {
  const Sprite* plate = addIcon(this, selected ? "tabBtn_left_selected.png" : "tabBtn_left.png", {},
                                {.anchor = {0, 0}, .z = 0});
  // The row takes its size from the plate, and the positions below rely on height(), so this must
  // come first.
  setContentSize({plate->width(), plate->height()});
  const Color color = selected ? kWhite : kPaleBlue;
  addLabel(this, tr("dailyTask" + category->getCurType()), {10, height() - 10},
           {.size = 20, .color = color, .anchor = {0, 1}, .fit = 150});
  addLabel(this, formatText("%d%%", category->getcurProgress()), {180, 10},
           {.size = 20, .color = color, .anchor = {1, 0}});
  if (category->getCurF() == TaskCategoryModel::kClaimable)
    addIcon(this, "attention_icon.png", {180, height()}, {.anchor = {0.5f, 1}, .z = 2});
  return true;
}

bool DailyTaskContentCell::init(const DailyTaskModel* task) {
  constexpr const char* kDonating = "b2";  // is done in the chat: there is nowhere to go
  // Kept in the cell because the button needs it later, when the model is no longer at hand.
  key_ = task->getCurType();
  addIcon(this, "taskLine.png", {0, 73}, {.anchor = {0, 1}});
  addText(this, tr("dailyTaskcontent." + key_, task->getNeedValue()), {10, 32},
          {.size = 22, .anchor = {0, 0.5f}, .box = {340, 0}, .align = Align::Left});
  addLabel(this, amountText("%d/%d", task->getCurP(), task->getNeedValue()), {480, 32},
           {.anchor = {1, 0.5f}, .fit = 126});
  // The tick comes first, so a finished "b2" has one too; an unfinished "b2" gets neither tick nor
  // button.
  if (task->finished())
    addIcon(this, "taskOver.png", {600, 32}, {.anchor = {1, 0.5f}});
  else if (key_ != kDonating)
    addButton(this, kAwardButton, tr("tailyTaskTogo"), {580, 32},
              call(this, &DailyTaskContentCell::doCalledAction), {.priority = priority::kPanelMenu});
  return true;
}
