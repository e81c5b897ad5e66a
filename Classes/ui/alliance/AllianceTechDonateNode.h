// The donations tab: metal, oil, gold or merit for the alliance, contribution for the giver.
#pragma once

#include <json/value.h>

#include <map>

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/TableView.h"

// How often the player has given, and may give, by the server's type 1 to 4.
class AllianceTechDonateInfo : public Object {
 public:
  using Counts = std::map<int, int>;
  static AllianceTechDonateInfo* shareInstance();
  virtual bool init() { return true; }
  void read(const Json::Value& donations);  // "3-5" for each type; a maximum of 0 is none

  PROPERTY(Counts, AllianceDonateDict, {})
  PROPERTY(Counts, AllianceMaxDonateDict, {})
  PROPERTY(Counts, AllianceDonateNumDict, {})

  int& done(int typeId) { return AllianceDonateDict_[typeId]; }
  int most(int typeId) { return AllianceMaxDonateDict_[typeId]; }
};

enum DonationType { kDonateRa, kDonateRb, kDonateGold, kDonateCredit, kDonationTypes };

// The price of `count` more units after `done`; each is dearer than the one before. At most the largest int.
int donationPrice(int type, int done, int count);

class AllianceTechDonateNode : public Node {
 public:
  static AllianceTechDonateNode* createWithData(const Json::Value& alliance);
  bool initWithData(const Json::Value& alliance);
  PROPERTY(Json::Value, ServerData, Json::Value())
  void refresh();

 private:
  void fillRow(TableCell* row, int type);

  WeakPtr<Label> contribution_;
};

class AllianceTechDonateCell : public Node {
 public:
  explicit AllianceTechDonateCell(AllianceTechDonateNode* page) : page_(page) {}
  bool initWithIndex(int type);

  int getCtvByDonateNum(int count) const { return gain("ctv", count); }
  int getDonateValuebyDonateNum(int count) const { return gain("csv", count); }
  int getDonateRealNumByDonateNum(int count, int type) const { return donationPrice(type, done(), count); }
  bool checkIsResEnough(int type);  // and colours the price

  void menuUp(Node* sender);
  void menuDown(Node* sender);
  void donate(Node* sender);
  void resetAllValue() { setCount(1); }

 private:
  int gain(const char* key, int count) const;
  int& done() const { return AllianceTechDonateInfo::shareInstance()->done(type_ + 1); }
  int most() const { return AllianceTechDonateInfo::shareInstance()->most(type_ + 1); }
  int price() const { return getDonateRealNumByDonateNum(count_, type_); }
  void setCount(int count);
  bool mayDonate();

  WeakPtr<AllianceTechDonateNode> page_;
  int type_ = kDonateRa, count_ = 1;
  WeakPtr<Label> countLabel_, doneLabel_, ctvLabel_, csvLabel_, priceLabel_;
};
