#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/vyn.h"

namespace vyn {

class Hero;

// What the player has asked the roster to show.
struct RosterQuery {
  std::optional<std::string> heroName;  // a search, which ignores the filter
  // As sent with HERO_FILTER: posFilter, forceFilter, attrFilter and awakeFilter, each missing or
  // the kinds that pass, as in "2|4|".
  Value filterParams;
  bool collocation = false;  // only favourites
  bool isInverted = false;   // the weakest first
};

// The heroes that the player owns or may still gain. Those who wait for a tap come first.
std::vector<Ref<Hero>> getHeroesData(const RosterQuery& query);

// The hero, in its first form, whose pieces these are; 0 for any other item.
int heroOfPieces(int item);

}  // namespace vyn
