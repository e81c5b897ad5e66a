// The taps that lead to each action whose reply the game reads.
#include <thread>

#include "Classes/core/Json.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/army/smithy/SmithDiamondNode.h"
#include "Classes/ui/army/smithy/StrengthenView.h"
#include "Classes/ui/events/SignInUICtrol.h"
#include "Classes/ui/hero/RecruitHeroNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Base.h"
#include "tests/play/replies/Spoiled.h"

namespace {

using Steps = Road::Steps;

// How many journeys a road takes: for a short reply, for a whole base, and for the log-in.
constexpr size_t kShort = 1, kBase = 4, kLogIn = 20;

// Targets that several roads share. pressAll and poke take plain strings and look each of them up
// on the screen, so names of pictures, ids of buildings and words that can be read there may stand
// side by side in one list.
constexpr char kBack[] = "back_button.png", kField[] = "name_input_box.png";
constexpr char kAttackMenu[] = "mainui_btn_attack.png", kLog[] = "icon_log.png", kRanks[] = "icon_glass.png";
constexpr char kCentre[] = "mainui_btn_active.png", kSettings[] = "mainui_btn_setup.png";
constexpr char kArena[] = "ArenaRankingIcon.png", kContest[] = "SingleIntegralIcon.png";
constexpr char kWar[] = "alliancebattle.png", kInstance[] = "icon_Checkpoint.png", kStage[] = "#173/201/1";
constexpr char kSmithy[] = "mainui_btn_smith.png", kChat[] = "chatRightBtn.png", kBastion[] = "bastion.b1";

// The lists of taps hold strings while tag gives a whole target, so only its name goes into them.
// Being text, it can also be extended: the road to hero.recruitHero appends "/1" to it.
std::string tagged(int number) { return tag(number).name; }

// Joins two steps into one, which is how the table builds long roads from short ones. A plain
// lambda on either side turns into Steps by itself. Neither side may be empty: an unset
// std::function throws when it is called, so a road's missing look or given must not be joined to
// anything.
Steps operator+(Steps first, Steps second) {
  // Both sides are copied into the new step, because the operands are mostly temporaries that are
  // gone before the road is walked. The comma keeps the order: first has returned before second
  // begins.
  return [=](Spoiled& s) { first(s), second(s); };
}

// Sends an action that no screen sends.
Steps sending(void (NetOperations::*send)()) {
  // The instance is asked for when the step runs. Asking while the table is built would be too
  // early, for no game has been launched by then.
  return [=](Spoiled&) { (NetAPI::shareInstance()->*send)(); };
}

}  // namespace

