#include "game/state/hero/teams.h"

#include "base/text/text.h"
#include "game/state/hero/hero.h"

namespace vyn {
namespace {

// The first that differs decides, and the smaller one stands in front.
auto sortKeys(const Hero& hero) {
  return std::tuple(-hero.getStar(), -hero.getLevel(), -hero.getTableID(), hero.getHeroID());
}

}  // namespace

bool heroSortFunc(const Ref<Hero>& a, const Ref<Hero>& b) { return sortKeys(*a) < sortKeys(*b); }

std::string getFormationStr(const std::vector<Ref<Hero>>& heroes) {
  std::vector<int64_t> ids;
  for (const Ref<Hero>& hero : heroes) ids.push_back(hero->getHeroID());
  return joinText(ids, "|");
}

}  // namespace vyn
