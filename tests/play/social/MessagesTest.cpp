/*
 * Plays the notices, mails, message centre and friends through the running game and checks what is
 * shown, what was sent and what lies on the disk. The tests set up `given` and the server's
 * account before logIn(), which brings them into the game, and then press their way through the
 * windows. Refused and delayed answers are arranged at the server before the press they are meant
 * for. Where something is won, the game's own gold is compared first, and expectNothingLost()
 * closes the test.
 */
#include <jni.h>

#include <filesystem>
#include <fstream>

#include "Classes/core/Scramble.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/ui/social/HeadPicture.h"
#include "Classes/ui/social/InviteFriendUICtrol.h"
#include "backend/Http.h"
#include "engine/draw/Image.h"
#include "engine/system/Files.h"
#include "tests/play/social/Social.h"

// Declared here so that the tests can call it as the Java side would. The name follows JNI's
// scheme of package, class and method and must match the definition to the letter, or the tests do
// not link.
extern "C" void Java_com_pexal_dovrane_Dovrane_reloadFriend(JNIEnv*, jclass);

namespace {

class Messages : public Social {
 protected:
  // Has to come before logIn(). Names such as neighbour7 belong to players of the game, while Ada
  // and Adam stand for friends who do not play.
  void withFriends(const Texts& friends) { given.socialId = "FB1001", given.friends = friends; }
  static bool isKept(const std::string& name) {
    return std::filesystem::exists(Files::shared().writableDirectory() + name);
  }
};

TEST_F(Messages, TheNoticesOpenUntilTheMailIsClaimed) {
  given.greeted = true;
  logIn();
  expect("The harbour is open");
  EXPECT_EQ(sent("fun.readNotice").size(), 1u);
  // The notices have been read by now, yet they must open again while the mail is unclaimed: the
  // press on prize below relies on it.
  logIn();
  const int gold = ownAccount()->getGold();
  press("prize");
  // The first claim is refused and the second goes through, so the gold must rise by 20 once, not
  // twice.
  server().spoil("active.getSystemReward", backend::Trouble::Denied);
  press("getAward");
  expect("allianceErrorTip4");
  press("getAward");  // it still waits
  expect("alreadyGetAward"), expectNo("getAward");
  EXPECT_EQ(ownAccount()->getGold(), gold + 20);
  expectNothingLost();
  wait(1);
  EXPECT_EQ(onHud(hud::kNotices), nullptr);
}

// The claim is still on its way when its window is closed and another opened. The new window shows
// the gift as taken, and must offer it again when the refusal arrives.
TEST_F(Messages, ARefusedGiftWaitsAgainInAWindowOpenedMeanwhile) {
  given.greeted = true;
  editAccount([](Json::Value& d) {
    Json::Value& mails = d["fun"]["sysRd"]["d"];
    mails["9"] = *mails.begin(), mails["9"]["tid"] = 9;  // beside one that is not claimed
  });
  logIn();
  closeWindow(), closeWindow();
  const struct {
    const char* action;
    Texts way;
  } gifts[] = {{"user.getVipDailyReward", {tag(hud::kVipMenu).name}},
               {"active.getSystemReward", {"basement.basement", "action_notice", "prize"}}};
  for (const auto& [action, way] : gifts) {
    SCOPED_TRACE(action);
    const auto open = [&, &way = way] {
      // The first step is left out while action_notice can be pressed, as the menu it would open
      // is then still there.
      for (const std::string& step : way)
        if (!canPress("action_notice") || step != way[0]) press(step);
    };
    open();
    server().spoil(action, backend::Trouble::Denied);
    // The answers are held before the press, so that the refusal cannot arrive until the window
    // has been closed and opened again.
    holdAnswers(true);
    press("getAward");
    closeWindow(), open();
    expect("alreadyGetAward");
    holdAnswers(false);
    wait(1);
    expectNo("alreadyGetAward");
    press("getAward");
    expect("alreadyGetAward");
    closeWindow();
  }
  expectNothingLost();
}

TEST_F(Messages, AnUnclaimedPrizeComesByMailInThePlayersLanguage) {
  given.greeted = true, given.language = "Russian";
  editAccount([](Json::Value&) {});  // the account is there
  server().withWorld([](Json::Value& world) {
    Json::Value& own = world["accounts"]["ada"];
    own["prize"]["rank"] = 1, own["contest"]["score"] = 1200;
  });
  logIn();
  press("prize");
  expect("unclaimedPrize");
  const int gold = ownAccount()->getGold();
  // Other mails may have a getAward of their own, so the button is picked by the hallOfFame beside
  // it.
  press(Target("getAward").beside("hallOfFame"));
  EXPECT_EQ(ownAccount()->getGold(), gold + 1000);
  expectNothingLost();
}

TEST_F(Messages, TheNewestMailIsOnTop) {
  given.greeted = true;
  editAccount([](Json::Value& d) {
    // Ids of one and two digits tell the orders apart: sorted as text, 9 would come after 10 and
    // 11 and Mail 9 would count as the newest.
    for (const int id : {9, 10, 11}) {
      Json::Value& mail = d["fun"]["sysRd"]["d"][std::to_string(id)];
      mail["title"] = "Mail " + std::to_string(id), mail["c"] = "?", mail["tid"] = id, mail["flag"] = 1;
    }
  });
  logIn();
  press("prize");
  // A greater y is higher on the screen.
  EXPECT_GT(placeOf("Mail 11").y, placeOf("Mail 10").y);
  EXPECT_GT(placeOf("Mail 10").y, placeOf("Mail 9").y);
}

TEST_F(Messages, ASignedScriptAddsItsTab) {
  logIn();
  openCentre("harbourTips");
  expect("harbourTips_text");
  // No friends were given before the login, so their tab is missing.
  expectNo("friends");
}

// A page that an update has brought: it shows what the player has, asks the server, and books what was won.
TEST_F(Messages, AnActivitysScriptShowsTheGoldAndCreditsWhatItHasWon) {
  // The page starts hidden, and a press on the tab brings it up through doButtonAction(). The
  // handler lets the replies to other actions pass, since they need not have the `won` it walks
  // through. Lua's single quotes keep a bracket followed by a double quote out of the text, which
  // would end the raw string.
  constexpr const char* kWheel = R"(
    local centre, link = MainUICtrl:shareMainUICtrl():child(129), NetAPI:shareInstance()
    local page = Node:create()
    page:setVisible(false)
    local purse = Label:create('', 26)
    purse:setPosition(480, 400)
    page:add(purse)
    local function showPurse() purse:setText('You have ' .. account:getGold()) end
    showPurse()

    local turn = Button:create(Label:create('Turn the wheel', 30))
    turn:setPosition(480, 250)
    turn:setAction(function() link:customRequest('{"action": "activity.turnWheel", "wheel": 3}') end)
    local menu = Menu:create()
    menu:setPosition(0, 0)
    menu:setPriority(-201)
    menu:add(turn)
    page:add(menu)
    link:registerScriptRequestHandler(function(text)
      local reply = cjson.decode(text)
      if reply.s.u.action ~= 'activity.turnWheel' then return end
      for _, prize in ipairs(reply.d.won) do inventory:addItem(prize.name, prize.num, 0, 0) end
      showPurse()
    end)

    centre:addChild(page, 1, 7107)
    local tab = DVAttentionMenuItem:createWithTitle('Wheel')
    tab:setTag(7007)
    tab:setAction(function(sender) centre:doButtonAction(sender) end)
    centre:addTab(tab)
  )";
  logIn();
  const ServerSettings& words = ServerSettings::shared();
  // Unscrambling by the negated numbers scrambles, so the game gets the plain script back when it
  // reads the file. The stream is a temporary and closes at the end of this statement, before
  // openCentre() needs the file.
  std::ofstream(Files::shared().writableDirectory() + "luaScript/a7.aul")
      << unscramble(kWheel, -words.scrambleEven, -words.scrambleOdd);
  const int before = gold();
  openCentre("Wheel");
  expect("You have " + std::to_string(before));
  shot("Wheel");
  answerWith("activity.turnWheel", json::parse(R"({"won": [{"name": "user.gold", "num": 50}]})"));
  // The answer above is made up and books nothing, so the server's account is raised by the same
  // 50 by hand; otherwise the two sides would differ at the end.
  editAccount([](Json::Value& d) { d["u"]["gold"] = d["u"]["gold"].asInt() + 50; });
  press("Turn the wheel");
  expect("You have " + std::to_string(before + 50));
  EXPECT_EQ(lastSent("activity.turnWheel")["wheel"], 3);
  expectNothingLost();
}

