#pragma once

#include <functional>
#include <vector>

#include "base/vyn.h"

// Where taps lead in the roster and in the collection.
namespace vyn {

class BaseWindow;
class Hero;

// The detail screen, from which the player leafs through `heroes`.
void openHeroAmong(const Ref<Hero>& hero, const std::vector<Ref<Hero>>& heroes);

// Offers to summon a hero that the player lacks, or else shows where its pieces are. `summoned` is
// called once the window "summon_hero" presents it.
void showHowToGetHero(const Ref<Hero>& hero, std::function<void()> summoned);

// Loads them first unless they are known.
void openRecommendations(BaseWindow& asker);

}  // namespace vyn
