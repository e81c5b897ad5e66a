#include "Classes/ui/alliance/war/AllianceBattleUpInfoUI.h"

#include "engine/base/Log.h"

void AllianceBattleUpInfoUI::initWithJson(const Json::Value& data) { NOT_BUILT(); }
