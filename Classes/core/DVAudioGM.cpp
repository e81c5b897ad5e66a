/*
 * Plays music and effects as far as the player's two switches allow. Throttled effects leave a
 * cool-down in coolDowns_ and playOnceEffect() leaves names in once_; coolDown() and clearOnce()
 * release them again. Both run only between starSchedule() and endSchedule(), so outside that span
 * a name held back stays silent.
 */
#include "Classes/core/DVAudioGM.h"

#include "Classes/core/SettingKeys.h"
#include "engine/base/Singleton.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"

DVAudioGM* DVAudioGM::sharedEngine() { return Singleton<DVAudioGM>::get(); }

void DVAudioGM::init() {
  const Settings& settings = Settings::shared();
  if (!settings.getBool(setting::kFirstRun))
    return;  // both on until the first launch has written the switches
  setIsOnMusic(settings.getBool(setting::kMusic));
  setIsOnEffect(settings.getBool(setting::kEffects));
}

void DVAudioGM::playEffectMd(const std::string& name, float volume, bool throttled, float coolDown) {
  if (!getIsOnEffect()) return;
  if (throttled) {
    const auto found = coolDowns_.find(name);
    // A blocked request does not renew the cool-down, so an effect asked for constantly still
    // returns when its time is up.
    if (found != coolDowns_.end() && found->second > 0) return;
    coolDowns_[name] = coolDown;
  }
  Audio::shared().playEffect("Music/" + name);
  Audio::shared().setEffectsVolume(volume);
}

void DVAudioGM::playOnceEffect(const std::string& name, float volume) {
  // insert() tells whether the name is new. The switch is asked first, so a muted effect does not
  // use up its turn.
  if (!getIsOnEffect() || !once_.insert(name).second) return;
  Audio::shared().playEffect("Music/" + name);
  Audio::shared().setEffectsVolume(volume);
}

void DVAudioGM::playBackgroundMd(const std::string& name, float volume) {
  if (!getIsOnMusic()) return;
  Audio::shared().playMusic("Music/" + name);
  Audio::shared().setMusicVolume(volume);
}

void DVAudioGM::stopBackgroundMd() { Audio::shared().stopMusic(); }
bool DVAudioGM::isPlayBackgroundMd() const { return Audio::shared().isMusicPlaying(); }

void DVAudioGM::starSchedule() {
  Scheduler::shared().unschedule(call(this, &DVAudioGM::coolDown));
  Scheduler::shared().schedule(call(this, &DVAudioGM::coolDown), 0.1f);
  Scheduler::shared().schedule(call(this, &DVAudioGM::clearOnce), 0.3f);
}

void DVAudioGM::endSchedule() {
  Scheduler::shared().unschedule(call(this, &DVAudioGM::coolDown));
  Scheduler::shared().unschedule(call(this, &DVAudioGM::clearOnce));
}

void DVAudioGM::coolDown() {
  // A fixed step in double precision, kept as a float: how many ticks a cool-down lasts depends on it.
  for (auto& [name, left] : coolDowns_) left = static_cast<float>(left - 0.1);
}

// "Once" therefore means once between two of these calls, 0.3 seconds apart.
void DVAudioGM::clearOnce() { once_.clear(); }

void playSound(const std::string& name, float volume) {
  DVAudioGM::sharedEngine()->playEffectMd(name, volume);
}
