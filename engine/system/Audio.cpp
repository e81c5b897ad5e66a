#include "engine/system/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr int kChannels = 32;
// Music and a battle's effects sound at once: at full volume their sum would be cut off.
constexpr float kHeadroom = 0.4f;

float clampVolume(float volume) { return volume > 1 ? 1 : volume > 0 ? volume : 0; }  // not-a-number is 0
int mixerVolume(float volume) { return static_cast<int>(volume * kHeadroom * MIX_MAX_VOLUME + 0.5f); }

bool openDevice() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0) return true;
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return false;
}

// The mixer does not tell which device it has opened: it is the only one that plays.
SDL_AudioDeviceID playingDevice() {
  constexpr SDL_AudioDeviceID kLast = 16;
  for (SDL_AudioDeviceID device = 1; device <= kLast; ++device)
    if (SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING) return device;
  return 0;
}

}  // namespace

// Lives as long as the process: the mixer's thread reads the effects until the very end.
Audio& Audio::shared() {
  static Audio* audio = new Audio;
  return *audio;
}

Audio::Audio() {
  open_ = openDevice();
  if (!open_) {
    warn("no sound device: %s", SDL_GetError());
    // Silence, but music still runs and ends in its time.
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    open_ = openDevice();
  }
  if (!open_) return;
  device_ = playingDevice();
  Mix_AllocateChannels(kChannels);
}

void Audio::setResting(bool resting) {
  if (device_ != 0) SDL_PauseAudioDevice(device_, resting);
}

void Audio::playMusic(const std::string& file, bool loop) {
  stopMusic();
  music_ = file;
  const std::string path = Files::shared().fullPath(file);
  if (path.empty()) return warn("no music %s", file.c_str());
  if (!open_) return;
  playing_ = Mix_LoadMUS(path.c_str());
  if (!playing_ || Mix_PlayMusic(playing_, loop ? -1 : 1) != 0)
    warn("cannot play %s: %s", path.c_str(), Mix_GetError());
  Mix_VolumeMusic(mixerVolume(musicVolume_));
}

void Audio::stopMusic() {
  music_.clear();
  if (!playing_) return;
  Mix_HaltMusic();
  Mix_FreeMusic(playing_);
  playing_ = nullptr;
}

void Audio::pauseMusic() {
  if (playing_) Mix_PauseMusic();
}

void Audio::resumeMusic() {
  if (playing_) Mix_ResumeMusic();
}

bool Audio::isMusicPlaying() const { return playing_ && Mix_PlayingMusic() && !Mix_PausedMusic(); }

void Audio::setMusicVolume(float volume) {
  musicVolume_ = clampVolume(volume);
  if (open_) Mix_VolumeMusic(mixerVolume(musicVolume_));
}

Mix_Chunk* Audio::effect(const std::string& file) {
  const std::string path = Files::shared().fullPath(file);
  if (path.empty()) {
    warn("no effect %s", file.c_str());
    return nullptr;
  }
  Mix_Chunk*& chunk = effects_[path];
  if (chunk) return chunk;
  chunk = Mix_LoadWAV(path.c_str());
  if (!chunk) warn("cannot play %s: %s", path.c_str(), Mix_GetError());
  return chunk;
}

void Audio::playEffect(const std::string& file) {
  lastEffect_ = file;
  if (!open_) return;
  if (Mix_Chunk* chunk = effect(file)) Mix_PlayChannel(-1, chunk, 0);  // more than the channels: not heard
}

void Audio::setEffectsVolume(float volume) {
  effectsVolume_ = clampVolume(volume);
  if (open_) Mix_Volume(-1, mixerVolume(effectsVolume_));
}

}  // namespace engine