// GoogleTest calls this while it registers the tests, before any of them runs, and the last test
// of SpoiledTest.cpp calls it again. So building the table must not touch the game or the server:
// such access sits in lambdas that get the running Spoiled as s. They are written inside this
// member function because pressAll, poke and travel are private, which a free helper such as
// sending could not call.
std::vector<District> Spoiled::districts() {
  // --- Kinds of steps
  const auto taps = [](Texts all) -> Steps { return [=](Spoiled& s) { s.pressAll(all); }; };
  // Like taps, but settles afterwards, so that the next step finds the new place loaded. The last
  // taps of a go do not need it, since journey and loseAction settle by themselves once the road
  // has been walked.
  const auto trip = [](Texts all) -> Steps { return [=](Spoiled& s) { s.travel(all); }; };
  // Targets that are not on the screen are passed over without a failure. That suits a look, where
  // a spoiled reply may have left half of a window unbuilt, and a go in which a button shows only
  // sometimes, such as newAward on the road to the daily reward.
  const auto pokes = [](Texts all) -> Steps { return [=](Spoiled& s) { s.poke(all); }; };
  const auto tapAt = [](float x, float y) -> Steps { return [=](Spoiled& s) { s.tap({x, y}); }; };
  // The row's place is looked up when the step runs, because it depends on what the list shows by
  // then. The tap goes past pressAll, so its waiting and scrolling do not apply here.
  const auto touch = [](std::string row) -> Steps { return [=](Spoiled& s) { s.tap(s.placeOf(row)); }; };
  // The field is a Target and not a string, so a road can give it by picture, as with kField, or
  // by number, as with tag(102).
  const auto write = [](Target field, std::string text) -> Steps {
    return [=](Spoiled& s) { s.type(field, text); };
  };
  // Time alone can be the step that sends an action: the road to active.getA245FlushDetails ends
  // with 61 seconds of it and no tap.
  const auto pause = [](double seconds) -> Steps { return [=](Spoiled& s) { s.skip(seconds); }; };
  // When the server knows no such phase, ASSERT_TRUE leaves this lambda only. The failure is
  // recorded, but steps joined after it still run.
  const auto phase = [](std::string event, std::string name) -> Steps {
    return [=](Spoiled& s) { ASSERT_TRUE(s.server().startPhase(event, name)); };
  };
  // Meant for a given. onEachRoad keeps the world again after given has run, so what change does
  // to the account is found by each later journey of that road, and is gone for the next road.
  const auto owning = [](std::function<void(Json::Value&)> change) -> Steps {
    return [=](Spoiled& s) { s.editAccount(change); };
  };
  // Taps one base on the war map, where number is the child's tag. Without a war, a map or that
  // child it does nothing, because it also serves as a look after a spoiled reply. In a go the
  // mistake therefore shows only at the next tap, or when journey finds that nothing was sent.
  const auto warBase = [](int number) -> Steps {
    return [=](Spoiled& s) {
      MapLayer* map = game()->getAllianceBattle() ? game()->getAllianceBattle()->getMapLayer() : nullptr;
      const Node* base = map ? map->child(number) : nullptr;
      if (!base) return;
      // The map moves first, and only then is the base asked where it stands on the screen. The
      // other way round the tap would go to the place it had before the move, perhaps outside the
      // view.
      map->centerOnPoint(base->position());
      s.tap(base->toWorld({}));
    };
  };

  // --- What a road finds: its `given`
  const Steps loggedIn = [](Spoiled& s) { s.logIn(); };
  // The raid comes first and protect is set to 0 afterwards, so that 0 stands whatever the raid
  // has left there.
  const Steps raided = [](Spoiled& s) {
    s.sufferRaids(1);
    s.editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
  };
  // Holds for one road only: onEachRoad sets greeted back to false before the given of the next
  // one.
  const Steps greeted = [](Spoiled& s) { s.given.greeted = true; };
  const Steps room = [](Spoiled& s) { s.makeRoomForLoot(); };
  // The whole member is replaced, so nothing of the former alliance, such as the rank in po, stays
  // behind beside the id of 0.
  const Steps alone = owning([](Json::Value& d) { d["alliance"] = json::parse(R"({"id": 0, "name": ""})"); });
  // Used as a district's phone, which runs once at the start of a test. Unlike greeted, these two
  // are not reset between roads, so all roads of the district share them.
  const Steps befriended = [](Spoiled& s) { s.given.socialId = "FB1001", s.given.friends = {"neighbour7"}; };
  // The equipment has the key "1", and the troop soilders.c1 refers to it with equipment = 1, so
  // the two numbers have to be changed together. Both parsed objects replace what the account had
  // under equipment and dia, which leaves the smithy with the same few things on each journey.
  const Steps smith = owning([](Json::Value& d) {
    d["a"]["equipment"] = json::parse(R"({"1": {"name": "sd11", "level": 1, "type": "s"}})");
    d["s"]["soilders.c1"]["attr"]["d"]["equipment"] = 1;
    d["a"]["dia"] = json::parse(R"({"d1": {"2": 9}})");
  });
  // Two heroes that differ only in their ids. The road to hero.smeltHero picks them as 901 and
  // 902, so the ids have to be the same in both places.
  const Steps twins = owning([](Json::Value& d) {
    for (const char* id : {"901", "902"})
      d["hero"]["d"]["h1"]["data"][id] = backend::makeHero(support::tables(), "h1", "o7", 5);
  });

  // --- Steps that many roads share
  const Steps start = [](Spoiled& s) { s.launch(); };
  // Both the tap and the wait hang on the condition. As a look this runs after a spoiled reply,
  // when there may be no battle to tap in or the game may be halted by a dialog. The wait is 3
  // seconds in frames of 0.25, which makes 12 frames for the troop to act.
  const Steps dropOne = [](Spoiled& s) {
    if (hud() && !Director::shared().paused()) s.tap(s.ground(0, 23)), s.wait(3, 0.25);
  };
  // The shortest battle: one troop, then an early end. It pokes because it also serves as a look,
  // where no battle may have come about. As the end of a go, for instance to fun.endFubenBattle,
  // the poked buttons are what sends the action, and journey notices if they were missing.
  const Steps skirmish = dropOne + pokes({"battle.end", "confirm"}) + pause(2);
  // Used only in a given, where replies are not spoiled, so it can insist on the button with trip
  // instead of poking at it. It ends in the own base, loaded and ready for the next steps.
  const Steps home = pause(3) + trip({"battle.goHome"});
  const Steps alliance = taps({kBastion, "action_alliance"});
  // toWar has to settle, because the steps after it look for bases on the map, and warBase passes
  // over a missing map in silence. contest only opens windows, so taps are enough.
  const Steps toWar = trip({kWar}), contest = taps({kContest, "gotoHallOfFame"});
  // The map's children carry tags counted from two different starts, one for the own side and one
  // for the enemy's. The number added chooses the base within its side.
  const Steps ownWarBase = warBase(AllianceBattleBuildItem::kOwnTags + 2);
  const Steps enemyWarBase = warBase(AllianceBattleBuildItem::kEnemyTags + 1);
  // All three taps belong to one trip, so it settles once, after the last of them has opened the
  // battle.
  const Steps toStage = trip({kInstance, kStage, "replay.attack"});
  // Signs up and leaves that window open. A given that goes on from here logs in again first, so
  // that the next taps start from the own base. Where this is the end of the given, journey does
  // the log-in.
  const Steps inInstance = loggedIn + taps({kInstance, "RankingBaoMing"});
  const Steps inArena = loggedIn + taps({kArena, "RankingBaoMing"});
  // Ends in the battle and not at home. That is right for the road to fun.endJingjiBattle, which
  // only needs the battle to be over; a given that goes on afterwards adds home itself.
  const Steps arenaFight = trip({kArena, "RankingTiaoZhanName"}) + skirmish;
  const Steps bag = taps({tagged(hud::kShopMenu), "bag", "items"});
  // Leaves one finished battle of the contest behind. Roads that need a later phase add it after
  // this, because the fight has to take place while the contest still allows it.
  const Steps raced = room + loggedIn + contest + trip({"replay.attack"}) + skirmish + home;
  // The player logs in while the duels are on and comes back after 21 * 60, or 1260, so that they
  // have run their course with him taking part. One road then switches the contest off as well,
  // the other looks at the result as it stands.
  const Steps duelsOver = phase("contest", "duels") + [](Spoiled& s) { s.logIn(), s.comeBackAfter(21 * 60); };
  // As a look it tries both sides of the map, own first. If the reply has brought only one of the
  // two bases, the other tap is left out.
  const Steps warMap = ownWarBase + enemyWarBase;
  // The chat's thread runs in real time, so the line comes when it comes.
  const Steps spam = [](Spoiled& s) {
    // At most 1000 tries, which come to 20 seconds of sleep and 100 seconds of game time. The line
    // is sent anew at each try, and the loop ends as soon as it is seen. If it never shows, spam
    // ends quietly, and the next tap, on the same words, is the one to miss it.
    for (int patience = 1000; patience > 0 && !s.sees("Cheap gold"); --patience) {
      s.server().sendChatLine(1, 10011, "Pell", "Cheap gold");
      // The sleep gives the chat's thread real time to receive the line, and the wait below runs a
      // frame of the game to show it. Neither can stand in for the other.
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
      s.wait(0.1, 0.1);
    }
  };

  return {
      {.name = "OwnBase",
       .roads =
           {
               {.actions = {"init.getUserinfo"},
                .go = start,
                .look =
                    pokes({"confirm", kClose, tagged(hud::kSignInMenu), kClose, kAttackMenu, kClose,
                           "achievementIcon.png", "dailyTask1", kClose, kSmithy, kClose, kCentre, kClose}),
                .given = raided,
                .journeys = kLogIn},
               {.actions = {"c.updateStatus"}, .go = [](Spoiled& s) { s.background(1); }, .envelope = true},
               {.actions = {"fun.getNotice"}, .go = start, .given = greeted},
               {.actions = {"user.getAttacklogs"},
                .go = start,
                .look = pokes({kLog, "attackLog", kClose}),
                .given = raided + loggedIn + trip({kAttackMenu, "loot"}) + skirmish + home},
               {.actions = {"user.stopRecycleObstacle"},
                .go = taps({"obstacle.o1", "action_remove"}) +
                      [](Spoiled& s) {
                        // After action_remove the obstacle's menu may be closed or may already
                        // offer the cancelling. The obstacle is pressed again only in the first
                        // case, so that an open menu is left as it is.
                        if (!s.sees("action_cancel")) s.press("obstacle.o1");
                      } +
                      taps({"action_cancel", "confirm"}),
                .journeys = kShort,
                .envelope = true,
                .once = true},
           }},
      {.name = "Battles",
       .roads =
           {
               {.actions = {"user.refreshBattle"},
                .go = taps({kAttackMenu, "loot"}),
                .given = room,
                .journeys = kShort},
               {.actions = {"user.initFriend"},
                .go = taps({kAttackMenu, "loot"}),
                .look = skirmish,
                .given = room,
                .journeys = kBase},
               {.actions = {"user.initFriend"},
                .go = taps({kRanks, "Isolde", "visitmember"}),
                .journeys = kShort,
                .envelope = true},
               {.actions = {"user.isOnline"},
                .go = taps({kLog, "battle.revenge"}),
                .look = dropOne,
                .given = raided,
                .journeys = kShort,
                .envelope = true},
               {.actions = {"user.replayBattle"},
                .go = taps({kLog, "battle.play"}),
                .look = [](Spoiled& s) { s.wait(10, 0.25); },
                .given = raided,
                .journeys = kBase},
               {.actions = {"user.initAttackBarrier"},
                .go = taps({kAttackMenu, "attackLevel"}),
                .look = skirmish,
                .journeys = kBase},
               {.actions = {"active.get219Details"}, .go = taps({kCentre, "advancedBattlefield"})},
               {.actions = {"user.addAttackRecord"},
                .go = trip({kCentre, "advancedBattlefield", "replay.attack"}) + skirmish,
                .journeys = kShort},
           }},
      {.name = "Alliance",
       .roads =
           {
               {.actions = {"alliance.initAlliance"}, .go = alliance},
               {.actions = {"alliance.initAlliance"}, .go = alliance + taps({"AllianceTech"})},
               {.actions = {"alliance.initAlliance"}, .go = alliance, .given = alone},
               {.actions = {"alliance.getAllianceInfo"},
                .go = alliance + touch("Salt Harbour"),
                .given = alone},
               {.actions = {"alliance.getAllianceInfo"},
                .go = taps({kRanks, "alliancerank", "Salt Harbour"})},
               {.actions = {"alliance.joinAlliance"},
                .go = alliance + touch("Lantern Watch") + taps({"join"}),
                .given = alone},
               {.actions = {"alliance.createAlliance"},
                .go = alliance + taps({"createAlliance"}) + write(tag(102), "Owls") + taps({"80,000"}),
                .given = alone},
               {.actions = {"alliance.exitAlliance"},
                .go = alliance + taps({"leavealliance", "confirm"}),
                .given = owning([](Json::Value& d) { d["alliance"]["po"] = 0; })},
               {.actions = {"alliance.findAlliance"},
                .go = taps({kRanks, "searchAlliance"}) + write(kField, "Salt") + taps({"Alliance_search"}),
                .look = pokes({"Salt Harbour"}),
                .journeys = kShort,
                .envelope = true},
               {.actions = {"alliance.modAllianceInfo"},
                .go = alliance + taps({"editalliance", "Alliance_edit"}),
                .journeys = kShort,
                .envelope = true},
               {.actions = {"alliance.initFcList"}, .go = alliance + taps({"revengeList"}), .given = raided},
               {.actions = {"alliance.refreshBattle"},
                .go = alliance + taps({"revengeList", "smallBtn_red.png"}),
                .given = raided,
                .journeys = kShort},
               {.actions = {"alliance.initAllianceBasement"},
                .go = taps({kBastion, "action_base"}),
                .journeys = kBase},
               {.actions = {"alliance.getAllianceMsg"},
                .go = pokes({kChat, "AllianceInfo"}) + sending(&NetOperations::getAllianceInfoMessage),
                .given = raided},
               {.actions = {"alliance.donateBastion"},
                .go = taps({kChat, "AllianceInfo", "AllianceMessage_contribute", "c1_s.png"}),
                .given = raided,
                .once = true},
               {.actions = {"alliance.applyBastion"},
                .go = taps({kBastion, "action_reinforcements", "confirm"})},
               {.actions = {"alliance.shareBattleVideo"},
                .go = taps({kLog}) + touch("fighticon.png") + taps({"battle.shareReport"}),
                .given = raided},
           }},
      {.name = "War",
       .roads =
           {
               {.actions = {"active.getA245Details"}, .go = taps({kWar}), .look = warMap, .journeys = kBase},
               {.actions = {"active.getA245Details"},
                .go = taps({kWar}),
                .given = phase("a245", "signUp"),
                .journeys = kShort},
               {.actions = {"active.getA245Details"},
                .go = taps({kWar}),
                .look = pokes({"AllianceBattleSeeMap"}),
                .given = phase("a245", "ended"),
                .journeys = kShort},
               {.actions = {"active.getA245FlushDetails"}, .go = toWar + enemyWarBase + pause(61)},
               {.actions = {"active.getA245Bastion"},
                .go = toWar + ownWarBase + taps({"ABcontribute", "#134/2001"}),
                .given = phase("a245", "preparation")},
               {.actions = {"user.isArmOnline"},
                .go = toWar + enemyWarBase + taps({"replay.attack"}),
                .journeys = kShort,
                .envelope = true},
               {.actions = {"fun.initArmFriend"},
                .go = toWar + enemyWarBase + taps({"replay.attack"}),
                .look = skirmish,
                .journeys = kBase},
               {.actions = {"active.zhanbaolist"},
                .go = toWar + taps({kLog}),
                .look = pokes({"allianceBattleEvents", "myAlliance", "allianceBattleEnemyAlliance",
                               "allianceBattleStatistics"}),
                .given = loggedIn + toWar + enemyWarBase + trip({"replay.attack"}) + skirmish + home},
               {.actions = {"active.getA245Reward"},
                .go = toWar + taps({"award"}),
                .given = room +
                         [](Spoiled& s) {  // a war without an enemy
                           // The other accounts are changed on the server, with the same id of 0
                           // that alone gives to the player. It happens in the given and so before
                           // the world is kept: each journey of this road finds the three outside
                           // their alliance.
                           for (const char* deserter : {"neighbour4", "neighbour6", "neighbour10"})
                             s.server().withAccount(deserter,
                                                    [](Json::Value& d) { d["alliance"]["id"] = 0; });
                         }},
           }},
      {.name = "Instance",
       .roads =
           {
               {.actions = {"fun.signUpFuben"}, .go = taps({kInstance, "RankingBaoMing"})},
               {.actions = {"active.getA233Details"},
                .go = taps({kInstance}),
                .look =
                    pokes({"pointsRaceReport", "AllianceInsShop", "AllianceInsRank", "AllianceInstanceMap"}),
                .given = inInstance + loggedIn + toStage + skirmish + home},
               {.actions = {"fun.initFubenInfo"},
                .go = toStage,
                .look = skirmish,
                .given = inInstance,
                .journeys = kBase},
               {.actions = {"fun.endFubenBattle"},
                .go = toStage + skirmish,
                .given = inInstance,
                .journeys = kShort},
               {.actions = {"fun.exchangeFubenReward"},
                .go = taps({kInstance, "AllianceInsShop", "user.credit", "confirm"}),
                .given =
                    [](Spoiled& s) {
                      // onEachRoad has cut each troop down to two at most, but it does so before
                      // the given, so these twelve stay. They are all dropped further down and the
                      // report is awaited: this battle is fought to its end, unlike a skirmish.
                      s.army({{"c10", 12}});
                    } +
                    inInstance + loggedIn + toStage +
                    [](Spoiled& s) { s.dropAll({"c10"}), s.awaitReport(); } + home},
           }},
      {.name = "Contests",
       .roads =
           {
               {.actions = {"fun.getPRankInfo"},
                .go = taps({kRanks}),
                .look = pokes({"attackRank", "anprank"})},
               {.actions = {"fun.getARankInfo"}, .go = taps({kRanks, "alliancerank"})},
               {.actions = {"fun.getRankerInfo"},
                .go = taps({kContest}),
                .given = duelsOver + phase("contest", "off")},
               {.actions = {"fun.getRankingfaceInfo"},
                .go = contest,
                .look = pokes({"individualReport", kBack}),
                .given = raced},
               {.actions = {"fun.freshRankingBattle"},
                .go = contest + taps({"replay.attack"}),
                .given = room,
                .journeys = kShort},
               {.actions = {"fun.getRankingVsInfo"},
                .go = contest + taps({"qualifying"}),
                .given = raced + phase("contest", "duels") + [](Spoiled& s) { s.comeBackAfter(90); }},
               {.actions = {"fun.getRankingResultInfo"},
                .go = contest + taps({"qualifyingFight"}),
                .look = pokes({"havealook", kBack}),
                .given = duelsOver},
               {.actions = {"fun.getRankingRewardDetails", "fun.getRankingReward"},
                .go = contest + taps({"individual_reward", "getAward"}),
                .given = raced + phase("contest", "off") + [](Spoiled& s) { s.comeBackAfter(301); }},
               {.actions = {"active.sportSignUp"}, .go = taps({kArena, "RankingBaoMing"})},
               {.actions = {"active.getA229Details"},
                .go = taps({kArena}),
                .look = pokes({"RankingTab2", "RankingTab3", "RankingTab4", "RankingTab1"}),
                .given = inArena + loggedIn + arenaFight + home},
               {.actions = {"fun.endJingjiBattle"}, .go = arenaFight, .given = inArena, .journeys = kShort},
               {.actions = {"active.getSpeed"},
                .go = taps({kArena, "RankingTiaoZhanName", "confirm"}),
                .given = inArena + loggedIn + arenaFight + home},
               {.actions = {"active.getSportsNum"},
                .go = taps({kArena, tagged(203), "confirm"}),
                .given = inArena},
               {.actions = {"active.getA229Reward"},
                .go = taps({kArena, "RankingTab4", "getAward"}),
                .given = room + inArena + loggedIn + arenaFight + home},
           }},
      {.name = "Gifts",
       .roads =
           {
               {.actions = {"fun.getSignReward", "fun.getTotalDay"},
                .go = taps({tagged(hud::kSignInMenu), "getAward", tagged(SignInUICtrol::kClaim)}),
                .given = room + owning([](Json::Value& d) { d["fun"]["sign"]["q"] = 6; }),
                .once = true},
               {.actions = {"fun.getDailySignReward"},
                .go = taps({kCentre}) + pokes({"newAward"}) + taps({"getAward"}),
                .given = owning([](Json::Value& d) {
                  // 4 * 86400 + 60 makes 345,660 seconds, that is four whole days and a minute, so
                  // the count has just passed into the day after the fourth. journey turns the
                  // clock back to the kept moment, so the distance is the same each time.
                  d["fun"]["dSign"]["t"] = now() - 4 * 86400 - 60;  // the last day's is a piece of equipment
                  // The four days that have passed count as taken, which leaves the current one as
                  // the reward to be fetched.
                  for (const char* day : {"1", "2", "3", "4"}) d["fun"]["dSign"]["info"][day]["f"] = true;
                })},
               {.actions = {"fun.getCdkeyReward"},
                .go = taps({kSettings, "cdkey"}) + write(kField, "harbour") + taps({"confirm"})},
               {.actions = {"active.getSystemReward"},
                .go = pause(1) + taps({"prize", "getAward"}),
                .given = greeted,
                .once = true},
               {.actions = {"active.getA225Details"}, .go = taps({tagged(hud::kChestMenu)})},
               {.actions = {"user.recycleBox"},
                .go = taps({"box.b1"}) + pokes({"mainui_opt_box.png", "action_box"}),
                .given = loggedIn + phase("a225", "open")},
               {.actions = {"user.getVipDailyReward"}, .go = taps({tagged(hud::kVipMenu), "getAward"})},
           }},
      {.name = "Army",
       .roads =
           {
               {.actions = {"user.buyEquipment"},
                .go = taps({tagged(hud::kShopMenu), "equip", "equipment.sd11", "button_yellow.png"}),
                .journeys = kShort,
                .envelope = true},
               {.actions = {"user.upgradeEquipment"},
                .go = taps({kSmithy, tagged(StrengthenView::kSmithButton)}),
                .look = pause(3),
                .given = smith,
                .journeys = kShort},
               {.actions = {"user.upgradeDiamond"},
                .go = taps({kSmithy, "upgradeDiamond"}) + tapAt(545, 468) +
                      taps({tagged(SmithDiamondNode::kComposeButton)}),
                .look = pause(3),
                .given = smith,
                .journeys = kShort},
               {.actions = {"user.changeSoildersAttribute"},
                .go = taps({"techcenter.tc1", "action_research", "trainsformSoldiers", "c2_n.png"}) +
                      tapAt(793, 72),
                .look = pause(3),
                .journeys = kShort},
               {.actions = {"hero.recruitHero"},
                .go = taps({"herohall.h1", "action_commander", "recruitHero",
                            tagged(RecruitHeroNode::kFirstMenuTag) + "/1"}),
                .look = pause(6) + pokes({"besurerecruit", "myHero"}),
                .journeys = kBase},
               {.actions = {"hero.getVipHeroWindow"},
                .go =
                    taps({"herohall.h1", "action_commander"}) + touch("HeroVipOpenNeed") + taps({"confirm"}),
                .given =
                    [](Spoiled& s) {
                      s.roster({{101, "o1"}, {201, "o13"}});
                    }},
               {.actions = {"hero.useHeroCard"},
                .go = bag + taps({"herocard.a1_s.png", "use", "confirm"}),
                .look = pause(6) + pokes({"besurerecruit"}),
                .journeys = kShort},
               {.actions = {"hero.useHeroJfBook"},
                .go = bag + taps({"heroJfBook.b1_s.png", "use", "confirm"})},
               {.actions = {"hero.smeltHero"},
                .go = taps({"commandCenter.cc", "action_commandercenter", "fusionHero"}) +
                      [](Spoiled& s) {
                        // One full round for each slot: open it, pick the hero, confirm. The slots
                        // share the x of 150 and differ in height, so 901 goes to the one at 430
                        // and is confirmed before the one at 230 is opened for 902.
                        for (const auto& [slot, id] : {std::pair{430.f, 901}, {230.f, 902}})
                          s.tap({150, slot}), s.pick(id), s.press("confirm");
                      } +
                      taps({"blue_button.png", "confirm"}),
                .look = pause(6),
                .given = twins,
                .journeys = kShort},
           }},
      {.name = "Friends",
       .roads =
           {
               {.actions = {"fun.getFriends"},
                .go = taps({kCentre, "friends"}),
                .look = pokes({"advancedBattlefield", "friends"})},
               {.actions = {"fun.reportChat"},
                .go = taps({kChat}) + spam + taps({"Cheap gold", "reportPeopleTip"})},
               {.actions = {"fun.getJRankInfo"}, .go = sending(&NetOperations::getAllRankingInfo)},
               {.actions = {"active.getActiviesDetails"}, .go = sending(&NetOperations::consumeRequeset)},
               {.actions = {"alliance.checkWhetherHaveNewMsg"},
                .go = sending(&NetOperations::checketIsHaveNewMessage)},
           },
       .phone = befriended},
      {.name = "AnotherEdition",
       .roads =
           {
               {.actions = {"fun.deleteUserData"},
                .go = taps({kSettings, "DeleteAccount", "confirm"}),
                .once = true},
           },
       .phone = [](Spoiled& s) { s.given.edition = "kr_mevvo"; }},
  };
}
