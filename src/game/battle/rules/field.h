#pragma once

#include <memory>

#include "engine/core/random.h"
#include "game/battle/rules/battle_setup.h"
#include "game/battle/rules/units.h"

namespace vyn {

// All that the steps of a tick work on: who stands on the field, what flies over it, the frame and
// the dice. Only the rules see it.
struct Field {
  Field(const BattleRules& rules, uint32_t seed, bool isWatched);

  const BattleRules rules;
  const bool isWatched;
  engine::Dice dice;
  bool autoA;

  // `frame` stands still in the spotlight; every skill, buff and unit is timed by it.
  int frame = 0, count = 0;
  std::optional<double> spotlight;  // the ticks that it still lasts

  std::vector<std::unique_ptr<Fighter>> fighters;  // all who ever took part, by id
  Fighters teamA, teamB;
  Fighters yOrder;  // those who were placed, the farthest first
  Fighters deaths;  // since the mode last looked

  std::vector<std::shared_ptr<AttackUnit>> hitUnits, flyingUnits;
  std::vector<MoveUnit> moveUnits;

  int dropAwardCount = 0, dropManaCount = 0;
  std::vector<BattleEvent> events;

  Fighters& team(int teamType) { return teamType == TeamType::A ? teamA : teamB; }
  Fighters& own(const Fighter& fighter) { return fighter.isTeamA() ? teamA : teamB; }
  Fighters& other(const Fighter& fighter) { return fighter.isTeamA() ? teamB : teamA; }
  // Whom it fights: its friends while it is bewitched.
  Fighters& foes(const Fighter& fighter) {
    return fighter.isAttackFriend() ? own(fighter) : other(fighter);
  }
  // Side A first. Fighters who join during the loop are visited too.
  template <class Visit>
  void forEveryone(Visit visit) {
    for (size_t i = 0; i < teamA.size(); ++i) visit(*teamA[i]);
    for (size_t i = 0; i < teamB.size(); ++i) visit(*teamB[i]);
  }

  // A fighter who is on no side yet.
  Fighter& newFighter(FighterRecord record, int teamType);
  // Puts a new one at the end of its side, under the next key.
  Fighter& join(FighterRecord record, int teamType, Spot at);

  int nextSerial() { return ++serials_; }
  template <class Event>
  void tell(Event event) {
    if (isWatched) events.emplace_back(std::move(event));
  }
  void playSound(const std::string& file) {
    if (!file.empty()) tell(battleEvent::Sound{file});
  }

 private:
  int serials_ = 0;
};

// The key of the fighter at a place of its side, counted from 1.
std::string fighterKey(int teamType, size_t place);

// -- Standing and walking (moves.cpp)

void checkState(Field& field);
void adjustYs(Field& field);
void updateZorder(Field& field);
void checkMoves(Field& field);
void updatePositions(Field& field);
// A step of side A toward the next wave; true when all have left the field.
bool walkToNextWave(Field& field);

// -- Skills and their units (attacks.cpp)

bool checkEnergySkill(Field& field, const Fighter& fighter);
void checkSkillCircle(Field& field);
void checkAttacks(Field& field);
void checkUnits(Field& field);
void clearUnits(Field& field);
void addBlackLayer(Field& field, Fighter& caster);
void removeBlackLayer(Field& field);

// -- Hits and deaths (harm.cpp)

void applyHarm(Field& field);
void applyBuffHarm(Field& field);
// Deals with a fighter who has no hit points left, once.
void playDie(Field& field, Fighter& fighter, Fighter* killer = nullptr);
// Applies the buffs of a skill or a mode, without a roll and without a time limit.
void addUntimedBuffs(Field& field, const std::vector<int>& buffIDs, Fighter& caster,
                     Fighter& target);
// The passive skills of a fighter, on all whom they are for.
void setBuffSkill(Field& field, Fighter& fighter);

}  // namespace vyn
