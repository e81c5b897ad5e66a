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

// Journeys: for the few members of a short reply, for a whole base, and for the log-in.
constexpr size_t kShort = 1, kBase = 4, kLogIn = 20;

constexpr char kBack[] = "back_button.png", kField[] = "name_input_box.png";
constexpr char kAttackMenu[] = "mainui_btn_attack.png", kLog[] = "icon_log.png", kRanks[] = "icon_glass.png";
constexpr char kCentre[] = "mainui_btn_active.png", kSettings[] = "mainui_btn_setup.png";
constexpr char kArena[] = "ArenaRankingIcon.png", kContest[] = "SingleIntegralIcon.png";
constexpr char kWar[] = "alliancebattle.png", kInstance[] = "icon_Checkpoint.png", kStage[] = "#173/201/1";
constexpr char kSmithy[] = "mainui_btn_smith.png", kChat[] = "chatRightBtn.png", kBastion[] = "bastion.b1";

std::string tagged(int number) { return tag(number).name; }

Steps operator+(Steps first, Steps second) {
  return [=](Spoiled& s) { first(s), second(s); };
}

// For the actions that no screen sends.
Steps sending(void (NetOperations::*send)()) {
  return [=](Spoiled&) { (NetAPI::shareInstance()->*send)(); };
}

}  // namespace

