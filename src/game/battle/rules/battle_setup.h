#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/battle/rules/battle_const.h"
#include "game/battle/rules/fighter/fighter_record.h"

// A fight is fully determined by what is in here: its teams, its rules, its seed and the player's
// inputs.
namespace vyn {

// How fighters of one side who stand on top of each other step apart.
struct Spacing {
  double dx = 80, dy = 35;  // nearer than this is too near
  double floorY = 100, ceilingY = 400;
  double scale = 1;  // at which the field is shown; steps are divided by it

  static Spacing endless() { return {133, 80, 100, 600, 0.6}; }
};

enum class EndRule {
  Sides,      // a side has lost when all of it has fallen
  MainRoles,  // or when its main role has
  ByMode,     // only when the mode calls finish()
};

enum class StarRule {
  Default,         // by the heroes lost
  TimeoutWins,     // lasting until the time is up gives one star
  TimeoutCounted,  // then the side with more heroes standing wins, or with more damage done
  MainRole,        // three while the main role lives
};

// In this wave the first enemy to fall decides the fight: it is won if that is this monster. A
// fight that ends in an earlier wave has no stars.
struct DecidingFall {
  int wave = 0, monster = 0;
  bool operator==(const DecidingFall&) const = default;
};

// What differs between the modes.
struct BattleRules {
  // The first fight of a new player: both sides' energy skills darken the field, the player fires
  // each only once, and stepping apart takes a fighter's time.
  bool isStory = false;
  bool isArena = false;                  // everybody has more hit points
  bool autoA = false;                    // at the start
  int timeLimit = battleConst::seconds;  // of a wave; 0 for none
  // The waves of a guild's battle share one clock, side A begins each at full life, and no wave
  // ends while an enemy waits for rebirth.
  bool isGuild = false;
  bool rebornAtTimeout = false;  // fighters who wait for rebirth rise, and are saved alive
  bool isCountHurtNum = false;   // adds up allFighterHurt
  EndRule end = EndRule::Sides;
  std::optional<DecidingFall> deciding;

  StarRule stars = StarRule::Default;
  bool isAssist = false;  // a win has three stars
  bool rentFlag = false;  // at most two
  // For a timeout in a fight that is played for its report: fighters who wait for rebirth don't
  // count as standing, and the damage done by pets counts.
  bool isReportBattle = false;

  Spot stage{1280, 720};
  Spacing spacing;

  // The rules of a CampaignType; with BattleType::CreateReport, those of its hidden fight.
  static BattleRules of(int campaignType, int battleType = 0);
  // Adds the rules of this particular battle, whatever the mode.
  void addRulesOfBattle(int battleID);
};

// Registered by the feature whose fights have rules of their own.
struct OwnModeRules {
  int campaignType;
  void (*add)(BattleRules& rules);
};
// The same for a single battle:
//
//   static const Registered<OwnBattleRules> lastWave{{939020, [](BattleRules& rules) { ... }}};
struct OwnBattleRules {
  int battleID;
  void (*add)(BattleRules& rules);
};

// The special rule of a challenge.
struct Challenge {
  int type = 0;                 // of ChallengeType; 0 for none
  std::vector<int> joinCounts;  // at each of these ticks the wave's enemies come again
  std::vector<int> groupBuffs;  // ChallengeSpecialMonsterBuff of the wave, then of each such group
  std::vector<int> timeLimits;  // by wave: the ticks left after the first kill
  int killingNumber = 0;
  double maxDistance = 0;

  bool hasLeader() const;  // the other enemies can't be hurt until it falls
  static Challenge of(int challengeType, int battleID);
};

// The school itself takes part when it is stormed. It is on neither side.
struct SchoolFighter {
  FighterRecord record;
  int inspireBuffLev = 0;
  int buffType = 0;  // of ConquerSchoolBuff
};

// Where the player has pointed an energy skill. What isn't set is left to the skill's own rule.
struct Aim {
  std::optional<std::vector<int>> targets;  // ids of fighters; an area may have none in it
  std::optional<Spot> position;             // the middle of an area
  std::optional<bool> faceLeft;
  bool isDirection = false;  // the caster stands still until the skill is fired
};

// Something that the player did between two ticks.
struct BattleInput {
  enum Kind { EnergySkill, AutoOn, AutoOff, NextWave, Energy };
  int tick = 0;  // ticks played since the fight began
  Kind kind = EnergySkill;
  int fighter = 0;
  double amount = 0;
  Aim aim;
};

struct BattleSetup {
  BattleRules rules;
  uint32_t seed = 0;
  std::vector<FighterRecord> teamA;               // heroes, then the pet
  std::vector<std::vector<FighterRecord>> waves;  // side B
  std::vector<FighterRecord> petsB;               // in every wave
  int firstWave = 1;
  Challenge challenge;
  std::optional<SchoolFighter> school;

  // -- Of a replay, which takes no inputs but these and ends with this star
  std::vector<BattleInput> inputs;
  std::optional<int> reportStar;
};

}  // namespace vyn
