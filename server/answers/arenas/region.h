#pragma once

#include "game/arenas/region/region_rules.h"
#include "game/arenas/region/region_tables.h"
#include "server/growth.h"

// What the ranked fights, the casual matches and the playoffs share. The player's season is the
// field "region_arena". The first request after its end pays it out and begins the next.
namespace server::region {

// Their texts are in content/tables/arenas/region/message.tsv.
constexpr int isClosed = 74'801, noFightsLeft = 74'802, matchIsOver = 74'803,
              nobodyToBoost = 74'804, tooLateToSupport = 74'805;

// -- The others of the player's section, numbered from the strongest on

constexpr int rivals = 199, firstPoints = 1000;
Value rival(int number);
int numberOf(const Value& playerID);  // refuses for anybody else
Value rivalHeroes(int number);        // the records of a team
Value rivalPet(int number);
Value rivalSide(int number);  // as a match takes it

// The rivals' points at one time of a season. They grow hour by hour, each with ups and downs,
// until the rivals are ranked by their numbers at the end of the qualifying.
class RivalRanking {
 public:
  explicit RivalRanking(int64_t now);
  static RivalRanking atEnd() { return {1, 0}; }

  int pointsOf(int number) const;
  Value rivalWithPoints(int number) const { return rival(number).set("point", pointsOf(number)); }
  int rankOf(int points) const;
  // One who is about as good as a player with these points.
  int drawRival(int points) const;
  // The first `max`, with the player among them. In casual matches they stand in another order.
  Value ranking(const Value& player, int points, int max, bool isCasual = false) const;

 private:
  RivalRanking(double progress, int64_t hour) : progress_(progress), hour_(hour) {}
  std::vector<int> order() const;  // the best first

  double progress_;  // of the qualifying, from 0 to 1
  int64_t hour_;
};

// -- The player

Value ownInfo(const Value& player);
void turnSeason(Value& player, World& world);
// Refuses a player whose level is too low, and everybody during the playoffs.
void requireOpenArena(Value& player, World& world);
void countForMissions(Value& player, int64_t now, int request);

// -- Live matches (region_live.cpp)

// `stage` is that of the playoffs, and 0 for a casual match.
void openRoom(Value& player, World& world, int rivalNumber, bool playerIsA, int stage);
bool hasRoom(const Value& player);
// Makes the choices whose time is up, and fights when all are made.
void advanceRoom(Value& player, World& world);
// The match of a player who isn't there: the defence, filled up with the best of the rest.
Value fightWithoutPlayer(const Value& player, int rivalNumber, bool playerIsA);
Value fightBestOfThree(const Value& sideA, const Value& sideB);

// Both return the match's record_id.
int64_t keepCasualMatch(Value& player, const Value& match, int64_t now);
int64_t keepPlayoffMatch(Value& player, int stage, Value match);
// When a season is over.
void endCasualSeason(Value& player);
void endPlayoffs(Value& player, World& world, const vyn::RegionSeason& season);

}  // namespace server::region
