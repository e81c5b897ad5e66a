// Music and effects, unheard.
#include "engine/system/Audio.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>
#include <stdlib.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "tests/support/TempFolder.h"

using namespace engine;

namespace {

// A sound file of silent frames of 26 ms each, MPEG 1 layer III at 128 kbit/s.
std::string mp3(int frames) {
  // At 128 kbit/s 26 ms come to about 417 bytes, header included. The length must fit, as the
  // decoder looks for the next header right behind it.
  std::string frame("\xFF\xFB\x90\x00", 4);
  frame.resize(417);
  std::string bytes;
  for (int i = 0; i < frames; ++i) bytes += frame;
  return bytes;
}

// Written on SDL's audio thread and read by the test, hence atomic.
std::atomic<int> mixed, ends;  // bytes of sound so far; how often music has ended

// Gives up after 20000 sleeps of a millisecond, so silence fails the test instead of hanging it.
void await(const std::atomic<int>& count, int least) {
  for (int patience = 20000; count < least && patience > 0; --patience)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_GE(count, least);
}

}  // namespace

TEST(Audio, MusicRunsPausesAndEndsWithoutADevice) {
  const support::TempFolder folder;
  folder.put("Music/main.mp3", mp3(20));
  folder.put("Music/broken.mp3", "this is no music");
  Files::shared().setPackagedDirectory(folder.path());
  // SDL reads this variable when its audio starts, so it is set first. An unknown driver makes
  // opening a device fail, and the music must keep its time even so.
  setenv("SDL_AUDIODRIVER", "no-such-device", 1);
  Audio& audio = Audio::shared();
  EXPECT_FALSE(audio.isMusicPlaying());
  audio.setMusicVolume(2);
  EXPECT_EQ(audio.musicVolume(), 1);

  Mix_SetPostMix([](void*, Uint8*, int bytes) { mixed += bytes; }, nullptr);
  Mix_HookMusicFinished([] { ++ends; });
  constexpr int kBytesASecond = 44100 * 4;
  audio.playMusic("Music/main.mp3");
  EXPECT_TRUE(audio.isMusicPlaying());
  // The file lasts about half a second (20 x 26 ms), so after a whole second of sound the music
  // can only still be playing because it began again.
  await(mixed, mixed + kBytesASecond);
  EXPECT_TRUE(audio.isMusicPlaying()) << "looped";
  audio.pauseMusic();
  EXPECT_FALSE(audio.isMusicPlaying());
  audio.resumeMusic();
  EXPECT_TRUE(audio.isMusicPlaying());

  audio.setResting(true);
  const int before = mixed;
  // In 200 ms a running device would mix about 35000 bytes.
  std::this_thread::sleep_for(std::chrono::milliseconds(200));
  EXPECT_EQ(mixed, before) << "the device rests";
  audio.setResting(false);
  await(mixed, before + 1);

  audio.stopMusic();
  // Stopping music calls the hook as well, so the count is cleared after the stop; only the
  // natural end is awaited.
  ends = 0;
  audio.playMusic("Music/main.mp3", false);
  await(ends, 1);
  EXPECT_FALSE(audio.isMusicPlaying()) << "played once";

  for (const char* silent : {"Music/missing.mp3", "Music/broken.mp3"}) {
    audio.playMusic(silent);
    EXPECT_FALSE(audio.isMusicPlaying());
  }
  audio.stopMusic();
  // Resuming must not bring back music that was stopped.
  audio.resumeMusic();
  EXPECT_FALSE(audio.isMusicPlaying());
}

TEST(Audio, EffectsAreDecodedOnceAndMayBeMissing) {
  const support::TempFolder folder;
  folder.put("Music/Button.mp3", mp3(5));
  Files::shared().setPackagedDirectory(folder.path());
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Audio& audio = Audio::shared();
  int complaints = 0;
  watchLog([&](const std::string&) { ++complaints; });
  audio.setEffectsVolume(-1);
  EXPECT_EQ(audio.effectsVolume(), 0);
  for (int i = 0; i < 100; ++i) audio.playEffect("Music/Button.mp3");  // more than there are channels
  // Running out of channels is no error and logs nothing.
  EXPECT_EQ(complaints, 0);
  audio.playEffect("Music/missing.mp3");
  EXPECT_EQ(complaints, 1);
  // The name is noted even when the file can't be played.
  EXPECT_EQ(audio.lastEffect(), "Music/missing.mp3");
  folder.put("Music/missing.mp3", mp3(5));
  // A failed load is not kept as a result: the file is looked for again.
  audio.playEffect("Music/missing.mp3");
  EXPECT_EQ(complaints, 1) << "it has come with an update meanwhile";
  // The watcher refers to a local counter and has to go before the test returns.
  watchLog(nullptr);
}
