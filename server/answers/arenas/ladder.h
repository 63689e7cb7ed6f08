#pragma once

#include "game/arenas/arena/arena_reward.h"
#include "server/fights.h"

namespace server {

// Ranks held by made-up players, and one by the player. Each rival has the number of the rank where
// it began, and teams as strong as that rank. The player's field `key` keeps rank, best_rank, who
// is on offer and the ranks that have changed hands; its feature may keep more there.
//
//   constexpr Ladder peak{.key = "peak", .size = 200, .baseNumber = 2000, .lowestLevel = 40};
//   INITIAL_VALUE("peak") { return peak.beginning(); }
struct Ladder {
  const char* key;
  int size = 300;
  int baseNumber = 0;  // rival n is otherPlayer(baseNumber + n)
  int lowestLevel = 8, highestLevel = 100;
  int robots = 0;  // this many at the foot have the small ids of robots

  // -- The rivals

  int level(int number) const;  // rises ever more steeply towards the top
  bool isRobot(int number) const { return number > size - robots; }
  Value person(int number) const;  // as otherPlayer(), with a table_id
  Value personOfAll(int among) const { return person(among - baseNumber); }  // for ArenaPlayers
  // Takes an id with or without its region. Refuses a stranger.
  int numberOf(const Value& id) const;
  // Five heroes, and a pet from level 40 on. The teams 0 to 2 have no hero in common.
  std::vector<Ref<Unit>> team(int number, int which = 0) const;
  // The person with rank, win, is_robot, and the teamRecord() of this team.
  Value rivalRecord(const Value& player, int number, const std::vector<Ref<Unit>>& team) const;
  Value rivalRecord(const Value& player, int number) const;

  // -- The ranks

  Value beginning() const;  // the player stands last
  int rank(const Value& player) const { return player[key]["rank"].toInt(); }
  int holderOf(const Value& player, int rank) const;
  int rankOf(const Value& player, int number) const;
  // After a fight with this rival: a winner from below takes the loser's place.
  void settle(Value& player, int number, bool playerWon) const;
  void place(Value& player, int rank) const;  // and makes it the best rank
  // In the form of an OwnRanking.
  Value ranking(const Value& player, int shown = 50) const;

  // -- Whom the player meets

  // One from each third of the ranks within reach, the strongest first. They stay until the next
  // draw, or until the player's rank changes.
  std::vector<int> offered(Value& player) const;
  void drawAgain(Value& player) const { player.edit(key).remove("offered"); }
  // Rivals attack a while after this, and then again and again.
  void scheduleAttack(Value& player, int64_t now) const;
  // For EachSecond: the rival from a little below whose attack is due, or 0.
  int dueAttacker(Value& player, int64_t now) const;

 private:
  void swapWith(Value& player, int number) const;
};

// Table ids. Sixteen places in a row have no hero twice.
int heroOfRival(int number, int place);
int petOfRival(int number);

// `heros` by their ids, `pet` and `force`, as clients get another player's team.
Value teamRecord(const std::vector<Ref<Unit>>& team, bool isRobot = false);

// Mails what this rank has paid in `days` days, if anything. A long absence counts as a week.
void sendDailyPrize(Value& player, const vyn::DailyPrizeTable& prizes, int rank,
                    const std::string& title, int64_t days);

}  // namespace server
