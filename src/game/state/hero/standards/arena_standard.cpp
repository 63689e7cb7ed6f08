#include "game/state/hero/standards/arena_standard.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/standards/hero_standard.h"

namespace vyn {
namespace {

HeroStandard regionStandard(HeroStandard standard) {
  standard.level = static_cast<int>(tables::misc->regionHeroLevel);
  standard.color = static_cast<int>(tables::misc->regionHeroColor);
  standard.resetsTraining = true;
  return standard;
}

HeroStandard awakenedStandard() {
  return regionStandard({.first = HeroStandard::IfPossible, .second = HeroStandard::IfPossible});
}

}  // namespace

void formatAcademyArenaHero(Hero& hero) {
  const bool isSuper = isSuperHero(hero.getTableID());
  HeroStandard{.rows = {},
               .color = isSuper ? 1 : MAX_HERO_COLOR,
               .star = std::max(hero.getStar(), isSuper ? SUPER_HERO_TOTAL_STARS : 3),
               .first = HeroStandard::IfPossible,
               .enchanting = HeroStandard::Kept}
      .apply(hero);
}

void formatRegionArenaHeros(const std::vector<Ref<Hero>>& heroes) {
  const HeroStandard standard =
      regionStandard({.second = HeroStandard::Never, .enchanting = HeroStandard::None});
  for (const Ref<Hero>& hero : heroes) {
    if (!isSuperHero(hero->getTableID())) {
      standard.apply(*hero);
      continue;
    }
    hero->setColor(1);
    hero->setFumoLevels(std::vector<int>(MAX_ITEM_NUM, 0));
    hero->setInscriptItems({});
  }
}

void formatRegionArenaHerosAwake(const std::vector<Ref<Hero>>& heroes) {
  for (const Ref<Hero>& hero : heroes) {
    hero->populate(hero->toParams());
    awakenedStandard().apply(*hero);
  }
}

void formatRegionArenaPets(const std::vector<Ref<Pet>>& pets) {
  regionStandard({}).applyToAll(pets);
}

void formatRegionArenaPetsAwake(const std::vector<Ref<Pet>>& pets) {
  awakenedStandard().applyToAll(pets);
}

}  // namespace vyn
