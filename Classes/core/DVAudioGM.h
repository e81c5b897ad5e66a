// The game's one way to sound: music and effects from "Music/", the player's switches, and a brake on effects
// that battles would repeat too often.
#pragma once

#include <map>
#include <set>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

class DVAudioGM : public Object {
 public:
  static DVAudioGM* sharedEngine();
  void init();

  PROPERTY(bool, IsOnMusic, true)
  PROPERTY(bool, IsOnEffect, true)

  void playEffectMd(const std::string& name, float volume, bool throttled = false, float coolDown = 0);
  void playOnceEffect(const std::string& name, float volume);
  void playBackgroundMd(const std::string& name, float volume);
  void stopBackgroundMd();
  bool isPlayBackgroundMd() const;
  void starSchedule();
  void endSchedule();

 private:
  void coolDown();
  void clearOnce();

  std::map<std::string, float> coolDowns_;
  std::set<std::string> once_;
};

// Plays an effect once, at the volume that most effects have.
void playSound(const std::string& name, float volume = 0.7f);
