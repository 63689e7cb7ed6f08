#include "game/guide/guided_heroes.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "game/state/player/self_player.h"

namespace vyn {

bool canSummonPieceHero() {
  SelfPlayer& player = selfPlayer();
  const int64_t held = player.getBackpack().getItemNumByID(tables::hero->stoneID(pieceHeroID));
  return !player.getHeroIgnoreAwaken(pieceHeroID) &&
         held >= TotalStarSuipian[tables::hero->initialStar(pieceHeroID)];
}

}  // namespace vyn