TEST_F(Messages, APackageSignedByAnotherIsLeftOut) {
  server();
  // The key of a second backend, put in place after the server is up and before the login fetches
  // the package, so the signature does not fit it.
  ServerSettings::shared().updatePublicKey = backend::Backend().updateKey();
  logIn();
  press("mainui_btn_active.png");
  expectNo("harbourTips");
  EXPECT_FALSE(isKept("luaScript/a7.aul"));
}

TEST_F(Messages, WithoutATabTheCentreSaysSo) {
  given.account = "new";
  for (const char* event : {"a7", "a219"}) server().startPhase(event, "off");
  editAccount([](Json::Value& d) { d["fun"].removeMember("dSign"), d["fun"]["firstDoubleSpent"] = true; });
  logIn();
  press("mainui_btn_active.png");
  expect("NoHaveActivity");
}

TEST_F(Messages, AFriendHasAPhotoAndIsInvitedAndVisited) {
  withFriends({"neighbour7", "neighbour2", "Ada"});
  logIn();
  openCentre("friends");
  await([] { return isKept("friendPhotos/neighbour7neighbour7.png"); });
  awaitSight("neighbour7neighbour7.png");
  press("Tamsin");
  press("allianceInvite");
  // The comma belongs to the check: it proves that the whole id came first, not just one that
  // begins like it.
  EXPECT_TRUE(javaCalls("Dovrane.inviteFriends").back().starts_with("neighbour2,"));
  press("Wren");
  press("visitmember");
  expectVisitOf(kWren);
  goHome();
  expectNothingLost();
}

