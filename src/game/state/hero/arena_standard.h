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
// For the region arena and the war camp: nobody is awakened who wasn't.
void formatRegionArenaHeros(const std::vector<Ref<Hero>>& heroes);
void formatRegionArenaPets(const std::vector<Ref<Pet>>& pets);
// For playoffs and friendly fights: all who can be are awakened, and fully enchanted.
void formatRegionArenaHerosAwake(const std::vector<Ref<Hero>>& heroes);
void formatRegionArenaPetsAwake(const std::vector<Ref<Pet>>& pets);

// The steps for one of them. Each list goes by slot; skill levels are as the server counts them.
using BySlot = std::vector<int>;
void renewHeroInfo(Hero& hero, const BySlot& skills, const BySlot& fumos, const BySlot& equips,
                   const BySlot& fumoLevels);
void renewSuperHeroInfo(Hero& hero, const BySlot& fumoLevels);
void renewHeroInfoAwake(Hero& hero, const BySlot& skills, const BySlot& fumos,
                        const BySlot& equips);
void renewPetInfo(Pet& pet, const BySlot& skills, const BySlot& equips);
void renewPetInfoAwake(Pet& pet, const BySlot& skills, const BySlot& equips);

}  // namespace vyn
