// The only client of the game server. NetLink sends, NetOperations has a method for every action; this class
// examines each reply, hands it to whoever asked, and keeps the server's clock. The handlers are split by
// topic (NetAPI_alliance.cpp); the table of NetAPI.cpp tells which reply goes where.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/net/NetOperations.h"
#include "Classes/net/chat/ChatOperations.h"

class NetAPI : public NetOperations, public ChatOperations {
 public:
  static NetAPI* shareInstance();
  static NetAPI* create(const std::string& pid, const std::string& mid);  // at every (re)build of the game
  static void destroyInstance();

  // --- Every reply comes in here
  void onHttpRequestCompleted(const HttpResponse& response) override;
  void ErrorDialog(const std::string& text);
  // Stops the game behind a dialog whose only way out is a fresh start. For an empty text the dialog has its
  // own.
  void haltGame(const std::string& text, int z);

  // --- Log-in, clock, heartbeat, idle players
  void sendGetUserInfo();
  void getUserInfoEnd(const Json::Value& reply);
  void setClock(int second);                     // as a server has just told it
  void timerStamp(float seconds);                // the one-second tick
  void stopClock();                              // until the next log-in
  void updatestatusBySp(bool unused, int isIn);  // isIn: server second of leaving the app, 0 = never left
  void handleStatus(const Json::Value& reply);
  void checkTimeOut();  // back in the foreground
  void timeOut();
  bool TimeOutDialog();  // true when the player has been idle for too long
  void postAllMsg() {}

  // --- Scripts
  void customRequest(const std::string& text);  // {"action": …, parameters}
  void registerScriptRequestHandler(int handler);
  void unregisterScriptRequestHandler();

  // --- Account look-ups
  Json::Value login();  // null when there was no answer
  std::string getUcid(const std::string& sid);
  std::string getUserIdByMid(const std::string& mid);
  void getUcidPay(const std::string& orderId);
  void getUcidPayWithNoParam();
  void onHttpRequestUC(const std::string& orderId, const HttpResponse& response);
  std::string getClientId() const;
  void callbackWithPayID(const std::string& text);

  // --- Replies: places and battles
  void intoAttack(const Json::Value& reply);
  void enterAllianceBase(const Json::Value& reply);
  void reloadAllianceBattle(const Json::Value& reply);
  void intoPlayer(const Json::Value& reply);
  // Nobody was found, or there is no answer: the player stays where he is.
  void endSearch(const std::string& search);
  void callbacktogetadvancereward(const Json::Value& reply);

  // --- Replies: alliance
  void handleAllianceCtrl(const Json::Value& reply);
  void handleAllicaneInfo(const Json::Value& reply);
  void handleJoinedAlliance(const Json::Value& reply);
  void handleLeaveAlliance();
  void createAllianceCallback(const Json::Value& reply);
  void initAllianceInfoMessageData(const Json::Value& reply);
  void isHaveNewMessage(const Json::Value& reply);
  void reloadAllianceRevengeList(const Json::Value& reply);
  void donateSoldier(const Json::Value& reply);
  void callBackToApplyForSoldier(const Json::Value& reply);
  void reloadAllianceBattleReport(const Json::Value& reply);
  void intoAllianceInstance(const Json::Value& reply);
  void requestexchangeFubenReward(const Json::Value& reply);

  // --- Replies: rankings, contests, arena
  void intoRankCtrl(const Json::Value& reply);
  void reloadAllianceRanking(const Json::Value& reply);
  void intoHallOfFame(const Json::Value& reply);
  void intoIndividual(const Json::Value& reply);
  void intoQualifying(const Json::Value& reply);
  void intoSchedule(const Json::Value& reply);
  void reLoadIndividualRewardData(const Json::Value& reply);
  void reLoadIndividualReward(const Json::Value& reply);
  void reloadAdvancedBattlefieldInfo(const Json::Value& reply);
  void intoArenaRankingInit(const Json::Value& reply);
  void intoArenaBaoMingInit(const Json::Value& reply);
  enum ArenaUpdate { kArenaNumber = 0, kArenaCoolDown = 1, kArenaReward = 2 };
  void intoArenaShuaXinUpdate(const Json::Value& reply, int kind);
  void reloadExpedition(const Json::Value& reply) {}

  // --- Replies: rewards and heroes
  void intoSignIn(const Json::Value& reply);
  void intoSignInBox(const Json::Value& reply);
  void intoChest(const Json::Value& reply);
  void requestCollectChest(const Json::Value& reply);
  void infoCDKEY(const Json::Value& reply);
  void infoSystemReward(const Json::Value& reply);
  void infoNewAward(const Json::Value& reply);
  void completeVipDailyReward(const Json::Value& reply);
  void reloadSmeltHero(const Json::Value& reply);
  void responseHeroVIP(const Json::Value& reply) {}
  void infoConsume(const Json::Value& reply) {}

  // --- Replies: notices, reports, account
  void initNoticeData(const Json::Value& reply);
  void initReportListData(const Json::Value& reply);
  void reportCallBack(const Json::Value& reply);
  void deleteAccountCallBack(const Json::Value& reply);
  // A copy of an object without its lists and nulls, at every depth.
  static Json::Value jsonToDictionary(const Json::Value& value);

 private:
  void onRequestCompleted(const Sent& sent, const HttpResponse& response) override;
  void onBlockingLost(const std::string& action) override;
  // Both return "" when the request has been answered, or else the key of the text that tells of the loss.
  std::string hear(const HttpResponse& response, const Sent& sent);
  std::string examine(const Json::Value& reply, const Sent& sent);
  void takeRefusal(int code, const std::string& reason, const Sent& sent);
  bool isStuckWithout(const std::string& action) const;
  void reloadWhenDue();
  bool searchIsAwaited(const std::string& search) const;
  void dispatch(const std::string& action, const Json::Value& reply);
  void checkClock(int second);                        // as a status has told it
  static Json::Value lookUp(const std::string& url);  // null when nothing came

  int lastStatusTime_ = 0;
  int64_t doubt_ = 0;       // seconds by which the last status has contradicted the clock, beyond belief
  bool loggingIn_ = false;  // the base waits for its log-in's answer
  std::string apart_;       // why a new log-in is due, as the server knows less than the game: a text's key
  bool errorLogSent_ = false;  // an unreadable reply has been reported, and none could be read since
  std::string ucOrderId_, ucPaidOrderId_;
  bool ucPayPending_ = false;
};