TEST_F(Messages, FriendsWhoComeLateFillTheOpenPage) {
  withFriends({"Ada"});
  logIn();
  Java_com_pexal_dovrane_Dovrane_reloadFriend(nullptr, nullptr);  // without a page
  openCentre("friends");
  expect("noFriend");
  // The new list must be ready before the call that reports it, because that call makes the open
  // page ask for it.
  javaAnswers("Dovrane.getFBFriends", R"({"neighbour2": {}})");
  Java_com_pexal_dovrane_Dovrane_reloadFriend(nullptr, nullptr);
  expect("Tamsin"), expectNo("noFriend");
}

TEST_F(Messages, APhotoGoesOnlyWhereItBelongs) {
  logIn();
  const std::string site = ServerSettings::shared().contentServer, head = site + "/heads/a.png";
  // Counts folders as well as files, at any depth.
  const auto files = [] {
    return std::ranges::distance(
        std::filesystem::recursive_directory_iterator(Files::shared().writableDirectory()));
  };
  const auto before = files();
  std::vector<RefPtr<HeadPicture>> pictures;
  // An empty id, a path in the id, a path in the ending, a local address and a missing picture
  // must leave nothing behind; the last row alone is in order.
  for (const auto& [id, ending, address] :
       std::initializer_list<std::array<std::string, 3>>{{"", "a.png", head},
                                                         {"luaScript/b", ".aul", head},
                                                         {"luaScript", "/b.c", head},
                                                         {"ada", ".png", "file:///etc/passwd"},
                                                         {"ada", ".png", site + "/missing.png"},
                                                         {"ben", ".png", head}})
    pictures.emplace_back(HeadPicture::create(id, ending, address));
  // Waits for the good photo and for a logged failure, so that the files are not counted before
  // the downloads have had their turn.
  await([&] { return isKept("friendPhotos/ben.png") && wasLogged("error when download package"); });
  pictures.clear();
  EXPECT_EQ(files(), before + 2) << "the photo and its folder";
}

