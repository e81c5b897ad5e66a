#include "Classes/net/NetOperations.h"

void NetOperations::addProtectByInfo(const std::string& name, bool bought) {
  request("user.buyProtect", {{"name", name}, {"useGold", bought}});
}
void NetOperations::addOrderByInfo(const std::string& name, bool bought) {
  request("user.buyOrder", {{"name", name}, {"useGold", bought}});
}
void NetOperations::addMagicByInfo(const std::string& name, bool bought) {
  request("user.buyMagic", {{"name", name}, {"useGold", bought}});
}
