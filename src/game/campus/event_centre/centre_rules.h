#pragma once

#include "engine/core/value.h"
#include "game/campus/event_centre/centre_tables.h"

// The event centre's prices, times and chances, for the client and the server alike.
namespace vyn {

struct PlayerRecord;
class Unit;

// -- Money

// A kind of money that the centre deals in.
struct CentreMoney {
  enum Resource { Dust = 11, Liquid, Energy, Exp };  // as the lists of costs number them

  int resource, currency;  // 0 where it is none
  const char* field;       // its name on the wire
  const char* name;        // the key of its text
  const char* icon;
  int64_t (*stock)(const PlayerRecord& player);

  // By its Resource or its currencyType, which share no number. Null for any other.
  static const CentreMoney* of(int number);
};

struct CentreAmount {
  const CentreMoney* money;
  int64_t count;
};
using CentreAmounts = std::vector<CentreAmount>;
// From two parallel lists; unknown kinds are left out.
CentreAmounts centreAmounts(const std::vector<int>& kinds, const std::vector<int>& counts);

CentreAmounts upgradeCost(int building, int lev);  // from this level to the next
// Crystals for what is left of an upgrade or of a study.
int64_t centreSpeedUpPrice(int64_t seconds);

// -- Workshops

const std::vector<int>& itemsMadeIn(int building, int lev);
int64_t makingSeconds(int building, int lev, int item);
CentreAmounts makingCost(int item);
int recyclingEnergy(int lev, int item);

// The study that takes a book's skill to `level`.
int64_t bookStudySeconds(int cabinetLev, int skill, int level);
CentreAmounts bookStudyCost(int skill, int level);
// What it gives at this level; at 0, what it is good for.
std::string bookSkillText(int skill, int level);

// -- The administration

// The level from which it takes this currencyType; 0 when it never does.
int conversionSourceLevel(int currency);
bool isConversionTarget(int currency);
std::string conversionPairKey(int from, int to);

// -- The notice board

constexpr int goldMissionType = 2;
constexpr size_t maxMissionMembers = 5;

bool isMissionHero(const Unit& hero, int mission);

struct MissionTeamPower {
  int64_t leader = 0;
  bool isMissionHero = false;
  std::vector<int64_t> members = {};
};
// The chance in per cent that the team meets the enemy. Very strong members take it below 0.
int64_t missionEnemyRate(const MissionTeamPower& team, int64_t target);

// What a mission ({award_id, type}) brings, without its deposit.
struct MissionPay {
  int item = 0;
  int64_t itemCount = 0;
  CentreAmounts money = {};

  static MissionPay of(const engine::Value& mission, bool doubled = false);
  // Of an entry of the award log, where the deposit comes back with the gold.
  static MissionPay earned(const engine::Value& entry);
};

}  // namespace vyn
