#pragma once

#include "base/data/bands.h"
#include "game/tasks/missions/goal_columns.h"

// The founders' fair: its guests, cakes, wishes, missions and lost words. Rows count from 1.
namespace vyn {

// -- The guest of the day

struct ThirdAnniversaryBossTable : ConfigTable {
  Column<int> battleID{this, "battle_id"};  // by the day of the event
  // When one is tired, the next steps in.
  Column<int> stage1{this, "stage_one_monster"}, stage2{this, "stage_two_monster"},
      stage3{this, "stage_three_monster"};
  ThirdAnniversaryBossTable() { parse("activity_anniversary_boss"); }
};
TABLE(ThirdAnniversaryBossTable, thirdAnniversaryBoss)

// The prizes of a ranking, by tiers.
struct FairRankTable : ConfigTable {
  Column<int> range{this, "range"};  // the last rank of the tier
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  int getID(int rank) const { return bands.getID(rank); }

 protected:
  explicit FairRankTable(const char* file) { parse(file); }
};
struct ThirdAnniversaryBossAwardTable : FairRankTable {
  ThirdAnniversaryBossAwardTable() : FairRankTable("activity_anniversary_boss_rank") {}
};
TABLE(ThirdAnniversaryBossAwardTable, thirdAnniversaryBossAward)

struct ActivityAnniversaryBossDamageTable : ConfigTable {
  Column<int64_t> damage{this, "damage"};
  Column<int> item{this, "item"}, num{this, "num"};
  ActivityAnniversaryBossDamageTable() { parse("activity_anniversary_boss_damage"); }
};
TABLE(ActivityAnniversaryBossDamageTable, activityAnniversaryBossDamage)

// -- Cakes, wishes and missions

struct ActivityAnniversaryCakeTable : ConfigTable {  // by the day
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivityAnniversaryCakeTable() { parse("activity_anniversary_cake"); }
  int days() const { return static_cast<int>(ids().size()); }
};
TABLE(ActivityAnniversaryCakeTable, activityAnniversaryCake)

struct ActivityAnniWishingpoolTable : ConfigTable {
  Column<int> getWishTimes{this, "wish_times"}, getGiftId{this, "gift"}, getIcon{this, "icon"};
  ActivityAnniWishingpoolTable() { parse("activity_anniversary_wish_gift"); }
};
TABLE(ActivityAnniWishingpoolTable, activityAnniWishingpool)

// What others wish for.
struct ThirdAnniWishTextTable : ConfigTable {
  Column<std::string> text{this, "text"};
  ThirdAnniWishTextTable() { parse("activity_anniversary_wish_text"); }
};
TABLE(ThirdAnniWishTextTable, thirdAnniWishText)

struct ThirdAnniversaryMissionTable : ConfigTable {
  Column<std::string> name{this, "name"}, mesc{this, "mesc"};
  Column<int> condition{this, "condition"};  // how often
  Column<std::vector<int>> itemIds{this, "item_ids"}, itemNums{this, "item_nums"};
  GoalColumns goal{this};
  ThirdAnniversaryMissionTable() { parse("activity_anniversary_mission"); }
};
TABLE(ThirdAnniversaryMissionTable, thirdAnniversaryMission)

// -- The diary

struct ThirdAnniversaryWordTable : ConfigTable {
  Column<std::string> word{this, "word"};
  Column<int> itemId{this, "item_id"};
  Column<std::string> getWay{this, "get_way"}, rate{this, "rate"};  // as the player reads them
  ThirdAnniversaryWordTable() { parse("activity_collect_word"); }
};
TABLE(ThirdAnniversaryWordTable, thirdAnniversaryWord)

struct ThirdAnniversaryWordRewardTable : ConfigTable {
  Column<int> gift{this, "gift"};
  Column<std::vector<int>> wordTypes{this, "word_types"};  // it takes one of each
  ThirdAnniversaryWordRewardTable() { parse("activity_collect_word_reward"); }
};
TABLE(ThirdAnniversaryWordRewardTable, thirdAnniversaryWordReward)

// What brings lost words each day.
struct ThirdAnniWordFindTable : ConfigTable {
  Column<std::string> name{this, "name"};
  GoalColumns goal{this};
  Column<int> num{this, "num"};  // how often the goal has to be met
  Column<int> gift{this, "gift"};
  ThirdAnniWordFindTable() { parse("activity_collect_word_find"); }
};
TABLE(ThirdAnniWordFindTable, thirdAnniWordFind)

struct ThirdAnniWordRankTable : FairRankTable {
  ThirdAnniWordRankTable() : FairRankTable("activity_collect_word_rank") {}
};
TABLE(ThirdAnniWordRankTable, thirdAnniWordRank)

}  // namespace vyn
