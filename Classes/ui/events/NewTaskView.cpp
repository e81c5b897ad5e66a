/*
 * Defines the tutorial overlay's factory, whose return value is null.
 */
#include "Classes/ui/events/NewTaskView.h"

#include "engine/base/Log.h"

NewTaskView* NewTaskView::create() {
  NOT_BUILT();
  return {};
}
void NewTaskView::initByTaskName(const std::string& name) { NOT_BUILT(); }
