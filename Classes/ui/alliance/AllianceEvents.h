// What the windows of the alliance's instance and of its war have in common.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/STL/Widgets.h"

bool maySignUp();                                                          // officers and the chairman
std::string signerText(const std::string& key, const Json::Value& entry);  // with the post and "name"
void addTimeTag(Node* row, int time, Point rightEnd);

// By the answer to the question whether a base may be entered. True: the player has been told.
bool refusedAsUnderAttack(const Json::Value& reply);
