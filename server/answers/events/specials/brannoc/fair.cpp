#include "server/answers/events/specials/brannoc/fair.h"

#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/text/text.h"
#include "game/events/specials/brannoc/festival_team.h"

namespace server {

std::vector<int> idsInText(const Value& list) { return vyn::splitToNumber(list.text(), '|'); }
std::string textOfIds(const std::vector<int>& ids) { return vyn::joinText(ids, "|"); }

std::vector<Ref<Unit>> fairTeam(const std::vector<int>& tableIDs) {
  const std::vector<Ref<vyn::Hero>> team = vyn::festivalTeam(tableIDs);
  return {team.begin(), team.end()};
}

std::vector<int> drawFairGroup(engine::Dice& dice) {
  std::vector<int> heroes = vyn::tables::hero->getWholeHeroes();
  std::erase_if(heroes, [](int hero) { return vyn::isSuperHero(hero); });
  return dice.draw(heroes, vyn::festivalGroupSize);
}

}  // namespace server
