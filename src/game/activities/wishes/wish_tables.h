#pragma once

#include "base/data/bands.h"
#include "base/tables/gift.h"
#include "game/tasks/missions/goal_columns.h"
#include "game/ui/rewards/item_rows.h"

// Candles, balloons, blessings, and what ranks bring. Rows count from 1.
namespace vyn {

inline std::vector<Reward> dropboxRewards(int dropbox) {
  return getFormatItemsByIdNums(tables::dropbox->itemIDs(dropbox),
                                tables::dropbox->itemNums(dropbox));
}

// -- Candles on the Lake

// Events that bring extra candles while they run.
struct ActivityCandleTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> activityID{this, "activity_id"};
  ActivityCandleTable() { parse("activity_anniversary_candle"); }
};
TABLE(ActivityCandleTable, activityAnniversaryCandle)

// Actions that bring candles each day.
struct ActivityCandleDropsTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> num{this, "num"};  // how often it has to be done
  Column<int> dropbox{this, "dropbox"};
  GoalColumns goal{this, "type"};
  ActivityCandleDropsTable() { parse("activity_candle_drops"); }
};
TABLE(ActivityCandleDropsTable, activityCandleDrops)

struct ActivityCandlePersonRewardTable : ConfigTable {
  Column<int> point{this, "point"};  // how many candles it takes
  Column<int> gift{this, "gift"};
  ActivityCandlePersonRewardTable() { parse("activity_candle_person_reward"); }

  // Those that bring something, from the first on, whatever the order of the file.
  std::vector<int> ids() const {
    std::vector<int> found;
    for (int id : ConfigTable::ids()) {
      if (gift(id) != 0) found.push_back(id);
    }
    std::ranges::sort(found);
    return found;
  }
};
TABLE(ActivityCandlePersonRewardTable, activityCandlePersonReward)

// What a rank brings. A row covers the ranks behind the row before it.
struct RankRewardTable : ConfigTable {
  Column<int> range{this, "range"};
  Column<int> crystal{this, "crystal"};
  Column<std::vector<int>> itemIds{this, "item_ids"}, itemNums{this, "item_nums"};
  Bands bands{&range};
  explicit RankRewardTable(const std::string& file) { parse(file); }
};
struct ActivityCandleRangeRewardTable : RankRewardTable {
  ActivityCandleRangeRewardTable() : RankRewardTable("activity_candle_range_reward") {}
};
TABLE(ActivityCandleRangeRewardTable, activityCandleRangeReward)

// The wishes for which all players light candles together.
struct ActivityServerCandleTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> itemIds{this, "item_ids", zeroIsNone};
  Column<std::vector<int>> itemNums{this, "item_nums", zeroIsNone};
  Column<int> random{this, "random"};  // how many come with each candle
  ActivityServerCandleTable() { parse("activity_server_candle"); }
};
TABLE(ActivityServerCandleTable, activityServerCandle)

// -- Two rankings

struct ActivityAttrRangeRewardTable : RankRewardTable {
  ActivityAttrRangeRewardTable() : RankRewardTable("activity_attr_range_reward") {}
};
TABLE(ActivityAttrRangeRewardTable, activityAttrRangeReward)

struct ActivityScholarshipRewardTable : ConfigTable {
  Column<int> range{this, "range"};
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  ActivityScholarshipRewardTable() { parse("activity_scholarship_reward"); }
};
TABLE(ActivityScholarshipRewardTable, activityScholarshipReward)

// -- Pop the Balloons

struct ActivityBalloonDropboxTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> dropboxId{this, "dropbox_id"};
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> dropRate{this, "drop_rate"};
  ActivityBalloonDropboxTable() { parse("activity_balloon_dropbox"); }
};
TABLE(ActivityBalloonDropboxTable, activityBalloonDropbox)

struct ActivityBalloonMissionTable : ConfigTable {
  Column<std::string> content{this, "content"};
  Column<int> num{this, "num"};
  Column<int> itemId{this, "item_id"}, itemNum{this, "item_num"};
  GoalColumns goal{this, "type"};
  ActivityBalloonMissionTable() { parse("activity_balloon_mission"); }
};
TABLE(ActivityBalloonMissionTable, activityBalloonMission)

// The walls of balloons, which come one after the other.
struct ActivityBalloonPoolTable : ConfigTable {
  Column<int> type{this, "type"};                      // the box of what is in them
  Column<int> speicalItemId{this, "speical_item_id"};  // is behind one of them
  ActivityBalloonPoolTable() { parse("activity_balloon_pool"); }
};
TABLE(ActivityBalloonPoolTable, activityBalloonPool)

struct ActivityBalloonRefreshPriceTable : ConfigTable {
  Column<int> price{this, "price", -1};  // below 0 there are no more today
  ActivityBalloonRefreshPriceTable() { parse("activity_balloon_refresh_price", "times"); }
};
TABLE(ActivityBalloonRefreshPriceTable, activityBalloonRefreshPrice)

// -- Five Blessings

struct NewYearBlessingMissionTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> desc{this, "desc", lines};  // takes how far the player is, and the target
  Column<int> num{this, "num"};
  Column<int> gift{this, "gift"};
  Column<int> model{this, "model"};  // who brings it
  Column<std::string> word{this, "word"};
  GoalColumns goal{this, "type"};
  NewYearBlessingMissionTable() { parse("activity_newyear_blessing"); }
};
TABLE(NewYearBlessingMissionTable, activityWufu)

}  // namespace vyn
