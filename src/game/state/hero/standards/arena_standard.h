#pragma once

#include <vector>

#include "base/vyn.h"

// In the arenas between servers everybody fights on an equal footing: only the choice of heroes,
// their stars and their awakening count. These functions change what they are given, so give them
// copies of the player's own.
namespace vyn {

class Hero;
class Pet;

void formatAcademyArenaHero(Hero& hero);
// For the region arena and the war camp: heroes who haven't awakened stay so.
void formatRegionArenaHeros(const std::vector<Ref<Hero>>& heroes);
void formatRegionArenaPets(const std::vector<Ref<Pet>>& pets);
// For playoffs and friendly fights: all who can be are awakened, and fully enchanted.
void formatRegionArenaHerosAwake(const std::vector<Ref<Hero>>& heroes);
void formatRegionArenaPetsAwake(const std::vector<Ref<Pet>>& pets);

}  // namespace vyn
