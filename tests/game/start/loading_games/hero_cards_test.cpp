#include "game/start/loading_games/hero_cards.h"

#include "base/storage/database.h"
#include "engine/device/sound.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using HeroCardsTest = GameTest;

// An update runs before the records are open.
TEST_F(HeroCardsTest, TheirMusicIsSilentWhereItIsSwitchedOff) {
  db::setFolder(freshTestFolder());
  db::openUserDefaults().run(
      "CREATE TABLE settings (id INT, backgroundMusicOn INT); INSERT INTO settings VALUES (0, 0)");
  const Ref<HeroCards> cards = make<HeroCards>();
  cards->play();
  const auto& speakers = dynamic_cast<const SilentSound&>(sound());
  EXPECT_EQ(speakers.music, "sound/loading.ogg");
  EXPECT_EQ(speakers.musicVolume, 0);
}

}  // namespace
}  // namespace vyn
