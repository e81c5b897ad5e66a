// Music and effects. A missing file or device is silence.
#pragma once

#include <string>

namespace engine {

class Audio {
 public:
  static Audio& shared();

  void playMusic(const std::string& file, bool loop = true);
  void stopMusic();
  void pauseMusic();
  void resumeMusic();
  bool isMusicPlaying() const;
  void setMusicVolume(float volume);  // 0 to 1; more means full

  void playEffect(const std::string& file);
  void setEffectsVolume(float volume);  // one for all effects, at once

  // What was asked for last, for tests without a device.
  const std::string& lastEffect() const { return lastEffect_; }
  const std::string& music() const { return music_; }
  float musicVolume() const { return musicVolume_; }
  float effectsVolume() const { return effectsVolume_; }

 private:
  std::string lastEffect_, music_;
  float musicVolume_ = 1, effectsVolume_ = 1;
};

}  // namespace engine
