// A place to keep the own base for code that does not know DvGM. The game itself asks `currentBody`.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Singleton.h"

class PlayerBody;

class GameManager : public Object {
 public:
  static GameManager* shared() { return Singleton<GameManager>::get(); }

  PlayerBody* getPlayer() const;  // null once that base has gone
  void setPlayer(PlayerBody* body);

 private:
  WeakPtr<PlayerBody> player_;
};
