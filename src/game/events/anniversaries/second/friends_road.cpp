#include "game/events/anniversaries/second/friends_road.h"

#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"

namespace vyn::friendsRoad {

void formatTwoYearsHero(Hero& hero) {
  hero.setColor(16);
  hero.setLevel(100);
  hero.setStar(5);
}

std::vector<int> everybody() {
  const HeroTable& table = *tables::hero;
  std::vector<int> heroes;
  std::ranges::copy_if(table.ids(), std::back_inserter(heroes), [&table](int id) {
    const bool isPet = table.getEgg(id) > 0;
    return table.isShow(id) && table.beforeAwaken(id) == 0 && !isPet && !isSuperHero(id);
  });
  return heroes;
}

Ref<Hero> friendOf(int tableID) {
  const Ref<Hero> hero = Hero::uncollected(tableID);
  hero->setHeroID(tableID);
  formatTwoYearsHero(*hero);
  return hero;
}

}  // namespace vyn::friendsRoad
