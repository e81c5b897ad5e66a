/*
 * Turns contest data into a standing, text keys and ready texts without keeping any state:
 * contestStanding weighs the clock against the race's times, and whyRaceIsOver turns its result
 * into a key.
 */
#include "Classes/ui/events/contest/ContestRules.h"

#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/ui/common/RewardText.h"

// With et 1000 and vsst 2000, 999 is Racing, 1000 RaceJustEnded and 1001 to 2000 Settlement; from
// 2001 on, rank 32 is Qualified, while 33 or 0 is not.
ContestStanding contestStanding(const Json::Value& race, int now) {
  constexpr int kPlacesInDuels = 32;
  const int end = json::intAt(race, "et"), duels = json::intAt(race, "vsst"),
            rank = json::intAt(race, "m", "rank");
  if (now < end) return ContestStanding::Racing;
  if (now > duels)
    return rank >= 1 && rank <= kPlacesInDuels ? ContestStanding::Qualified : ContestStanding::NotQualified;
  return now == end ? ContestStanding::RaceJustEnded : ContestStanding::Settlement;
}

const char* whyRaceIsOver(ContestStanding standing) {
  // Indexed by the enum's value, so the keys must keep the order of ContestStanding.
  constexpr const char* kKeys[] = {"", "", "individual_settlement", "individual_win", "individual_lose"};
  return kKeys[static_cast<int>(standing)];
}

std::string divisionText(const Json::Value& area) {
  return tr("division", json::intAt(area, 0), json::intAt(area, 1));
}

std::string awardText(const Json::Value& award) {
  const int rank = json::intAt(award, "rank");
  const std::string rewards = rewardRow(json::get(award, "r"));
  if (rank == 1 || rank == 2) {
    // Area 2 with rank 1 gives individual_AwardTitleB1; any other area gets the A.
    const std::string title =
        formatText("individual_AwardTitle%c%d", json::intAt(award, "area") == 2 ? 'B' : 'A', rank);
    return tr("individual_AwardsContent", rank, tr(title), rewards);
  }
  if (json::intAt(award, "flag") == 1) return tr("individual_AwardsContent", rank, "", rewards);
  // The first bound that fits wins, so rank 12 gives "9-16".
  const char* band = rank <= 4    ? "3-4"
                     : rank <= 8  ? "5-8"
                     : rank <= 16 ? "9-16"
                     : rank <= 32 ? "17-32"
                                  : "33-500";
  return tr("individual_AwardsContentBack", band, rewards);
}

const char* roundName(int round) {
  // The index is used as it comes, so round must lie between 0 and 4.
  constexpr const char* kKeys[kContestRounds] = {"thirtytwoPersonFight", "sixteemPersonFight",
                                                 "eightPersonFight", "fourPersonFight", "twoPersonFight"};
  return kKeys[round];
}
