// What the Java side knows of the player's platform: edition, version, network, friends and invitations.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

// The two classes of the Java side.
inline constexpr const char *kMainActivity = "com/pexal/dovrane/Dovrane",
                            *kLoginClass = "com/pexal/dovrane/Login";

class Platform : public Object {
 public:
  static Platform* sharePlantform();

  std::string getEdition() const;  // the name of the app's package
  std::string getUserId() const;
  std::string getPlatForm() const;  // the platform's id for the log-in
  std::string getVersion() const;
  bool isNetworkAvailble() const;
  void showFloatButton(bool shown) const;  // the store's own, which three editions have
  void inviteFriends(const std::string& ids);
  void inviteFriendToAlliance(const std::string& ids, const std::string& allianceName);
  void inviteFriends();
  void getFriendsInfo();
  bool needsAccountBinding() const;  // the edition does not bind the account by itself
  void enterSNS();                   // opens the edition's community or account screen

  void deleteAccount();
  void payGold(int product);  // its place in kProductKeys; the store calls back when it is paid
  void payGoldForZelbor();    // the publisher's own payment page

  // What the log-in said for the store, "" without one: Java asks for it from any thread.
  static std::string paypal();
  static void setPaypal(const std::string& text);

  // Game id of the own base, 0 without one: Java asks for it from any thread.
  static int ownGameId();
  static void setOwnGameId(int id);
};

// A new loading scene in place of whatever runs: the game starts again from the log-in.
void reloadGame();
void reloadGameAs(const std::string& pid, const std::string& mid);
