#include <jni.h>

#include <filesystem>

#include "Classes/core/ServerSettings.h"
#include "Classes/ui/social/HeadPicture.h"
#include "Classes/ui/social/InviteFriendUICtrol.h"
#include "engine/system/Files.h"
#include "tests/play/social/Social.h"

extern "C" void Java_com_pexal_dovrane_Dovrane_reloadFriend(JNIEnv*, jclass);

namespace {

class Messages : public Social {
 protected:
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
  logIn();
  const int gold = ownAccount()->getGold();
  press("prize");
  press("getAward");
  expect("alreadyGetAward"), expectNo("getAward");
  EXPECT_EQ(ownAccount()->getGold(), gold + 20);
  expectNothingLost();
  wait(1);
  EXPECT_EQ(onHud(hud::kNotices), nullptr);
}

TEST_F(Messages, TheNewestMailIsOnTop) {
  given.greeted = true;
  editAccount([](Json::Value& d) {
    for (const int id : {9, 10, 11}) {
      Json::Value& mail = d["fun"]["sysRd"]["d"][std::to_string(id)];
      mail["title"] = "Mail " + std::to_string(id), mail["c"] = "?", mail["tid"] = id, mail["flag"] = 1;
    }
  });
  logIn();
  press("prize");
  EXPECT_GT(placeOf("Mail 11").y, placeOf("Mail 10").y);
  EXPECT_GT(placeOf("Mail 10").y, placeOf("Mail 9").y);
}

TEST_F(Messages, ASignedScriptAddsItsTab) {
  logIn();
  openCentre("harbourTips");
  expect("harbourTips_text");
  expectNo("friends");
}

TEST_F(Messages, APackageSignedByAnotherIsLeftOut) {
  server();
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
  javaAnswers("Dovrane.getFBFriends", R"({"neighbour2": {}})");
  Java_com_pexal_dovrane_Dovrane_reloadFriend(nullptr, nullptr);
  expect("Tamsin"), expectNo("noFriend");
}

TEST_F(Messages, APhotoGoesOnlyWhereItBelongs) {
  logIn();
  const std::string site = ServerSettings::shared().contentServer, head = site + "/heads/a.png";
  const auto files = [] {
    return std::ranges::distance(
        std::filesystem::recursive_directory_iterator(Files::shared().writableDirectory()));
  };
  const auto before = files();
  std::vector<RefPtr<HeadPicture>> pictures;
  for (const auto& [id, ending, address] :
       std::initializer_list<std::array<std::string, 3>>{{"", "a.png", head},
                                                         {"luaScript/b", ".aul", head},
                                                         {"luaScript", "/b.c", head},
                                                         {"ada", ".png", "file:///etc/passwd"},
                                                         {"ada", ".png", site + "/missing.png"},
                                                         {"ben", ".png", head}})
    pictures.emplace_back(HeadPicture::create(id, ending, address));
  await([&] { return isKept("friendPhotos/ben.png") && wasLogged("error when download package"); });
  pictures.clear();
  EXPECT_EQ(files(), before + 2) << "the photo and its folder";
}

TEST_F(Messages, AFriendWhoDoesNotPlayIsInvitedOnce) {
  withFriends({"Ada", "Adam"});
  logIn();
  openCentre("friends");
  expect("noFriend");
  closeWindow();
  openOnHud(InviteFriendUICtrol::create(), hud::kPanel);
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
    d["fun"]["notice"]["d"]["1"]["title"] = std::string(200, 'W');
    d["fun"]["notice"]["d"]["1"]["c"] = std::string(3000, 'W');
  });
  checkScreen("Invitations", [&] {
    checkNow("Notices");
    press("prize");
    checkNow("Mails");
    for (const hud::Slot slot : {hud::kNotices, hud::kMessageCentre}) removeFromHud(slot);
    press("mainui_btn_active.png");
    press("action_notice");
    checkNow("ActiveNotices");
    scrollTo("harbourTips"), press("harbourTips");
    checkNow("ScriptTab");
    scrollTo("friends"), press("friends");
    awaitSight("neighbour7neighbour7.png");
    checkNow("Friends");
    press("Wren");
    checkNow("FriendPopup");
    openOnHud(InviteFriendUICtrol::create(), hud::kPanel);
  });
}

}  // namespace
