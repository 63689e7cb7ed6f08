#pragma once

#include <optional>
#include <string_view>
#include <variant>

#include "game/battle/rules/battle_const.h"

// What happens in a fight, in the order in which it happens, for those who show it. What lasts
// (places, facing, life, energy, missiles) isn't told: it is read from the Battle after a tick.
// Fighters live as long as their Battle.
namespace vyn {

class Fighter;

enum class Pose { Idle, Run, Attack, Hurt, Summon, Dead, Win };

enum class Outcome { Won, Lost, TimedOut };

namespace battleEvent {

// -- The course of the fight

// All who take part in it are placed, and were told as Joined before.
struct WaveBegan {
  int wave;
};
// More waves follow. Without auto, side A waits for nextWave().
struct WaveCleared {};
struct WalkBegan {};
struct Ended {
  Outcome outcome;
};
// The field goes dark and stands still but for this fighter, and for those who follow.
struct SpotlightBegan {
  const Fighter* fighter;
};
struct SpotlightEnded {};
// All missiles and beams are gone.
struct UnitsCleared {};

// -- Fighters

// It is new on the field. One who comes fallen, and won't rise again, is dead already.
struct Joined {
  const Fighter* fighter;
};
// It isn't part of the next wave.
struct Left {
  const Fighter* fighter;
};
// It has come to another place without going there.
struct Placed {
  const Fighter* fighter;
};
// An animation begins. The same attack may follow itself.
struct Posed {
  const Fighter* fighter;
  Pose pose;
  int attackIndex;
};
struct HpChanged {
  const Fighter* fighter;
};
struct EnergyFilled {
  const Fighter* fighter;
};
struct Died {
  const Fighter* fighter;
  bool willRise;
};
struct Revived {
  const Fighter* fighter;
};
// The dropItems and the dropMana of its record fall.
struct Dropped {
  const Fighter* fighter;
};
// `serial` tells two buffs of one row apart. A buff that is only started anew isn't told again.
struct BuffAdded {
  const Fighter* fighter;
  int buffID, serial;
};
struct BuffRemoved {
  const Fighter* fighter;
  int buffID, serial;
};

// -- Skills

enum class AttackKind { Circle, Energy, Special };
struct AttackBegan {
  const Fighter* fighter;
  int skillID;
  AttackKind kind;
};
// The animation of its energy skill has played to its end.
struct EnergySkillEnded {
  const Fighter* fighter;
};
// It is time for the skill's selfResource.
struct SelfEffect {
  const Fighter* fighter;
  int skillID;
};
// The skill's unitResource is stretched between two places and played once.
struct Beam {
  int unit;
  const Fighter* fighter;
  int skillID;
  Spot from, to;
};
struct BeamCut {
  int unit;
};
// The skill's areaResource is played once.
struct AreaEffect {
  const Fighter* fighter;
  int skillID;
  Spot at;
  bool mirrored;
};
// The skill's hurtResource is played once on the target.
struct HurtEffect {
  const Fighter* fighter;
  const Fighter* target;
  int skillID;
};
// A strike as it was worked out, before shields and immortality.
struct Hit {
  const Fighter* fighter;
  const Fighter* target;
  int skillID;
  bool isShanBi, isBaoJi;
  double harm, cure, xixue, mp;
  std::optional<bool> buffHit;
};

// -- What floats over a fighter, and what is heard

struct HpFloat {
  const Fighter* fighter;
  double amount;  // below 0 for harm
  bool isBaoJi;
  int attackType;
};
struct EnergyFloat {
  const Fighter* fighter;
  double amount;
};
// What it has won back between two waves.
struct RecoveryFloat {
  const Fighter* fighter;
  double hp, energy;
};
struct WordFloat {
  const Fighter* fighter;
  int type;  // of BattleFloatType
};
// Of a skill, a hit or a death. The text lives as long as the tables.
struct Sound {
  std::string_view file;
};

using Any = std::variant<WaveBegan, WaveCleared, WalkBegan, Ended, SpotlightBegan, SpotlightEnded,
                         UnitsCleared, Joined, Left, Placed, Posed, HpChanged, EnergyFilled, Died,
                         Revived, Dropped, BuffAdded, BuffRemoved, AttackBegan, EnergySkillEnded,
                         SelfEffect, Beam, BeamCut, AreaEffect, HurtEffect, Hit, HpFloat,
                         EnergyFloat, RecoveryFloat, WordFloat, Sound>;

}  // namespace battleEvent

using BattleEvent = battleEvent::Any;

}  // namespace vyn
