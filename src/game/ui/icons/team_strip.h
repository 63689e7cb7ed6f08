#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

class Hero;
class Pet;

// A team's heroes side by side, and where the pet stands among them.
struct TeamStrip {
  enum class PetPlace {
    Last,  // behind the fifth hero's place, however many there are
    First,
    NextToHeroes,  // right behind the last of them
    None,
  };
  PetPlace petPlace = PetPlace::Last;
  float cell = 90, gap = 18;
  bool isNew = true;  // in the newer look
  bool showLevel = false;
};
// Replaces everything in the row. Its first cell stands at the row's lower left corner.
void setTeam(Node& row, const std::vector<Ref<Hero>>& heroes, const Ref<Pet>& pet = {},
             const TeamStrip& looks = {});

}  // namespace vyn
