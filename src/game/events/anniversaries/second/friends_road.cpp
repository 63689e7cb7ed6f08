#include "game/events/anniversaries/second/friends_road.h"

namespace vyn::friendsRoad {

void formatTwoYearsHero(Hero& hero) {
  hero.setColor(16);
  hero.setLevel(100);
  hero.setStar(5);
}

Ref<Hero> friendOf(int tableID) {
  const Ref<Hero> hero = Hero::uncollected(tableID);
  hero->setHeroID(tableID);
  formatTwoYearsHero(*hero);
  return hero;
}

}  // namespace vyn::friendsRoad