TEST_F(Messages, APhotoThatClaimsToBeHugeIsNoPhoto) {
  // One pixel high and four bytes to a pixel, so the width alone decides: 1024 is still accepted,
  // 1025 is too large.
  const auto photo = [](int side) {
    return Image{side, 1, std::vector<uint8_t>(static_cast<size_t>(side) * 4)}.encodePng();
  };
  logIn();
  backend::HttpServer site([&](const backend::HttpRequest& request) {
    return backend::HttpReply{.body = photo(request.path == "/good" ? 1024 : 1025)};
  });
  ASSERT_TRUE(site.open());
  const std::string address = "http://127.0.0.1:" + std::to_string(site.port());
  // Already on the disk and too wide, so it must not be used as it is but be replaced by the one
  // from /good.
  EXPECT_TRUE(Files::shared().write("friendPhotos/old.png", photo(1025)));  // of an earlier version
  std::vector<RefPtr<HeadPicture>> pictures;
  for (const auto& [id, path] : {std::pair{"huge", "/huge"}, {"ada", "/good"}, {"old", "/good"}})
    pictures.emplace_back(HeadPicture::create(id, ".png", address + path));
  const auto isGood = [&](const char* name) {
    return Files::shared().read(Files::shared().writableDirectory() + name) == photo(1024);
  };
  await([&] {
    return isGood("friendPhotos/ada.png") && isGood("friendPhotos/old.png") && wasLogged("too large");
  });
  EXPECT_FALSE(isKept("friendPhotos/huge.png"));
}

TEST_F(Messages, AFriendWhoDoesNotPlayIsInvitedOnce) {
  withFriends({"Ada", "Adam"});
  const auto openInvitations = [this] {
    logIn();
    openCentre("friends");
    expect("noFriend");
    closeWindow();
    openOnHud(InviteFriendUICtrol::create(), hud::kPanel);
  };
  openInvitations();
  // Sets by hand the outcome that the game waits for after the confirm. With 1 the player gets a
  // message and Ada stays open to invitation; with 0 fun.inviteFriend goes out.
  const auto invite = [&](const char* name, int outcome) {
    press(name), press("confirm");
    DvGM::shared()->setMVInviteState(outcome);
    wait(0.5);
  };
  invite("Ada", 1);
  expect("ShieldMessage");
  press("confirm");
  invite("Adam", 0);
  EXPECT_EQ(lastSent("fun.inviteFriend")["fid"], "Adam");
  // A fresh login, so that Adam's invitation is known from the server and not just from the window
  // before.
  openInvitations();
  press("Adam");
  expectNo("confirm");
  DvGM::shared()->setInvitedNum(30);
  press("Ada");
  expect("mevvoInviteMax");
  press("confirm");
  closeWindow();
  expect("noFriend");
}

TEST_F(Messages, Looks) {
  given.greeted = true;
  withFriends({"neighbour7", "neighbour2", "neighbour11", "Ada"});
  editAccount([](Json::Value& d) {
    d["fun"]["sysRd"]["d"]["0"] =
        json::parse(R"({"title": "Maintenance", "flag": 2, "c": "The servers were down\nfor an hour."})");
    // Two hundred and three thousand wide letters without a space, so that the text offers no
    // natural place to break a line.
    d["fun"]["notice"]["d"]["1"]["title"] = std::string(200, 'W');
    d["fun"]["notice"]["d"]["1"]["c"] = std::string(3000, 'W');
  });
  checkScreen("Invitations", [&] {
    checkNow("Notices");
    press("prize");
    checkNow("Mails");
    // Both windows go, so that the next pictures show the way through the button and not what was
    // left open.
    for (const hud::Slot slot : {hud::kNotices, hud::kMessageCentre}) removeFromHud(slot);
    press("mainui_btn_active.png");
    press("action_notice");
    checkNow("ActiveNotices");
    scrollTo("harbourTips"), press("harbourTips");
    checkNow("ScriptTab");
    scrollTo("friends"), press("friends");
    // The photo comes by download; a picture taken before it is there would differ from run to
    // run.
    awaitSight("neighbour7neighbour7.png");
    checkNow("Friends");
    press("Wren");
    checkNow("FriendPopup");
    openOnHud(InviteFriendUICtrol::create(), hud::kPanel);
  });
}

}  // namespace
