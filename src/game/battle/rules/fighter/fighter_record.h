#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/core/value.h"
#include "names/AttributeType.h"

namespace vyn {

class Unit;

// All that a fight needs to know of a hero, a pet or a monster, as plain numbers:
//
//   setup.teamA = {recordOf(*wren), recordOf(*biscuit)};
//   setup.waves = wavesOf(battleID);
//
// A mode then adds what is its own: carried life, buffs, drops and roles.
struct FighterRecord {
  int tableID = 0, modelID = 0, level = 1;
  int64_t heroID = -1;  // a pet's own id for a pet
  int heroType = 0;
  int summonType = 0;  // of summonMonsterType
  bool isBoss = false;
  double distance = 0;  // a side stands in this order, the shortest in front
  double interval = 0;  // ticks between two attacks
  double speed = 0;     // without what it wears
  double delaySkill = 0;
  std::array<double, AttributeType::TOTAL_ATTR_NUM + 1> attributes{};  // by AttributeType

  struct SkillLevel {
    int id = 0;
    std::optional<int> level;  // nothing for a skill that its colour hasn't opened
  };
  std::vector<SkillLevel> skills;
  int energySkill = 0, enterSkill = 0;
  std::vector<int> circle, startCircle, buffSkills;
  std::vector<FighterRecord> summons;  // whom its skills may summon
  int spiritSuit = 0;                  // of HunqiSuitID: it wears four pieces of it

  // -- What it brings from an earlier fight
  std::optional<double> hp;  // nothing for full
  double energy = 0;
  bool hasReborn = false;   // its rebirth is used up
  bool risesAgain = false;  // brought fallen, it comes back if it can still be reborn

  // -- What the mode gives it
  std::vector<int> buffs;      // applied at the start of each wave, at its energy skill's level
  std::vector<int> dropItems;  // item ids, one for each box
  int dropMana = 0;
  bool isMainRole = false;
  bool isChallengeKillSteal = false, isChallengeProtected = false;
  // In the replay of a report that doesn't record how it was fought: its die_count. With -1 it
  // doesn't fall.
  std::optional<int> reportDieCount;

  engine::Value hero;  // as the server knows it; it goes into the report
  engine::Value unit;  // the Hero or Pet itself, for those who show it: unit.as<Hero>()

  // Before any buff.
  double getHpLimit(bool isArena) const;
  // Nothing for a skill that is locked, 0 for one that it doesn't have.
  std::optional<int> getSkillLvByID(int skillID) const;
};

// With its attributes as they are now.
FighterRecord recordOf(Unit& heroOrPet);
// `params` may have level, star and color; else they are its row's.
FighterRecord monsterRecord(int tableID, const engine::Value& params = {});
// The waves of a row of the battle table that have anybody in them, with its extra buffs.
std::vector<std::vector<FighterRecord>> wavesOf(int battleID);

// The Hero or Pet of a report's "hero", and its record. Nothing for one that no table knows.
engine::Value unitOfReport(const engine::Value& hero, int summonType);
std::optional<FighterRecord> recordOfReport(const engine::Value& hero, int summonType);

}  // namespace vyn
