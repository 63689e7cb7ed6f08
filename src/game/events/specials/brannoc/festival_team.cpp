#include "game/events/specials/brannoc/festival_team.h"

#include "base/tables/misc.h"
#include "game/state/hero/standards/hero_standard.h"

namespace vyn {

std::vector<Ref<Hero>> festivalTeam(const std::vector<int>& tableIDs) {
  const HeroStandard standard{.rows = {{{}, {100, 100, 80, 60, 0, 0}, {0, 1, 1, 1, 1, 1}}},
                              .level = tables::misc->regionHeroLevel,
                              .color = tables::misc->regionHeroColor,
                              .star = 5,
                              .resetsTraining = true};
  std::vector<Ref<Hero>> team;
  for (int id : tableIDs) team.push_back(Hero::fromTable(id, {{"partner_id", id}}));
  standard.applyToAll(team);
  return team;
}

}  // namespace vyn
