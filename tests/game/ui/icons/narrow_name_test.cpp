#include "game/ui/icons/narrow_name.h"

#include "base/tables/hero.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

TEST_F(GameTest, NoTwoHeroesShareAShortName) {
  std::map<std::string, std::string> owners;
  for (int hero : tables::hero->getWholeHeroes()) {
    const std::string& name = tables::hero->name(hero);
    const auto [owner, isNew] = owners.try_emplace(shortNameOf(name), name);
    EXPECT_TRUE(isNew) << name << " and " << owner->second << " are both " << owner->first;
  }
  EXPECT_GT(owners.size(), 20u);
}

}  // namespace
}  // namespace vyn
