#pragma once

#include <vector>

#include "base/vyn.h"

namespace vyn {

class Unit;

// How strong everybody is in an event or an arena, whatever the player has made of them. It changes
// what it is given, so give it copies:
//
//   constexpr auto festival = [](Hero& hero) { HeroStandard{.star = 5}.apply(hero); };
//
// The server raises its copies by the same standard, and so knows a team of them in a report
// (server/fights.h). Pets take it too.
struct HeroStandard {
  using BySlot = std::vector<int>;
  struct Row {
    bool (*fits)(const Unit&) = nullptr;  // everybody, without one
    BySlot skills;                        // levels as the server counts them
    BySlot gear;                          // the slots that are worn and enchanted
  };
  // By how far it has awoken; the item that awakens it fills the first slot.
  static const std::vector<Row>& byAwakening();

  enum Awakening { AsItIs, Never, IfPossible };
  enum Enchanting { Kept, None, Highest };

  // The first that fits once its awakening is settled. Without any, skills and gear stay.
  std::vector<Row> rows = byAwakening();
  int level = 100, color = 16, star = 0;  // 0 leaves its own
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
