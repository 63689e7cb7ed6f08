#include "base/windows/music.h"

#include "base/storage/settings.h"
#include "base/text/format.h"
#include "engine/device/sound.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

struct MusicTest : GameTest {
  MusicTest() {
    db::setFolder(db::inMemory);
    db::init();
  }
  static std::string heard() {
    const auto& speakers = dynamic_cast<SilentSound&>(sound());
    const std::string file = speakers.music.substr(speakers.music.find('/') + 1);
    return file.substr(0, file.find('.')) + format(" %.1f", speakers.musicVolume);
  }
  const Ref<Node> fair = make<Node>(), fight = make<Node>(), show = make<Node>();
};

TEST_F(MusicTest, WhatLiesBelowIsHeardAgainAsLoudAsItWas) {
  playMusic(*fair, "dorm_bg_music");
  playMusic(*fight, "battle_bg_music_1");
  setMusicVolume(*fight, 0.5f);
  setMusicVolume(*fair, 0.8f);  // isn't heard now
  EXPECT_EQ(heard(), "battle_bg_music_1 0.5");
  lowerMusic(0.2f);
  EXPECT_EQ(heard(), "battle_bg_music_1 0.1");
  lowerMusic(1);
  endMusic(*show);  // has none
  endMusic(*fight);
  EXPECT_EQ(heard(), "dorm_bg_music 0.8");
  endMusic(*fair);
  EXPECT_EQ(heard(), "home_bg_music 1.0");
}

TEST_F(MusicTest, OneThatClosesBelowAnotherIsNotMissed) {
  playMusic(*fair, "dorm_bg_music");
  playMusic(*fight, "battle_bg_music_1");
  endMusic(*fair);
  playMusic(*show, "dorm_bg_music");
  playMusic(*fight, "boss_bg_music");  // still lies below
  endMusic(*show);
  EXPECT_EQ(heard(), "boss_bg_music 1.0");
  stopMusic(*fight);
  playThemeOfHome();
  EXPECT_EQ(heard(), " 1.0");
  endMusic(*fight);
  EXPECT_EQ(heard(), "home_bg_music 1.0");
}

TEST_F(MusicTest, WhatIsSwitchedOffStaysSilent) {
  db::record<Settings>().setBakgroundMusic(false);
  playMusic(*fair, "dorm_bg_music");
  setMusicVolume(*fair, 0.5f);
  lowerMusic(0.3f);
  lowerMusic(1);
  EXPECT_EQ(heard(), "dorm_bg_music 0.0");
}

}  // namespace
}  // namespace vyn
