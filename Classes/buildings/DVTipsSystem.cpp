#include "Classes/buildings/DVTipsSystem.h"

#include "engine/base/Log.h"

void DVTipsSystem::progressTimerByNode(Node* node, const std::string& kind, Point point) { NOT_BUILT(); }
void DVTipsSystem::setPercentWithNode(Node* node, float percent) { NOT_BUILT(); }
void DVTipsSystem::setCountDownWithNode(Node* node, int seconds) { NOT_BUILT(); }
void DVTipsSystem::freeProgressWithNode(Node* node) { NOT_BUILT(); }
void DVTipsSystem::soldierTipsWithBuilding() { NOT_BUILT(); }
