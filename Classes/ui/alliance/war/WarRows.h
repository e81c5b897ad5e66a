// The rows of the war report's lists.
#pragma once

#include <json/value.h>

#include "Classes/ui/alliance/war/WarPieces.h"

Node* makeWarRow(Style style);
Node* makeSignUpRow(const Json::Value& entry);
// Of {"1", "2", "3"}: 0 no star, 1 a star won, anything else one that had been won before.
void addStarResults(Node* row, const Json::Value& stars, Point topLeft, float step, float scale);
void addRowDivider(Node* row, float x);
