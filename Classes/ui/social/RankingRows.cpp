/*
 * Turns the server's rankings into a flat list of rows for a table, with empty rows as gaps. The
 * main list comes first, read by rank from 1 upwards, and withOwn adds the own entries after it.
 * Each row holds its own copy of the entry, so it doesn't depend on the ranking it was made from.
 */
#include "Classes/ui/social/RankingRows.h"

#include <algorithm>

#include "Classes/core/Json.h"

namespace {

constexpr int kTop = 10, kGroup = 50, kMostAlliances = 200;

void addPlace(std::vector<RankRow>& rows, const Json::Value& list, int rank) {
  const std::string key = std::to_string(rank);
  rows.push_back({key, json::get(list, key)});
}

std::vector<RankRow> withOwn(std::vector<RankRow> rows, const Json::Value& own) {
  const std::vector<RankRow> more = rowsByRank(own);
  // The gap is added only if own entries follow, or the list would end in an empty row.
  if (!more.empty()) rows.emplace_back();
  rows.insert(rows.end(), more.begin(), more.end());
  return rows;
}

}  // namespace

std::vector<RankRow> rowsByRank(const Json::Value& entries) {
  std::vector<RankRow> rows;
  for (const auto& [rank, entry] : json::numbered(entries)) rows.push_back({std::to_string(rank), *entry});
  return rows;
}

std::vector<RankRow> playerRows(const Json::Value& ranking) {
  const Json::Value& list = json::get(ranking, "o");
  std::vector<RankRow> rows;
  for (int rank = 1; rank <= json::size(list); ++rank) addPlace(rows, list, rank);
  return withOwn(std::move(rows), json::get(ranking, "m"));
}

std::vector<RankRow> allianceRows(const Json::Value& ranking) {
  const Json::Value& list = json::get(ranking, "a");
  std::vector<RankRow> rows;
  for (int rank = 1; rank <= std::min(json::size(list), kMostAlliances); ++rank) {
    // Gaps come before ranks 11, 51, 101 and 151, which gives groups of 10, 40 and then 50. Ranks
    // beyond 200 are left out.
    if (rank == kTop + 1 || (rank > kGroup && rank % kGroup == 1)) rows.emplace_back();
    addPlace(rows, list, rank);
  }
  return withOwn(std::move(rows), json::get(ranking, "ma"));
}
