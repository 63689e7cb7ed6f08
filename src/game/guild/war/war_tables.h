#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The calendar of the guild war: a row for each step, six for a round, with ids that follow each
// other. Its days and hours are those of the device. After its last day it begins again, and
// functions that take `daysLater` return the values of such a later turn.
struct GuildBattleTable : ConfigTable {
  static constexpr int stepsPerRound = 6;

  Column<int> season{this, "season"};
  Column<int> round{this, "round"};
  Column<int> step{this, "step"};                                              // of GuildWarStep
  Column<int> getStartTime{this, "start_time"}, getEndTime{this, "end_time"};  // after midnight
  GuildBattleTable() { parse("guild_battle"); }

  int getStartMonth(int id, int daysLater = 0) const;
  int getStartDate(int id, int daysLater = 0) const;
  int getEndMonth(int id) const { return endDay_(id) % 10000 / 100; }
  int getEndDate(int id) const { return endDay_(id) % 100; }
  // The start, in seconds since 1970.
  int64_t getTime(int id, int daysLater = 0) const;

  // The row of a step in any round of the same season as `id`.
  int idOf(int id, int otherRound, int otherStep) const {
    return id - step(id) + (otherRound - round(id)) * stepsPerRound + otherStep;
  }

  // A row in one turn of the calendar.
  struct Period {
    int id, daysLater;
    int64_t start, end;
  };
  Period period(int id, int daysLater) const;
  Period periodAt(int64_t time) const;
  // Later turns go on counting where the one before has ended.
  int seasonOfTurn(int id, int daysLater) const;

 private:
  int daysOfTurn() const;

  Column<int> startDay_{this, "start_day"}, endDay_{this, "end_day"};  // as 20260105
};
TABLE(GuildBattleTable, guildBattleTable)

// What a place among a war's fighters brings.
struct GuildBattleGiftTable : ConfigTable {
  Column<std::vector<int>> giftItem{this, "gift_item"}, giftNum{this, "gift_num"};
  GuildBattleGiftTable() { parse("guild_battle_gift"); }
};
TABLE(GuildBattleGiftTable, guildBattleGiftTable)

}  // namespace vyn
