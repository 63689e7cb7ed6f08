#pragma once

#include <chrono>
#include <optional>

#include "base/data/config_table.h"

// What the champions league pays, and when its seasons begin. Groups count from 1 to 3.
namespace vyn {

inline constexpr int leagueGroups = 3;

// The gift for the first win of a day, by the rank of the day before.
class ChampionsLeagueAwardInfoTable {
 public:
  ChampionsLeagueAwardInfoTable();
  // Ranks below the last row get that row's gift. Nothing for a group without rows.
  std::optional<int> getGiftIdByInfo(int group, int rank) const;

 private:
  struct Gifts {
    std::vector<int> range, gift;
  };
  std::map<int, Gifts> groups_;
};
TABLE(ChampionsLeagueAwardInfoTable, championsLeagueAwardInfo)

struct SeasonAward {
  std::vector<int> ids, nums;  // of items, pairwise
  int crystal = 0;
};

// What a season pays, by the rank at its end.
class ChampionsLeagueRankAwardInfoTable {
 public:
  // The rows of one group, that with the id 1 first.
  struct Items {
    std::vector<int> range;  // the worst rank of each
    std::vector<std::vector<int>> ids, nums;
    std::vector<int> crystal;

    SeasonAward row(int id) const;  // empty without such a row
  };

  ChampionsLeagueRankAwardInfoTable();
  // Ranks below the last row get that row's award.
  SeasonAward getItemsIdByInfo(int group, int rank) const;
  const Items& getItems(int group) const { return lookUp(groups_, group); }

 private:
  std::map<int, Items> groups_;
};
TABLE(ChampionsLeagueRankAwardInfoTable, championsLeagueRankAward)

// Days are written as YYYYMMDD.
struct CrossArenaScheduleTable : ConfigTable {
  Column<int> time{this, "time"};  // the first day of a season that has a row
  CrossArenaScheduleTable() { parse("cross_arena_schedule"); }

  // After the last row a season begins each month.
  int firstDay(int season) const;
  // Three days before the next season.
  int lastDay(int season) const;

 private:
  std::chrono::sys_days begin(int season) const;
};
TABLE(CrossArenaScheduleTable, crossArenaScheduleTable)

// The servers whose players meet in the league.
struct ServerSelectTable : ConfigTable {
  Column<std::string> image{this, "image"};
  Column<std::string> name{this, "server_name"};
  ServerSelectTable() { parse("server_select"); }
};
TABLE(ServerSelectTable, serverSelect)

}  // namespace vyn
