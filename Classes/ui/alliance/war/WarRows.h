// The rows of the war report's lists.
#pragma once

#include <json/value.h>

#include "Classes/ui/alliance/war/WarPieces.h"

Node* makeWarRow(Style style);
Node* makeSignUpRow(const Json::Value& entry);
// `stars` tells of the stars "1" to "3": 0 not won, 1 won, anything else won in an earlier attack.
void addStarResults(Node* row, const Json::Value& stars, Point topLeft, float step, float scale);
void addRowDivider(Node* row, float x);
