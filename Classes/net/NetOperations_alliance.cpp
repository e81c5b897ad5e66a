#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetOperations.h"

void NetOperations::getAllianceInfoMessage() { request("alliance.getAllianceMsg"); }
void NetOperations::getAllianceInstance() { request("active.getA233Details"); }
void NetOperations::getAllianceBattle() { request("active.getA245Details"); }
void NetOperations::getalliancebaseInfo() { request("alliance.initAllianceBasement"); }

void NetOperations::requestSignUpFuben(const Json::Value& reply) {
  if (json::boolAt(reply, "d", "flag"))
    getAllianceInstance();
  else
    toast("AllianceIns_POError");
}
