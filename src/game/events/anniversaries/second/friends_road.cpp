#include "game/events/anniversaries/second/friends_road.h"

#include <cmath>

#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "game/battle/rules/fighter/fighter_record.h"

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

double fullHp(const Value& record) {
  const int enemy = record["monster_id"].toInt();
  const FighterRecord fighter =
      enemy > 0 ? monsterRecord(enemy) : recordOf(*friendOf(record["table_id"].toInt()));
  return std::ceil(fighter.getHpLimit(false));
}

}  // namespace vyn::friendsRoad
