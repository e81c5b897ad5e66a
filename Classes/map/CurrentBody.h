// Which base is meant. "Own" is the player's; the other one is the alliance base, the alliance war map or the
// enemy's, whichever is loaded. Every answer may be null.
#pragma once

class BaseBody;
class DVBuffInfo;
class DVBuildingSystem;
class DVWorkerSystem;
class ItemConfig;
class NetAccount;
class SoldierConfig;

BaseBody* currentBody(bool isPlayer);
BaseBody* shownBody();  // the one on screen
DVWorkerSystem* shownWorkers();

NetAccount* currentAccount(bool isPlayer);
ItemConfig* currentItemConfig(bool isPlayer);
SoldierConfig* currentSoldierConfig(bool isPlayer);
DVBuffInfo* currentBuffInfo(bool isPlayer);
DVBuildingSystem* currentBuildingSystem(bool isPlayer);

inline NetAccount* ownAccount() { return currentAccount(true); }
NetAccount* shownAccount();
bool ownBaseIsShown();
inline SoldierConfig* shownSoldierConfig() { return currentSoldierConfig(ownBaseIsShown()); }
inline DVBuildingSystem* shownBuildingSystem() { return currentBuildingSystem(ownBaseIsShown()); }
