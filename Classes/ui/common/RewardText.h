// Rewards in words, from a list of {"name", "num", "n": {"level"}}.
#pragma once

#include <json/value.h>

#include <string>

std::string rewardName(const std::string& key);       // all cards of a kind go by one name
std::string rewardLines(const Json::Value& rewards);  // one a line: "Gold x 20"
// For a toast before they are added: as much as finds room; the first reward alone, then two a line.
std::string rewardPairs(const Json::Value& rewards);
std::string rewardRow(const Json::Value& rewards);  // short, four in the first line: "Gold x20  Hero card x1"
