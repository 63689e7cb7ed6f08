#pragma once

#include "game/arenas/arena/arena_reward.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/arenas/ladder.h"
#include "server/bought_tries.h"

namespace server {

constexpr Ladder arenaLadder{.key = "arena", .baseNumber = 2700, .robots = 50};
constexpr Ladder arenaModeLadder{.key = "arena_mode", .baseNumber = 3100};
// The fights of both; those of the mode have its number as `mode`.
constexpr FightRecords arenaFightRecords{.key = "arena"};

// The modes take turns of some days each, and each turn has a fresh ladder.
struct ModeTurn {
  static ModeTurn at(const Value& player, int64_t time);
  int64_t number = 0, start = 0, end = 0;
  int mode = 0, subMode = 0;
};

// The player's part in the ordinary arena, or in the current mode. What the player may not do is
// refused.
class ArenaDivision {
 public:
  static ArenaDivision ordinary(World& world);
  static ArenaDivision inMode(World& world);
  static bool mayEnterMode(const Value& player);

  // Rank, tickets, opponents and the defence's pet.
  Value standing();
  Value newOpponents();
  Value buyTickets();
  Value skipCooldown();
  void saveDefense(const Value& request);

  Value rival(int number) const;
  Value rivalWithID(const Value& id) const { return rival(ladder_.numberOf(id)); }
  void requireChallenge() const;
  // The rival's number, if it is on offer or the player may avenge its attack.
  int challenged(const Value& id, bool isAvenge = false);
  bool mayAvenge(int number) const;

  Value fight(const Value& request);
  // The same for a fight that the device has played.
  Value takeReport(const Value& request);
  void defendAgainst(int number);

 private:
  // A team as it enters the field.
  struct Lineup {
    std::vector<Ref<Unit>> units;
    int64_t leader = 0;
  };

  ArenaDivision(World& world, const Ladder& ladder, const ModeTurn& turn);

  const Value& kept() const { return player_[ladder_.key]; }
  std::string daily(const char* field) const { return std::string(ladder_.key) + field; }
  int freeTickets() const { return player_[daily("_tickets")].toInt(); }
  BoughtTries boughtTickets() const { return {daily("_kept")}; }
  int64_t ticketsLeft() const { return boughtTickets().left(player_, freeTickets()); }
  bool isCoolingDown() const;
  Value tickets() const;
  Value opponents();

  bool mayJoin(const Unit& unit, const std::vector<Ref<Unit>>& team) const;
  Lineup ownLineup(const Value& heroIDs, const Value& request) const;
  Lineup rivalLineup(int number) const;
  int sealOf(int number) const;
  Lineup attackers(const Value& request, int number) const;
  Value play(const Lineup& attackers, const Lineup& defenders) const;

  void keepDefense(const std::vector<int>& heroIDs, const Value& request);
  void keepRecord(int number, bool isAttack, bool hasWon, const std::string& report);
  void tellOfAttack(int number, bool hasWon, int rankBefore);
  Value settleAttack(int number, const Value& request, const std::string& report, int star);

  World& world_;
  Value& player_;
  const Ladder& ladder_;
  const int mode_, subMode_;  // 0 in the ordinary arena
};

}  // namespace server
