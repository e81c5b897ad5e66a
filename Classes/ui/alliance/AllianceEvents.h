// What the windows of the alliance's instance and of its war have in common.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/STL/Widgets.h"

bool maySignUp();  // officers and the chairman
// The text `key` with the post and the name of the member that an entry tells of.
std::string signerText(const std::string& key, const Json::Value& entry);
void addTimeTag(Node* row, int time, Point rightEnd);

// Reads the answer to the question whether a base may be entered. True when it is being attacked; the player
// has been told then.
bool refusedAsUnderAttack(const Json::Value& reply);
