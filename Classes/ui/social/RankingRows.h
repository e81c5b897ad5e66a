// Which rows a ranking of the server makes.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

struct RankRow {
  std::string rank;  // empty: a gap between two groups
  Json::Value entry;
};

std::vector<RankRow> rowsByRank(const Json::Value& entries);    // an object keyed by rank
std::vector<RankRow> playerRows(const Json::Value& ranking);    // "o", then the own entries "m"
std::vector<RankRow> allianceRows(const Json::Value& ranking);  // "a" in groups, then the own entries "ma"
