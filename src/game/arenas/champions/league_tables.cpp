#include "game/arenas/champions/league_tables.h"

namespace vyn {
namespace {

struct DailyAwardModule : ConfigTable {
  Column<int> group{this, "group"};
  Column<int> range{this, "range"};
  Column<int> gift{this, "gift"};
  DailyAwardModule() {
    for (int number = 1; number <= leagueGroups; ++number) {
      parse("cross_arena_daily_reward" + std::to_string(number));
    }
  }
};

struct SeasonAwardModule : ConfigTable {
  Column<int> range{this, "range"};
  Column<std::vector<int>> items{this, "item_id", zeroIsNone};
  Column<std::vector<int>> nums{this, "item_num", zeroIsNone};
  Column<int> crystal{this, "crystal"};
  explicit SeasonAwardModule(int group) {
    parse("cross_arena_final_reward" + std::to_string(group));
  }
};

// The id of the first row that reaches to the rank, or else of the last; 0 without rows.
int awardRowOf(const std::vector<int>& ranges, int rank) {
  const auto found = std::ranges::find_if(ranges, [rank](int last) { return last >= rank; });
  return static_cast<int>(found - ranges.begin()) + (found == ranges.end() ? 0 : 1);
}

int numberOfDay(std::chrono::year_month_day day) {
  return static_cast<int>(day.year()) * 10'000 +
         static_cast<int>(static_cast<unsigned>(day.month()) * 100 +
                          static_cast<unsigned>(day.day()));
}

}  // namespace

ChampionsLeagueAwardInfoTable::ChampionsLeagueAwardInfoTable() {
  const DailyAwardModule rows;
  for (int id = 1; rows.has(id); ++id) {
    const std::vector<int> groups = rows.group.all(id), ranges = rows.range.all(id),
                           gifts = rows.gift.all(id);
    const auto before = static_cast<size_t>(id - 1);
    for (size_t i = 0; i < groups.size(); ++i) {
      Gifts& group = groups_[groups[i]];
      if (group.range.size() < before) continue;  // after a gap
      group.range.resize(before + 1);
      group.gift.resize(before + 1);
      group.range.back() = ranges[i];
      group.gift.back() = gifts[i];
    }
  }
}

std::optional<int> ChampionsLeagueAwardInfoTable::getGiftIdByInfo(int group, int rank) const {
  const Gifts& gifts = lookUp(groups_, group);
  if (gifts.range.empty()) return {};
  return nth(gifts.gift, awardRowOf(gifts.range, rank));
}

SeasonAward ChampionsLeagueRankAwardInfoTable::Items::row(int id) const {
  SeasonAward award{nth(ids, id), nth(nums, id), nth(crystal, id)};
  const size_t pairs = std::min(award.ids.size(), award.nums.size());
  award.ids.resize(pairs);
  award.nums.resize(pairs);
  return award;
}

ChampionsLeagueRankAwardInfoTable::ChampionsLeagueRankAwardInfoTable() {
  for (int group = 1; group <= leagueGroups; ++group) {
    const SeasonAwardModule rows(group);
    Items& items = groups_[group];
    for (int id = 1; rows.has(id); ++id) {
      items.range.push_back(rows.range(id));
      items.ids.push_back(rows.items(id));
      items.nums.push_back(rows.nums(id));
      items.crystal.push_back(rows.crystal(id));
    }
  }
}

SeasonAward ChampionsLeagueRankAwardInfoTable::getItemsIdByInfo(int group, int rank) const {
  const Items& items = getItems(group);
  return items.row(awardRowOf(items.range, rank));
}

std::chrono::sys_days CrossArenaScheduleTable::begin(int season) const {
  using namespace std::chrono;
  if (ids().empty()) throw Error("the champions league has no schedule");
  const int row = std::clamp(season, ids().front(), ids().back()), day = time(row);
  return sys_days(year(day / 10'000) / (day / 100 % 100) / (day % 100) + months(season - row));
}

int CrossArenaScheduleTable::firstDay(int season) const { return numberOfDay(begin(season)); }

int CrossArenaScheduleTable::lastDay(int season) const {
  return numberOfDay(begin(season + 1) - std::chrono::days(3));
}

}  // namespace vyn