std::vector<District> Spoiled::districts() {
  // --- Kinds of steps
  const auto taps = [](Texts all) -> Steps { return [=](Spoiled& s) { s.pressAll(all); }; };
  const auto trip = [](Texts all) -> Steps { return [=](Spoiled& s) { s.travel(all); }; };
  const auto pokes = [](Texts all) -> Steps { return [=](Spoiled& s) { s.poke(all); }; };
  const auto tapAt = [](float x, float y) -> Steps { return [=](Spoiled& s) { s.tap({x, y}); }; };
  const auto touch = [](std::string row) -> Steps { return [=](Spoiled& s) { s.tap(s.placeOf(row)); }; };
  const auto write = [](Target field, std::string text) -> Steps {
    return [=](Spoiled& s) { s.type(field, text); };
  };
  const auto pause = [](double seconds) -> Steps { return [=](Spoiled& s) { s.skip(seconds); }; };
  const auto phase = [](std::string event, std::string name) -> Steps {
    return [=](Spoiled& s) { ASSERT_TRUE(s.server().startPhase(event, name)); };
  };
  const auto owning = [](std::function<void(Json::Value&)> change) -> Steps {
    return [=](Spoiled& s) { s.editAccount(change); };
  };
  const auto warBase = [](int number) -> Steps {
    return [=](Spoiled& s) {
      MapLayer* map = game()->getAllianceBattle() ? game()->getAllianceBattle()->getMapLayer() : nullptr;
      const Node* base = map ? map->child(number) : nullptr;
      if (!base) return;
      map->centerOnPoint(base->position());
      s.tap(base->toWorld({}));
    };
  };

  // --- What is so before
  const Steps loggedIn = [](Spoiled& s) { s.logIn(); };
  const Steps raided = [](Spoiled& s) {
    s.sufferRaids(1);
    s.editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
  };
  const Steps greeted = [](Spoiled& s) { s.given.greeted = true; };
  const Steps room = [](Spoiled& s) { s.makeRoomForLoot(); };
  const Steps alone = owning([](Json::Value& d) { d["alliance"] = json::parse(R"({"id": 0, "name": ""})"); });
  const Steps befriended = [](Spoiled& s) { s.given.socialId = "FB1001", s.given.friends = {"neighbour7"}; };
  const Steps smith = owning([](Json::Value& d) {
    d["a"]["equipment"] = json::parse(R"({"1": {"name": "sd11", "level": 1, "type": "s"}})");
    d["s"]["soilders.c1"]["attr"]["d"]["equipment"] = 1;
    d["a"]["dia"] = json::parse(R"({"d1": {"2": 9}})");
  });
  const Steps twins = owning([](Json::Value& d) {
    for (const char* id : {"901", "902"})
      d["hero"]["d"]["h1"]["data"][id] = backend::makeHero(support::tables(), "h1", "o7", 5);
  });

  // --- Steps that many roads share
  const Steps start = [](Spoiled& s) { s.launch(); };
  const Steps dropOne = [](Spoiled& s) {
    if (hud() && !Director::shared().paused()) s.tap(s.ground(0, 23)), s.wait(3, 0.25);
  };
  const Steps skirmish = dropOne + pokes({"battle.end", "confirm"}) + pause(2);
  const Steps home = pause(3) + trip({"battle.goHome"});
  const Steps alliance = taps({kBastion, "action_alliance"});
  const Steps toWar = trip({kWar}), contest = taps({kContest, "gotoHallOfFame"});
  const Steps ownWarBase = warBase(AllianceBattleBuildItem::kOwnTags + 2);
  const Steps enemyWarBase = warBase(AllianceBattleBuildItem::kEnemyTags + 1);
  const Steps toStage = trip({kInstance, kStage, "replay.attack"});
  const Steps inInstance = loggedIn + taps({kInstance, "RankingBaoMing"});
  const Steps inArena = loggedIn + taps({kArena, "RankingBaoMing"});
  const Steps arenaFight = trip({kArena, "RankingTiaoZhanName"}) + skirmish;
  const Steps bag = taps({tagged(hud::kShopMenu), "bag", "items"});
  const Steps raced = room + loggedIn + contest + trip({"replay.attack"}) + skirmish + home;
  const Steps duelsOver = phase("contest", "duels") + [](Spoiled& s) { s.logIn(), s.comeBackAfter(21 * 60); };
  const Steps warMap = ownWarBase + enemyWarBase;

  return {
      {"OwnBase",
       {
           {{"init.getUserinfo"},
            start,
            pokes({"confirm", kClose, tagged(hud::kSignInMenu), kClose, kAttackMenu, kClose,
                   "achievementIcon.png", "dailyTask1", kClose, kSmithy, kClose, kCentre, kClose}),
            raided,
            kLogIn},
           {.actions = {"c.updateStatus"}, .go = [](Spoiled& s) { s.background(1); }, .envelope = true},
           {{"fun.getNotice"}, start, {}, greeted},
           {{"user.getAttacklogs"},
            start,
            pokes({kLog, "attackLog", kClose}),
            raided + loggedIn + trip({kAttackMenu, "loot"}) + skirmish + home},
           {{"user.stopRecycleObstacle"},
            taps({"obstacle.o1", "action_remove"}) +
                [](Spoiled& s) {
                  if (!s.sees("action_cancel")) s.press("obstacle.o1");
                } +
                taps({"action_cancel", "confirm"}),
            {},
            {},
            kShort,
            true},
       }},
      {"Battles",
       {
           {{"user.refreshBattle"}, taps({kAttackMenu, "loot"}), {}, room, kShort},
           {{"user.initFriend"}, taps({kAttackMenu, "loot"}), skirmish, room, kBase},
           {{"user.initFriend"}, taps({kRanks, "Isolde", "visitmember"}), {}, {}, kShort, true},
           {{"user.isOnline"}, taps({kLog, "battle.revenge"}), dropOne, raided, kShort, true},
           {{"user.replayBattle"},
            taps({kLog, "battle.play"}),
            [](Spoiled& s) { s.wait(10, 0.25); },
            raided,
            kBase},
           {{"user.initAttackBarrier"}, taps({kAttackMenu, "attackLevel"}), skirmish, {}, kBase},
           {{"active.get219Details"}, taps({kCentre, "advancedBattlefield"})},
           {{"user.addAttackRecord"},
            trip({kCentre, "advancedBattlefield", "replay.attack"}) + skirmish,
            {},
            {},
            kShort},
       }},
      {"Alliance",
       {
           {{"alliance.initAlliance"}, alliance},
           {{"alliance.initAlliance"}, alliance + taps({"AllianceTech"})},
           {{"alliance.initAlliance"}, alliance, {}, alone},
           {{"alliance.getAllianceInfo"}, alliance + touch("Salt Harbour"), {}, alone},
           {{"alliance.getAllianceInfo"}, taps({kRanks, "alliancerank", "Salt Harbour"})},
           {{"alliance.joinAlliance"}, alliance + touch("Lantern Watch") + taps({"join"}), {}, alone},
           {{"alliance.createAlliance"},
            alliance + taps({"createAlliance"}) + write(tag(102), "Owls") + taps({"80000"}),
            {},
            alone},
           {{"alliance.exitAlliance"},
            alliance + taps({"leavealliance", "confirm"}),
            {},
            owning([](Json::Value& d) { d["alliance"]["po"] = 0; })},
           {{"alliance.findAlliance"},
            taps({kRanks, "searchAlliance"}) + write(kField, "Salt") + taps({"Alliance_search"}),
            pokes({"Salt Harbour"}),
            {},
            kShort,
            true},
           {{"alliance.modAllianceInfo"},
            alliance + taps({"editalliance", "Alliance_edit"}),
            {},
            {},
            kShort,
            true},
           {{"alliance.initFcList"}, alliance + taps({"revengeList"}), {}, raided},
           {{"alliance.refreshBattle"},
            alliance + taps({"revengeList", "smallBtn_red.png"}),
            {},
            raided,
            kShort},
           {{"alliance.initAllianceBasement"}, taps({kBastion, "action_base"}), {}, {}, kBase},
           {{"alliance.getAllianceMsg"},
            pokes({kChat, "AllianceInfo"}) + sending(&NetOperations::getAllianceInfoMessage),
            {},
            raided},
           {{"alliance.donateBastion"},
            taps({kChat, "AllianceInfo", "AllianceMessage_contribute", "c1_s.png"}),
            {},
            raided},
           {{"alliance.shareBattleVideo"},
            taps({kLog}) + touch("fighticon.png") + taps({"battle.shareReport"}),
            {},
            raided},
       }},
      {"War",
       {
           {{"active.getA245Details"}, taps({kWar}), warMap, {}, kBase},
           {{"active.getA245Details"}, taps({kWar}), {}, phase("a245", "signUp"), kShort},
           {{"active.getA245Details"},
            taps({kWar}),
            pokes({"AllianceBattleSeeMap"}),
            phase("a245", "ended"),
            kShort},
           {{"active.getA245FlushDetails"}, toWar + enemyWarBase + pause(61)},
           {{"active.getA245Bastion"},
            toWar + ownWarBase + taps({"ABcontribute", "#134/2001"}),
            {},
            phase("a245", "preparation")},
           {{"user.isArmOnline"}, toWar + enemyWarBase + taps({"replay.attack"}), {}, {}, kShort, true},
           {{"fun.initArmFriend"}, toWar + enemyWarBase + taps({"replay.attack"}), skirmish, {}, kBase},
           {{"active.zhanbaolist"},
            toWar + taps({kLog}),
            pokes({"allianceBattleEvents", "myAlliance", "allianceBattleEnemyAlliance",
                   "allianceBattleStatistics"}),
            loggedIn + toWar + enemyWarBase + trip({"replay.attack"}) + skirmish + home},
           {{"active.getA245Reward"},
            toWar + taps({"award"}),
            {},
            room +
                [](Spoiled& s) {  // a war without an enemy
                  for (const char* deserter : {"neighbour4", "neighbour6", "neighbour10"})
                    s.server().withAccount(deserter, [](Json::Value& d) { d["alliance"]["id"] = 0; });
                }},
       }},
      {"Instance",
       {
           {{"fun.signUpFuben"}, taps({kInstance, "RankingBaoMing"})},
           {{"active.getA233Details"},
            taps({kInstance}),
            pokes({"pointsRaceReport", "AllianceInsShop", "AllianceInsRank", "AllianceInstanceMap"}),
            inInstance + loggedIn + toStage + skirmish + home},
           {{"fun.initFubenInfo"}, toStage, skirmish, inInstance, kBase},
           {{"fun.endFubenBattle"}, toStage + skirmish, {}, inInstance, kShort},
           {{"fun.exchangeFubenReward"},
            taps({kInstance, "AllianceInsShop", "user.credit", "confirm"}),
            {},
            [](Spoiled& s) {
              s.army({{"c10", 12}});
            } + inInstance +
                loggedIn + toStage + [](Spoiled& s) { s.dropAll({"c10"}), s.awaitReport(); } + home},
       }},
      {"Contests",
       {
           {{"fun.getPRankInfo"}, taps({kRanks}), pokes({"attackRank", "anprank"})},
           {{"fun.getARankInfo"}, taps({kRanks, "alliancerank"})},
           {{"fun.getRankerInfo"}, taps({kContest}), {}, duelsOver + phase("contest", "off")},
           {{"fun.getRankingfaceInfo"}, contest, pokes({"individualReport", kBack}), raced},
           {{"fun.freshRankingBattle"}, contest + taps({"replay.attack"}), {}, room, kShort},
           {{"fun.getRankingVsInfo"},
            contest + taps({"qualifying"}),
            {},
            raced + phase("contest", "duels") + [](Spoiled& s) { s.comeBackAfter(90); }},
           {{"fun.getRankingResultInfo"},
            contest + taps({"qualifyingFight"}),
            pokes({"havealook", kBack}),
            duelsOver},
           {{"fun.getRankingRewardDetails", "fun.getRankingReward"},
            contest + taps({"individual_reward", "getAward"}),
            {},
            raced + phase("contest", "off") + [](Spoiled& s) { s.comeBackAfter(301); }},
           {{"active.sportSignUp"}, taps({kArena, "RankingBaoMing"})},
           {{"active.getA229Details"},
            taps({kArena}),
            pokes({"RankingTab2", "RankingTab3", "RankingTab4", "RankingTab1"}),
            inArena + loggedIn + arenaFight + home},
           {{"fun.endJingjiBattle"}, arenaFight, {}, inArena, kShort},
           {{"active.getSpeed"},
            taps({kArena, "RankingTiaoZhanName", "confirm"}),
            {},
            inArena + loggedIn + arenaFight + home},
           {{"active.getSportsNum"}, taps({kArena, tagged(203), "confirm"}), {}, inArena},
           {{"active.getA229Reward"},
            taps({kArena, "RankingTab4", "getAward"}),
            {},
            room + inArena + loggedIn + arenaFight + home},
       }},
      {"Gifts",
       {
           {{"fun.getSignReward", "fun.getTotalDay"},
            taps({tagged(hud::kSignInMenu), "getAward", tagged(SignInUICtrol::kClaim)}),
            {},
            room + owning([](Json::Value& d) { d["fun"]["sign"]["q"] = 6; })},
           {{"fun.getDailySignReward"},
            taps({kCentre}) + pokes({"newAward"}) + taps({"getAward"}),
            {},
            owning([](Json::Value& d) {
              d["fun"]["dSign"]["t"] = now() - 4 * 86400 - 60;  // the last day's is a piece of equipment
              for (const char* day : {"1", "2", "3", "4"}) d["fun"]["dSign"]["info"][day]["f"] = true;
            })},
           {{"fun.getCdkeyReward"},
            taps({kSettings, "cdkey"}) + write(kField, "harbour") + taps({"confirm"})},
           {{"active.getSystemReward"}, pause(1) + taps({"prize", "getAward"}), {}, greeted},
           {{"active.getA225Details"}, taps({tagged(hud::kChestMenu)})},
           {{"user.recycleBox"},
            taps({"box.b1"}) + pokes({"mainui_opt_box.png", "action_box"}),
            {},
            loggedIn + phase("a225", "open")},
           {{"user.getVipDailyReward"}, taps({tagged(hud::kVipMenu), "getAward"})},
       }},
      {"Army",
       {
           {{"user.buyEquipment"},
            taps({tagged(hud::kShopMenu), "equip", "equipment.sd11", "button_yellow.png"}),
            {},
            {},
            kShort,
            true},
           {{"user.upgradeEquipment"},
            taps({kSmithy, tagged(StrengthenView::kSmithButton)}),
            pause(3),
            smith,
            kShort},
           {{"user.upgradeDiamond"},
            taps({kSmithy, "upgradeDiamond"}) + tapAt(545, 468) +
                taps({tagged(SmithDiamondNode::kComposeButton)}),
            pause(3),
            smith,
            kShort},
           {{"user.changeSoildersAttribute"},
            taps({"techcenter.tc1", "action_research", "trainsformSoldiers", "c2_n.png"}) + tapAt(793, 72),
            pause(3),
            {},
            kShort},
           {{"hero.recruitHero"},
            taps({"herohall.h1", "action_commander", "recruitHero",
                  tagged(RecruitHeroNode::kFirstMenuTag) + "/1"}),
            pause(6) + pokes({"besurerecruit", "myHero"}),
            {},
            kBase},
           {{"hero.getVipHeroWindow"},
            taps({"herohall.h1", "action_commander"}) + touch("HeroVipOpenNeed") + taps({"confirm"}),
            {},
            [](Spoiled& s) {
              s.roster({{101, "o1"}, {201, "o13"}});
            }},
           {{"hero.useHeroCard"},
            bag + taps({"herocard.a1_s.png", "use", "confirm"}),
            pause(6) + pokes({"besurerecruit"}),
            {},
            kShort},
           {{"hero.useHeroJfBook"}, bag + taps({"heroJfBook.b1_s.png", "use", "confirm"})},
           {{"hero.smeltHero"},
            taps({"commandCenter.cc", "action_commandercenter", "fusionHero"}) +
                [](Spoiled& s) {
                  for (const auto& [slot, id] : {std::pair{430.f, 901}, {230.f, 902}})
                    s.tap({150, slot}), s.pick(id), s.press("confirm");
                } +
                taps({"blue_button.png", "confirm"}),
            pause(6),
            twins,
            kShort},
       }},
      {"Friends",
       {
           {{"fun.getFriends"}, taps({kCentre, "friends"}), pokes({"advancedBattlefield", "friends"})},
           {{"fun.reportChat"},
            taps({kChat}) +
                [](Spoiled& s) {
                  for (int i = 0; i < 1000 && !s.sees("Cheap gold");
                       ++i) {  // the chat runs in the machine's time
                    s.server().sendChatLine(1, 10011, "Pell", "Cheap gold");
                    std::this_thread::sleep_for(std::chrono::milliseconds(20));
                    s.wait(0.1, 0.1);
                  }
                } +
                taps({"Cheap gold", "reportPeopleTip"})},
           {{"fun.getJRankInfo"}, sending(&NetOperations::getAllRankingInfo)},
           {{"active.getActiviesDetails"}, sending(&NetOperations::consumeRequeset)},
           {{"alliance.checkWhetherHaveNewMsg"}, sending(&NetOperations::checketIsHaveNewMessage)},
       },
       befriended},
      {"AnotherEdition",
       {
           {{"fun.deleteUserData"}, taps({kSettings, "DeleteAccount", "confirm"})},
       },
       [](Spoiled& s) { s.given.edition = "kr_mevvo"; }},
  };
}
