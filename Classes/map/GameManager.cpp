/*
 * Keeps the base by weak pointer, so storing it doesn't prolong its life.
 */
#include "Classes/map/GameManager.h"

#include "Classes/map/PlayerBody.h"

PlayerBody* GameManager::getPlayer() const { return player_; }
void GameManager::setPlayer(PlayerBody* body) { player_ = body; }
