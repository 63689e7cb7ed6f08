#include "game/heroes/list/roster.h"

#include <array>
#include <unordered_map>

#include "base/data/lists.h"
#include "base/look_up.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/text/text.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

bool passesFilter(const Hero& hero, const Value& filter) {
  auto lets = [&](const char* group, int kind) {
    return !filter.has(group) || isInTable(split(filter[group].text()), std::to_string(kind));
  };
  return lets("posFilter", hero.getDistanceType()) && lets("forceFilter", hero.getFromType()) &&
         lets("attrFilter", hero.getHeroType()) && lets("awakeFilter", hero.getAwakenType());
}

bool isAskedFor(const Hero& hero, const RosterQuery& query) {
  if (query.collocation && !hero.isCollocation()) return false;
  return query.heroName ? searchHeroByName(*query.heroName, hero)
                        : passesFilter(hero, query.filterParams);
}

// Whether a hero who isn't owned is listed. A search also finds those who aren't shown.
bool isInSight(int id, const RosterQuery& query) {
  if (id >= AWAKEN_HERO_START_ID || isSuperHero(id)) return false;
  return query.heroName || tables::hero->isShow(id) || itemCount(tables::hero->stoneID(id)) > 0;
}

// Each hero's keys are worked out once, since some of them look into the bag.
void sortData(std::vector<Ref<Hero>>& heroes, bool isInverted) {
  const int way = isInverted ? -1 : 1;
  std::vector<std::pair<std::array<int, 11>, Ref<Hero>>> ranked;
  ranked.reserve(heroes.size());
  for (const Ref<Hero>& hero : heroes) {
    ranked.push_back(
        {{hero->canSummon(), hero->canEnvolve(), isSuperHero(hero->getTableID()),
          hero->isCollected(), way * hero->getLevel(), way * hero->getStar(),
          way * hero->getColor(), way * hero->getInscriptionKuangLevel(),
          way * hero->isAwakeTwice(), way * hero->isAwaken(), -way * hero->getTableID()},
         hero});
  }
  std::ranges::sort(ranked, [](const auto& a, const auto& b) { return a.first > b.first; });
  for (size_t i = 0; i < heroes.size(); ++i) heroes[i] = ranked[i].second;
}

}  // namespace

std::vector<Ref<Hero>> getHeroesData(const RosterQuery& query) {
  std::unordered_map<int, Ref<Hero>> owned;
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    owned.try_emplace(getOriginHeroId(hero->getTableID()), hero);
  }
  std::vector<Ref<Hero>> heroes;
  for (int id : tables::hero->getWholeHeroes()) {
    Ref<Hero> hero = lookUp(owned, id);
    if (!hero && isInSight(id, query)) hero = Hero::uncollected(id);
    if (hero && isAskedFor(*hero, query)) heroes.push_back(hero);
  }
  sortData(heroes, query.isInverted);
  return heroes;
}

int heroOfPieces(int item) {
  const std::vector<int> heroes = tables::hero->getWholeHeroes();
  const auto found = std::ranges::find_if(
      heroes, [item](int hero) { return item > 0 && tables::hero->stoneID(hero) == item; });
  return found == heroes.end() ? 0 : *found;
}

}  // namespace vyn
