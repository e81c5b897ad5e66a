// What the panels of the alliance war share.
#pragma once

#include <json/value.h>

#include "Classes/ui/alliance/AllianceEvents.h"

enum WarPhase { kWarSignUp = 1, kWarPreparation, kWarFighting, kWarOver };
int warPhase();  // of the map; a countdown may have raised it beyond kWarOver. 0 without a map

inline constexpr Color kWarCaption{255, 176, 150};
inline constexpr int kAttacksEach = 2, kStarsOfABase = 3;

// Both alliances with their stars, on a ribbon whose middle is at `y`. Hands back the box around it.
NineSlice* addVersusHeader(Node* parent, const Json::Value& own, const Json::Value& enemy, float y);
std::string destructionText(const Json::Value& share);              // "62.5%"
NineSlice* addWarBoard(Node* parent, Point middle, Point stretch);  // behind the bars over the map
Size warBoardSize();                                                // before it is stretched
