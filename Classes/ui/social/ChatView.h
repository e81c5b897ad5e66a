// The panel that slides in from the left in the own base: world chat, alliance chat and the alliance's events
// (ChatView_alliance.cpp). The connection to the chat server lasts as long as it does.
#pragma once

#include <json/value.h>

#include <deque>
#include <string>

#include "Classes/STL/TabRow.h"
#include "Classes/core/Prelude.h"
#include "Classes/ui/social/ChatMessage.h"
#include "engine/nodes/EditBox.h"

class AllianceInfoMessageCell;
class NetAccount;
class PlayerPopup;

class ChatView : public Layer, public TableSource, public TableDelegate, public EditDelegate {
 public:
  using Lines = std::deque<RefPtr<ChatMessage>>;  // the oldest first

  static ChatView* creatChatView();  // null away from the own base
  static ChatView* sharedChat();
  static bool getChat() { return sharedChat() != nullptr; }
  static void cancelAllSelectors();  // no more lines are taken
  ChatView();
  ~ChatView() override;
  bool init() override;

  PROPERTY(Json::Value, ShieldJson, Json::Value())  // muted senders: id → since when
  PROPERTY(std::string, WorldChannel, "")
  PROPERTY(std::string, AllianceChannel, "")
  PROPERTY(bool, IsSwitchForChat, true)
  PROPERTY(std::string, WorldChatSwitch, "")  // "off": nothing can be sent there
  PROPERTY(std::string, AllianceChatSwitch, "")
  const Lines& getWorldChatArray() const { return worldLines_; }
  const Lines& getAllianceChatArray() const { return allianceLines_; }
  const std::vector<RefPtr<AllianceInfoMessageCell>>& getAllianceInfoArray() const { return events_; }

  void pushView();
  void popView();
  void setPromptVisible(bool shown);  // only while it is closed
  void refreshLevel();
  void shieldwithJson();  // forgets whoever was muted more than three minutes ago
  void buildAlliance();
  static int getLineCount(const std::string& text);

  void changeAlliance(int left);                   // for the own one; 0 = there was none
  void refreshAllianceInfoMessage();               // from the reply that DvGM keeps
  void refreshWithJson(const Json::Value& reply);  // of a donation

  bool isWindow() const override { return open_; }
  bool touchBegan(Touch* touch) override;
  int rowCount(TableView* table) override;
  Size rowSize(TableView* table, int row) override;
  TableCell* row(TableView* table, int row) override;
  void rowTouched(TableView* table, TableCell* cell) override;
  void editReturned(EditBox* box) override { sendMsg(); }

 private:
  enum Tab { kWorld, kAlliance, kEvents };
  static constexpr size_t kMostRows = 50;

  void addHandle();
  void addControls();
  void slide(bool open);
  void showTab(int tab);
  void showHeading();
  void reloadInPlace();
  void showHelpInfo();
  void enterAlliance();

  ChatMessage* lineAt(int row) const;
  void loadDataFromChatPool();
  void readWaiting();
  void sendMsg();
  void isSendOn() { maySend_ = true; }
  void doShield();
  void reportPeopleWihtMessage();
  void dovisit();

  void refreshBut();
  void setEnable() { mayRefresh_ = true; }

  std::deque<std::string> waiting_;  // received, not yet read
  Lines worldLines_, allianceLines_;
  std::vector<RefPtr<AllianceInfoMessageCell>> events_;
  RefPtr<ChatMessage> selectedLine_;
  int selectedId_ = -1;
  int leftAlliance_ = 0;        // whose last lines may still be on their way
  RefPtr<NetAccount> account_;  // kept for the log-out, which may come after the own base has gone
  bool open_ = false, maySend_ = true, mayRefresh_ = true;

  TabRow tabs_;
  RefPtr<Node> top_, heading_, prompt_, noAlliance_;
  RefPtr<Node> openButton_, closeButton_, sendButton_, helpButton_, allianceButton_, refreshButton_;
  RefPtr<EditBox> input_;
  RefPtr<TableView> table_;
  WeakPtr<PlayerPopup> popup_;
};
