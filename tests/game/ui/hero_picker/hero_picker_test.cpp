#include "engine/device/sound.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/window.h"
#include "names/event.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using HeroPickerTest = VeteranTest;

TEST_F(HeroPickerTest, BothFiltersSaveTheMaskAndRefuseAnEmptyRow) {
  logIn();
  Value told;
  listen(event::HERO_FILTER, selfPlayer(),
         [&](const Event& event) { told = event["filterParams"]; });
  play("open hero_filter_wnd, pos_kuang_1, pos_kuang_2, pos_kuang_3, ok_btn");
  EXPECT_TRUE(isOpen("common_alert"));
  play("shut common_alert, pos_kuang_1, ok_btn");
  EXPECT_EQ(told, (Value{{"posFilter", "2|"}}));
  EXPECT_EQ(selfPlayer().sortType, 8191 - 256 - 128);

  play("open hero_filter, pos_kuang_2, pos_kuang_3, ok_btn");
  EXPECT_EQ(selfPlayer().sortType, 8191);
  play(
      "open hero_filter {\"checkAwaken\":1}, awaken_kuang_1, awaken_kuang_2, awaken_kuang_3, "
      "ok_btn");
  EXPECT_TRUE(isOpen("hero_filter"));
}

TEST_F(HeroPickerTest, TheMusicIsLowWhileAHeroSpeaks) {
  logIn();
  const auto volume = [] { return dynamic_cast<SilentSound&>(sound()).musicVolume; };
  HeroVoice& voice = model<HeroVoice>();
  std::string ended;
  voice.playHeroSound("a.ogg", 9, {voice, [&] { ended += "first"; }});
  voice.playHeroSound("b.ogg", 1.2, {voice, [&] { ended += "second"; }});
  passTime(1.4);
  EXPECT_FLOAT_EQ(volume(), 0.3f);
  passTime(1);
  EXPECT_EQ(volume(), 1);
  EXPECT_EQ(ended, "first");

  voice.playHeroSound("a.ogg", 9);
  voice.setNatureVolume(0);
  EXPECT_FLOAT_EQ(volume(), 0.3f);
  voice.stopHeroSound();
  EXPECT_EQ(volume(), 0);
}

}  // namespace
}  // namespace vyn
