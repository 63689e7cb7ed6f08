#include "game/state/hero/standards/hero_standard.h"

#include <gmock/gmock.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/hero/hero.h"
#include "names/AwakeTwiceStage.h"

namespace vyn {
namespace {

using testing::ElementsAre;

class HeroStandardTest : public testing::Test {
 protected:
  // Wren can awaken twice and Pip never.
  static constexpr int wren = 10001001, awakenedWren = 11001001, pip = 10001004;
  HeroStandardTest() { engine::files().setSearchFolders({engine::contentFolder()}); }
  ~HeroStandardTest() override { engine::endRun(); }
  static Ref<Hero> hero(int tableID, Value record = {}) {
    return Hero::from(record.set("partner_id", 1).set("table_id", tableID).set("star", 2));
  }
};

TEST_F(HeroStandardTest, SkillsAndGearFollowHowFarAHeroHasAwoken) {
  const Ref<Hero> plain = hero(pip), awakened = hero(awakenedWren), twice = hero(awakenedWren);
  twice->setAwakeTwiceStage(AwakeTwiceStage::COMPLETE);
  HeroStandard{.star = 5}.applyToAll(std::vector{plain, awakened, twice});
  EXPECT_THAT(plain->getSkillLevel(), ElementsAre(100, 100, 90, 80, 0, 0));
  EXPECT_THAT(awakened->getSkillLevel(), ElementsAre(100, 100, 90, 80, 70, 0));
  EXPECT_THAT(twice->getSkillLevel(), ElementsAre(100, 100, 90, 80, 70, 80));
  EXPECT_THAT(plain->getEquips(), ElementsAre(0, 1, 1, 1, 1, 1));
  EXPECT_THAT(awakened->getEquips(), ElementsAre(1, 1, 1, 1, 1, 1));
  EXPECT_EQ(std::tuple(plain->getLevel(), plain->getColor(), plain->getStar()),
            std::tuple(100, 16, 5));
}

TEST_F(HeroStandardTest, HeroesAwakenIfPossibleAndKeepBetterSkills) {
  const HeroStandard standard{.first = HeroStandard::IfPossible,
                              .second = HeroStandard::IfPossible,
                              .includesSkillExtra = true,
                              .keepsBetterSkills = true};
  const Ref<Hero> own = hero(wren, {{"lev", 60}, {"color", 4}});
  own->setSkillLevel(1, 120);
  own->setSkillLevel(2, 3);
  standard.apply(*own);
  EXPECT_EQ(own->getTableID(), awakenedWren);
  EXPECT_THAT(own->getSkillLevel(), ElementsAre(120, 100, 80, 60, 40, 40));
  const Ref<Hero> other = hero(pip, {{"lev", 60}});
  standard.apply(*other);
  EXPECT_THAT(other->getSkillLevel(), ElementsAre(100, 100, 80, 60, 0, 0));
}

TEST_F(HeroStandardTest, AnEventMayResetEverything) {
  const Ref<Hero> guest = hero(awakenedWren);
  HeroStandard{.rows = {{{}, {30, 30, 30, 30, 0, 0}, {0, 0, 0, 0, 0, 0}}},
               .level = 30,
               .color = 2,
               .first = HeroStandard::Never,
               .enchanting = HeroStandard::None,
               .includesSkillExtra = true}
      .apply(*guest);
  EXPECT_EQ(guest->getTableID(), wren);
  EXPECT_THAT(guest->getSkillLevel(), ElementsAre(30, 30, 0, 0, 0, 0));
  EXPECT_THAT(guest->getEquips(), ElementsAre(0, 0, 0, 0, 0, 0));
  EXPECT_THAT(guest->getFumoLevels(), ElementsAre(0, 0, 0, 0, 0, 0));
}

}  // namespace
}  // namespace vyn
