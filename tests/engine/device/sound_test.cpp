#include "engine/device/sound.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>
#include <filesystem>
#include <thread>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

// The real speakers, on a device that swallows what it is given.
class SoundTest : public testing::Test {
 protected:
  void SetUp() override {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    folder =
        (std::filesystem::temp_directory_path() / ("sound" + std::to_string(getpid()))).string() +
        "/";
    files().setSearchFolders({folder});
    ASSERT_TRUE(writeFile(folder + "short.wav", wave(0.05)));
    ASSERT_TRUE(writeFile(folder + "long.wav", wave(120)));
    ASSERT_TRUE(writeFile(folder + "broken.wav", "RIFF"));
    setSound(openSpeakers());
  }
  void TearDown() override {
    endRun();
    std::filesystem::remove_all(folder);
  }
  static std::string wave(double seconds) {
    auto samples = static_cast<uint32_t>(seconds * 8000);
    std::string bytes = "RIFF....WAVEfmt ";
    auto put = [&](uint32_t number, int size) {
      for (int i = 0; i < size; ++i) bytes += static_cast<char>(number >> (8 * i));
    };
    put(16, 4), put(1, 2), put(1, 2), put(8000, 4), put(8000, 4), put(1, 2), put(8, 2);
    bytes += "data";
    put(samples, 4);
    return bytes + std::string(samples, '\x80');
  }
  // Lets frames pass until it is so. Returns false after a time-out.
  static bool soon(const std::function<bool()>& isSo, double seconds = 20) {
    for (int i = 0; i < seconds * 100 && !isSo(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      director().advance(0.01);
    }
    return isSo();
  }
  static auto sounding(int count) {
    return [count] { return Mix_Playing(-1) == count; };
  }

  std::string folder;
};

TEST_F(SoundTest, SoundsAreStoppedByTheirHandle) {
  int first = sound().play("long.wav");
  int second = sound().play("long.wav", true);
  int unheard = sound().play("long.wav");
  sound().stop(unheard);  // before its file was read
  EXPECT_TRUE(soon(sounding(2)));
  sound().stop(first);
  EXPECT_TRUE(sounding(1)());
  const int third = sound().play("short.wav", true);  // takes the free channel
  EXPECT_TRUE(soon(sounding(2)));
  sound().stop(first);
  EXPECT_TRUE(sounding(2)());
  sound().stop(third);
  sound().play("short.wav");  // ends by itself
  EXPECT_TRUE(soon(sounding(1)));
  sound().pause();
  EXPECT_EQ(Mix_Paused(-1), 1);
  sound().resume();
  sound().stop(second);
  EXPECT_TRUE(sounding(0)());
}

TEST_F(SoundTest, TheLastMusicAskedForPlays) {
  sound().playMusic("long.wav");
  sound().playMusic("short.wav", false);
  EXPECT_TRUE(sound().isMusicPlaying());
  EXPECT_TRUE(soon([] { return !sound().isMusicPlaying(); }));
  sound().playMusic("short.wav", true, 0.01);
  EXPECT_FALSE(soon([] { return !sound().isMusicPlaying(); }, 0.2));  // it goes round
  sound().stopMusic();
  EXPECT_FALSE(sound().isMusicPlaying());
}

TEST_F(SoundTest, ALoopingPieceResumesWhereItWasLeft) {
  files().setSearchFolders({folder, "content/sound/"});
  const auto place = [] { return Mix_GetMusicPosition(nullptr); };
  sound().playMusic("wake.ogg");
  ASSERT_TRUE(soon([&] { return place() > 0.1; }));
  sound().playMusic("wake.ogg");  // plays on
  sound().playMusic("long.wav");
  sound().playMusic("wake.ogg");  // before the other was read
  EXPECT_FALSE(soon([] { return Mix_FadingMusic() != MIX_NO_FADING; }, 0.3));
  const double left = place();
  EXPECT_GT(left, 0.1);
  sound().playMusic("short.wav", false);
  ASSERT_TRUE(soon([] { return !sound().isMusicPlaying(); }));
  sound().playMusic("wake.ogg");
  ASSERT_TRUE(soon([] { return Mix_PlayingMusic() != 0; }));
  EXPECT_GE(place(), left);
}

TEST_F(SoundTest, TheSameSoundStartsOnceAtATime) {
  for (int i = 0; i < 3; ++i) sound().play("long.wav");
  ASSERT_TRUE(soon(sounding(1)));
  sound().play("long.wav");
  EXPECT_TRUE(sounding(1)());
  director().advance(0.1);
  sound().play("long.wav");
  EXPECT_TRUE(sounding(2)());
}

TEST_F(SoundTest, SpeakersAreLookedForAgainWhenThePlayerComesBack) {
  setSound(nullptr);
  setenv("SDL_AUDIODRIVER", "none", 1);
  testing::internal::CaptureStderr();
  setSound(openSpeakers());
  EXPECT_NE(testing::internal::GetCapturedStderr().find("can't open an audio device"),
            std::string::npos);
  sound().playMusic("long.wav");
  sound().resume();  // still none
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  sound().resume();
  EXPECT_TRUE(soon([] { return Mix_PlayingMusic() != 0; }));
}

TEST_F(SoundTest, AMissingOrBrokenFileIsReportedOnce) {
  int before = errorCount();
  testing::internal::CaptureStderr();
  for (int i = 0; i < 3; ++i) sound().play("nowhere.wav");
  EXPECT_EQ(errorCount(), before + 1);
  sound().play("broken.wav");
  EXPECT_TRUE(soon([&] { return errorCount() == before + 2; }));
  EXPECT_NE(testing::internal::GetCapturedStderr().find("broken.wav: the sound can't be decoded"),
            std::string::npos);
}

}  // namespace
}  // namespace engine
