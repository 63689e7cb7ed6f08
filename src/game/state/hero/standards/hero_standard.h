#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

class Unit;

// The strength that all heroes have in an event or an arena, however far the player has raised
// them. It changes the heroes it is applied to, so give it copies:
//
//   constexpr auto festival = [](Hero& hero) { HeroStandard{.star = 5}.apply(hero); };
//
// The server applies the same standard to its copies, so that it can check such a team in a report
// (server/fights.h). It also works for pets.
struct HeroStandard {
  using BySlot = std::vector<int>;
  struct Row {
    bool (*fits)(const Unit&) = nullptr;  // all units if empty
    BySlot skills;                        // levels as the server counts them
    BySlot gear;                          // the slots that are worn and enchanted
  };
  // Rows by how far a hero has awakened; the item that awakens it fills the first slot.
  static const std::vector<Row>& byAwakening();

  enum Awakening { AsItIs, Never, IfPossible };
  enum Enchanting { Kept, None, Highest };

  // The first row that fits after `first` and `second` are applied. If none does, skills and gear
  // don't change.
  std::vector<Row> rows = byAwakening();
  int level = 100, color = 16, star = 0;  // 0 keeps the hero's own
  Awakening first = AsItIs, second = AsItIs;
  Enchanting enchanting = Highest;  // of heroes; pets have none
  bool includesSkillExtra = false;  // the rows' skill levels have SKILL_EXTRA in them
  bool keepsBetterSkills = false, keepsBetterGear = false;
  bool resetsTraining = false;  // practice, cabinet, school, bookshelf and inscriptions

  void apply(Unit& unit) const;
  template <class List>
  void applyToAll(const List& units) const {
    for (const auto& unit : units) apply(*unit);
  }
};

}  // namespace vyn
