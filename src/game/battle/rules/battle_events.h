#pragma once

#include <optional>
#include <string_view>
#include <variant>

#include "game/battle/rules/battle_const.h"

// The events of a fight, in the order in which they happen, for its view. Lasting state (places,
// facing, life, energy, missiles) has no events: it is read from the Battle after a tick. Fighters
// live as long as their Battle.
namespace vyn {

class Fighter;

enum class Pose { Idle, Run, Attack, Hurt, Summon, Dead, Win };

enum class Outcome { Won, Lost, TimedOut };

namespace battleEvent {

// -- The course of the fight

// All its fighters are in place, and their Joined events have been sent.
struct WaveBegan {
  int wave;
};
// More waves follow. Without auto, side A waits for nextWave().
struct WaveCleared {};
struct WalkBegan {};
struct Ended {
  Outcome outcome;
};
// The field goes dark and freezes, except for this fighter and those of later SpotlightBegan
// events.
struct SpotlightBegan {
  const Fighter* fighter;
};
struct SpotlightEnded {};
// All missiles and beams are gone.
struct UnitsCleared {};

// -- Fighters

// A new fighter on the field. If it starts fallen, and won't rise again, it is dead already.
struct Joined {
  const Fighter* fighter;
};
// It isn't part of the next wave.
struct Left {
  const Fighter* fighter;
};
// It was moved to another place at once, without walking.
struct Placed {
  const Fighter* fighter;
};
// An animation begins. The same attack may be played twice in a row.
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
// It drops the dropItems and the dropMana of its record.
struct Dropped {
  const Fighter* fighter;
};
// `serial` tells two buffs of one row apart. A buff that is only restarted has no new event.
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
// The skill's selfResource is played now.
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
// The calculated result of a strike, before shields and immortality.
struct Hit {
  const Fighter* fighter;
  const Fighter* target;
  int skillID;
  bool isShanBi, isBaoJi;
  double harm, cure, xixue, mp;
  std::optional<bool> buffHit;
};

// -- Floating texts and sounds

struct HpFloat {
  const Fighter* fighter;
  double amount;  // negative for damage
  bool isBaoJi;
  int attackType;
};
struct EnergyFloat {
  const Fighter* fighter;
  double amount;
};
// What it has regained between two waves.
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
