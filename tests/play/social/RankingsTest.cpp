/*
 * Tests the ranking lists at two levels: the functions that turn a server answer into rows, and
 * the window as a player uses it. ranks() makes the entries for both, once as direct input and
 * once inside answers that replace the server's own. The window tests log in, call open() with or
 * without a tab, and then go by what is pressed and seen. Prepared, spoiled or held answers must
 * be set up before the press that sends the request, since they apply to requests still to come.
 */
#include "Classes/ui/social/RankingRows.h"
#include "engine/base/Text.h"
#include "tests/play/social/Social.h"

namespace {

// Makes so many entries, which serve as players and as alliances.
Json::Value ranks(int count, const std::string& name = "Someone") {
  // Stays a null value when count is 0, so callers also get the case of a list without entries.
  Json::Value list;
  for (int rank = 1; rank <= count; ++rank) {
    // The place is the key, as a string, so the members sort as text ("10" before "2") and code
    // that reads them has to order them by number.
    Json::Value& entry = list[std::to_string(rank)];
    entry = json::parse(
        R"({"l": 99, "viplv": 10, "v": 999999, "pic": 3, "mn": 30, "maxmn": 30, "lvSymbol": "s2"})");
    // The "rank" value cycles through 0, 12 and -12 for places 1, 2 and 3, so three entries cover
    // no change and a change in either direction.
    entry["id"] = 500 + rank, entry["n"] = entry["name"] = name, entry["rank"] = (rank % 3 - 1) * 12;
  }
  return list;
}

TEST(RankingRows, GapsStandBetweenTheGroupsAndBeforeTheOwnEntries) {
  // Gap rows are known by their empty rank. The text lists their indexes and then the total, so 11
  // entries with a gap after the tenth give "10 of 12".
  const auto gapsAndEnd = [](const std::vector<RankRow>& rows) {
    std::string text;
    for (size_t i = 0; i < rows.size(); ++i)
      if (rows[i].rank.empty()) text += std::to_string(i) + " ";
    return text + "of " + std::to_string(rows.size());
  };
  // Gaps follow entries 10, 50, 100 and 150, and each one shifts the later indexes by one: 50
  // entries and one gap put the second at 51. Of 250 entries 200 are kept, which makes 204 rows
  // with the four gaps. An own entry adds its own gap before it, hence 204 and 206 in the fifth
  // case.
  for (const auto& [count, own, expected] : {std::tuple(10, 0, "of 10"),
                                             {11, 0, "10 of 12"},
                                             {60, 0, "10 51 of 62"},
                                             {250, 0, "10 51 102 153 of 204"},
                                             {200, 1, "10 51 102 153 204 of 206"},
                                             {3, 1, "3 of 5"}}) {
    Json::Value ranking;
    ranking["a"] = ranks(count), ranking["ma"] = ranks(own);
    EXPECT_EQ(gapsAndEnd(allianceRows(ranking)), expected);
  }
  // The keys are places out of order. As text they would sort 1200, 310, 9, so the joined
  // "93101200" below proves that they are sorted as numbers.
  Json::Value ranking = json::parse(R"({"m": {"310": {}, "9": {}, "1200": {}}})");
  ranking["o"] = ranks(20);
  const std::vector<RankRow> rows = playerRows(ranking);
  // Twenty players stand without a gap after the tenth, unlike alliances. The one gap, at index
  // 20, parts them from the three rows of "m".
  ASSERT_EQ(gapsAndEnd(rows), "20 of 24");
  EXPECT_EQ(rows[21].rank + rows[22].rank + rows[23].rank, "93101200");
}

class Rankings : public Social {
 protected:
  // Without a tab the window stays on the list that it opens with.
  void open(const char* tab = nullptr) {
    press("icon_glass.png");
    if (tab) press(tab);
  }
};

TEST_F(Rankings, ThreeListsDifferAndLeadToABase) {
  logIn();
  open();
  // Reads the whole row around the badge of the first place. It is a lambda because the row has to
  // be looked up again after each change of list.
  const auto first = [&] { return textOf(nodeOf("rankingNo1.png")->parent()); };
  std::set<std::string> leaders = {first()};
  for (const char* list : {"attackRank", "defenceRank"}) press(list), leaders.insert(first());
  // A set drops duplicates, so three remain only if each list has a different first row.
  EXPECT_EQ(leaders.size(), 3u);
  scrollTo("selfrank");
  press("selfrank");
  // The player's own row offers no visit to himself.
  expectNo("visitmember");
  press("anprank");
  scrollTo("Wren");
  press("Wren");
  press("visitmember");
  expectVisitOf(kWren);
  goHome();
  open();
  scrollTo("Corvin");
  press(Target("icon_list.png").beside("Corvin"));
  expectVisitOf(10009);
  goHome();
  expectNothingLost();
}

TEST_F(Rankings, AnAllianceIsFoundAndJoined) {
  leaveAlliance();
  logIn();
  open("alliancerank");
  press("Salt Harbour");
  press("join");
  // Asking to join this alliance opens an application, while Lantern Watch further down takes him
  // at once.
  EXPECT_NE(onHud(hud::kApplication), nullptr);
  removeFromHud(hud::kApplication);

  open("searchAlliance");
  // The "%s" shows whether the typed name is handled as plain text and not as a format.
  type("name_input_box.png", "%s nobody");
  press("Alliance_search");
  expect("Alliance_noResult");
  type("name_input_box.png", "Lantern");
  press("Alliance_search");
  expectNo("Alliance_noResult");
  press("Lantern Watch");
  expect("Wren");
  press("back_button.png");
  // Going back from a found alliance leads to the search again, not to another tab.
  expect("Alliance_search");
  press("alliancerank");
  press("Lantern Watch");
  press("join");
  expect("Alliance_joined");
  expectNo("personRank");
  expectNothingLost();
  EXPECT_EQ(account()["alliance"]["id"], kOwnAlliance);

  open("alliancerank");
  press("Salt Harbour");
  press("join");
  // Now that he is a member, the same button that opened an application before only gives this
  // refusal.
  expect("havealliace");
}

TEST_F(Rankings, ASearchWithoutAnAnswerIsNotAnEmptyResult) {
  logIn();
  open("searchAlliance");
  type("name_input_box.png", "Lantern");
  using backend::Trouble;
  // Each kind of failure must give the connection message. "No result" would be a false statement
  // about alliances that were never looked up.
  for (const Trouble trouble : {Trouble::Dropped, Trouble::Garbled, Trouble::Refused}) {
    server().spoil("alliance.findAlliance", trouble);
    press("Alliance_search");
    expect("lostConnection"), expectNo("Alliance_noResult");
    // Without this pause the next round could find the message of the round before.
    wait(5);  // the toast fades
  }
  press("Alliance_search");
  expect("Lantern Watch");
}

TEST_F(Rankings, TheAttackMenuOpensThemAgainHoweverTheyWereLeft) {
  logIn();
  press("mainui_btn_attack.png");
  press("icon_battle.png");
  closeWindow();
  expectNo("personRank");
  press("icon_battle.png");
  press("Isolde");
  // Leaves the rankings by way of another window instead of closing them. The menu has to open
  // them again after either way out.
  press("vipPrivilege");
  expectNo("personRank");
  closeWindow();
  press("icon_battle.png");
  expect("personRank");
}

TEST_F(Rankings, ALateAnswerForAnotherAllianceIsNotShown) {
  logIn();
  open("alliancerank");
  // The answers for the first two alliances are held back until the third is open. That one gets
  // an empty answer, so a member name on the screen could only come from a late answer.
  holdAnswers(true);
  press("Salt Harbour");
  press("back_button.png");
  press("Lantern Watch");
  press("back_button.png");
  answerWith("alliance.getAllianceInfo", Json::objectValue);
  press("The Quiet Mill");
  holdAnswers(false);
  wait(1);
  expectNo("Dagny"), expectNo("Wren");
}

TEST_F(Rankings, TheChampionshipCountsDownAndEnds) {
  logIn();
  skip(1);
  // After 44 minutes away the countdown still runs, but less than the 70 seconds skipped below are
  // left.
  comeBackAfter(44 * 60);
  open("alliancerank");
  expect("allianceChampionship");
  press("attackRank");
  expectNo("allianceChampionship");
  skip(70);
  // The end passes while another tab is open and causes no request. Only the return to the
  // alliance tab asks again, which makes two.
  EXPECT_EQ(sent("fun.getARankInfo").size(), 1u);
  press("anprank");
  expect("Lantern Watch"), expectNo("allianceChampionship");
  EXPECT_EQ(sent("fun.getARankInfo").size(), 2u);
}

TEST_F(Rankings, Looks) {
  leaveAlliance();
  checkScreen("RankingSearch", [&] {
    open();
    checkNow("RankingPlayers");
    press("head_info.png");
    checkNow("RankingHelp");
    press(Target("head_cancel.png").beside("helpinfo_ranking"));
    press("Isolde");
    checkNow("RankingPopup");
    press("alliancerank");
    checkNow("RankingChampionship");
    press("attackRank");
    checkNow("RankingAlliances");
    press("Lantern Watch");
    checkNow("RankingMembers");
    press("searchAlliance");
    checkNow("RankingNoSearch");
    type("name_input_box.png", "a");
    press("Alliance_search");
  });
}

TEST_F(Rankings, LooksEmptyAndOverfull) {
  given.width = 1422;
  for (const int count : {0, 200}) {
    Json::Value data;
    // The name is far too wide, has a line break and ends in a byte that is not valid UTF-8. With
    // a count of 0 both lists are null.
    data["1"]["o"] = data["1"]["a"] = ranks(count, std::string(300, 'W') + "\n\xff");
    // The end lies 100000 seconds ahead, so the championship is still running for both counts.
    data["1"]["active"] = json::parse(formatText(R"({"et": %d, "r": {"1": {"num": 5}}})", now() + 100000));
    logIn();
    answerWith("fun.getPRankInfo", data), answerWith("fun.getARankInfo", data);
    open();
    checkNow(formatText("RankingPlayers%d", count));
    press("alliancerank");
    expect("allianceChampionship");
    checkNow(formatText("RankingAlliances%d", count));
  }
}

}  // namespace
