// Rewards in words, from a list of {"name", "num", "n": {"level"}}.
#pragma once

#include <json/value.h>

#include <string>

std::string rewardName(const std::string& key);       // all cards of a kind go by one name
std::string rewardLines(const Json::Value& rewards);  // one a line: "Gold x 20"
std::string rewardPairs(
    const Json::Value& rewards);                    // the same for a toast: the first alone, then two a line
std::string rewardRow(const Json::Value& rewards);  // short, four in the first line: "Goldx20  Hero cardx1"
