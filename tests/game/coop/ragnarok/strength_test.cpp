#include <gmock/gmock.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/state/hero/hero.h"

namespace vyn {
namespace {

using testing::ElementsAre;

// The server's records don't all say that a hero is a super one.
TEST(GiantStrengthTest, ASuperHeroKeepsItsColourAndWhatIsBetter) {
  engine::files().setSearchFolders({engine::contentFolder()});
  const Ref<Hero> hero = Hero::from({{"partner_id", 1'000'000'001}, {"table_id", 9001001}});
  hero->setEquips({40, 10, 31, 0, 31, 50});
  const int color = hero->getColor();
  ragnarok::strengthen(*hero);
  EXPECT_THAT(hero->getEquips(), ElementsAre(40, 31, 31, 31, 31, 50));
  EXPECT_THAT(hero->getSkillLevel(), ElementsAre(100, 100, 80, 60, 0, 0));
  EXPECT_EQ(hero->getColor(), color);
  EXPECT_EQ(hero->getLevel(), 100);
  engine::endRun();
}

}  // namespace
}  // namespace vyn
