#pragma once

#include <string>

#include "base/vyn.h"

// What a hero's card shows at a glance, whichever list draws it.
namespace vyn {

class Hero;

// One of the six slots of a hero that the player owns.
struct EquipSlotStatus {
  enum State {
    Worn,
    Hidden,   // there is no item for it, or one that only an awakening brings
    CanWear,  // at hand, or its parts are
    TooLow,   // the same, but the hero lacks the level
    Missing,
  };
  State state = Hidden;
  int item = 0;
  bool canAwaken = false;  // an awakening can begin here: the first if hidden, the second if worn

  struct Rules {
    bool awakensInAnySlot;   // or only in the first
    int levelsAboveOpening;  // from which the first awakening is offered
  };
  static EquipSlotStatus of(const Hero& hero, int slot, Rules rules);
};

// How near a hero is to its next star, or to being summoned.
struct PieceStatus {
  enum State {
    Gathering,
    CanSummon,
    AllStars,
    ByItsHeroes,  // a super hero, whose first stars don't come from pieces
  };
  State state = Gathering;
  int64_t held = 0;
  int needed = 0;

  static PieceStatus of(const Hero& hero);
  float percent() const;
  std::string count() const;  // "12/50"
};

}  // namespace vyn
