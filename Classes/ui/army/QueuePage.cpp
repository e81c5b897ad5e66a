#include "Classes/ui/army/QueuePage.h"

#include "engine/base/Log.h"

void QueuePage::queueIcoWithInfo(const std::string& kind, int index, int count) { NOT_BUILT(); }
void QueuePage::showCurOderWithName(const std::string& kind) { NOT_BUILT(); }
void QueuePage::setOderPercent(int percentLeft, int secondsLeft) { NOT_BUILT(); }
