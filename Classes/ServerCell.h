// One server in the list of the server choice: name, how busy it is, and the player's character there.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/TableView.h"

class DVLabel;

class ServerCell : public TableCell {
 public:
  static ServerCell* create(const Json::Value& server, const std::string& key) {
    return make<ServerCell>(server, key);
  }
  using Node::init;
  bool init(const Json::Value& server, const std::string& key);

  virtual std::string getServerKey() const { return key_; }
  void setHighLight();

 private:
  void addCharacter(const Json::Value& character);

  std::string key_;
  WeakPtr<Node> plain_[2], chosen_[2];  // background and sign
  WeakPtr<DVLabel> name_, noUser_;
};
