#pragma once

#include "server/growth.h"

// One path of a guild war. The first teams of both sides fight; the winner stays, as hurt as it is,
// and meets the other side's next one, until a side has none left. A path is the record
//
//   {teams: [own, enemy], fights: [[own, enemy], ...], seed, is_blue, buff}
//
// where a side of a fight is {team, is_win, kills, heroes: [{hp, full, mp, reborn}, ...]}. Reports
// are large, so none is kept: a fight comes out the same whenever it is played.
namespace server::war {

enum Side : size_t { Own, Enemy };
constexpr Side sides[] = {Own, Enemy};

// Both return {team_id, person, hero_num, force} and what its members are made from.
Value teamOfOther(int number, int which);
Value teamOfPlayer(const Value& player, int id, const std::vector<Ref<Unit>>& units);

Value newPath(uint32_t seed, bool isBlue);
// The PathWinType of the player's side.
int resultOf(const Value& path);
// Plays the fights that end within `elapsed` seconds. All of them together may take `length`.
void fightUntil(Value& path, int64_t elapsed, int64_t length);
Value reportOf(const Value& path, size_t fight);

// A side's teams as clients list them: each fight that is over, then who fights, then who waits.
// The report_key of a fight is `key` and its number.
Value queueOf(const Value& path, Side side, const std::string& key);

struct Tally {
  int fights = 0, wins = 0, kills = 0, alive = 0;
};
Tally tallyOf(const Value& path, Side side, size_t team);

}  // namespace server::war
