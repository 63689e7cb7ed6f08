#include "game/guide/guided_heroes.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "game/state/player/self_player.h"

namespace vyn {

bool canSummonFragmentHero() {
  SelfPlayer& player = selfPlayer();
  const int64_t held = player.getBackpack().getItemNumByID(tables::hero->stoneID(fragmentHeroID));
  return !player.getHeroIgnoreAwaken(fragmentHeroID) &&
         held >= TotalStarSuipian[tables::hero->initialStar(fragmentHeroID)];
}

}  // namespace vyn
