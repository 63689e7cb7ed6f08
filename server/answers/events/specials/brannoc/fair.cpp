#include "server/answers/events/specials/brannoc/fair.h"

#include <cmath>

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

int64_t fairCoins(const Value& details, int64_t coins) {
  const std::vector<double>& rates = fairMisc().activityBrannocOstrelAddRate;
  const size_t portraits =
      std::min<size_t>(static_cast<size_t>(details["ostrel_times"].integer()), rates.size());
  if (coins == 0 || portraits == 0) return coins;
  const int64_t share = std::llround(static_cast<double>(coins) * rates[portraits - 1] / 100);
  return coins + std::max(share, static_cast<int64_t>(portraits));
}

}  // namespace server
