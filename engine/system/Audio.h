// Music and effects. A missing file or device is silence.
#pragma once

#include <map>
#include <string>

struct Mix_Chunk;
struct _Mix_Music;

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

  // The device itself, with all that sounds; one that cannot rest goes on in silence.
  void setResting(bool resting);

  void playEffect(const std::string& file);
  void setEffectsVolume(float volume);  // one for all effects, at once

  // What was asked for last, for tests without a device.
  const std::string& lastEffect() const { return lastEffect_; }
  const std::string& music() const { return music_; }
  float musicVolume() const { return musicVolume_; }
  float effectsVolume() const { return effectsVolume_; }

 private:
  Audio();
  Mix_Chunk* effect(const std::string& file);

  bool open_ = false;
  unsigned device_ = 0;  // 0 when it is not known
  _Mix_Music* playing_ = nullptr;
  std::map<std::string, Mix_Chunk*> effects_;  // decoded, by full path
  std::string lastEffect_, music_;
  float musicVolume_ = 1, effectsVolume_ = 1;
};

}  // namespace engine
