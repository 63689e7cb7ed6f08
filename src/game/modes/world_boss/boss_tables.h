#pragma once

#include "base/data/config_table.h"

// The bosses that can't be beaten, only hurt, and what hurting them brings.
namespace vyn {

struct ScoreBossTable : ConfigTable {
  static constexpr int minLevel = 20;  // of players who may fight one

  Column<std::string> campaign_name{this, "campaign_name"}, name{this, "name"};
  Column<std::string> campaign_des{this, "campaign_des"}, open_explain{this, "open_explain"};
  NumberedColumn<int> skill{this, "skill", 4};
  Column<int> modelID{this, "model_id"}, monsterID{this, "monster_id"};
  Column<int> fight_id{this, "fight_id"};
};

struct WorldBossTable : ScoreBossTable {
  Column<std::string> need_brave{this, "dungeon_brave_node"}, open_function{this, "open_function"};
  Column<int> stone{this, "defeat_stone"};
  WorldBossTable() {
    constexpr int first = 10011, last = 10015;
    parse("dungeon_campaign", "campaign_id");
    for (int id : ids()) {
      if (id < first || id > last) continue;
      boss_id.push_back(id);
      ids_[id] = ++boss_num;
    }
  }

  TableList<int> boss_id;   // the rows that are world bosses
  std::map<int, int> ids_;  // their places among these, from 1
  int boss_num = 0;
};
TABLE(WorldBossTable, worldBoss)

// The nian and the thief.
struct NianBossTable : ScoreBossTable {
  Column<std::string> need_brave{this, "boss_brave_node"};
  Column<int> rewardItem{this, "reward_item"};
  NianBossTable() { parse("newyear_campaign", "campaign_id"); }
};
TABLE(NianBossTable, nianBoss)

// A row holds for a fight's damage up to its `range`. No damage brings nothing, and neither does
// more than the last range.
struct DamageRewardTable : ConfigTable {
  int getDiamond(int64_t damage) const { return diamond_(bracket(damage)); }
  int getMana(int64_t damage) const { return mana_(bracket(damage)); }

 protected:
  int bracket(int64_t damage) const {
    int found = 0;
    for (int id : ids()) {
      if (damage > 0 && range_(id) >= damage && (found == 0 || id < found)) found = id;
    }
    return found;
  }

 private:
  Column<int> range_{this, "range"}, diamond_{this, "defeat_diamond"}, mana_{this, "defeat_mana"};
};

struct WorldBossRewardTable : DamageRewardTable {
  WorldBossRewardTable() { parse("dungeon_reward"); }
  int getStone(int64_t damage) const { return stone_(bracket(damage)); }

 private:
  Column<int> stone_{this, "defeat_stone"};
};
TABLE(WorldBossRewardTable, worldBossReward)

struct SeasonBossRewardTable : DamageRewardTable {
  int getCulture(int64_t value) const { return culture_(bracket(value)); }
  const std::vector<int>& getItems(int64_t value) const { return items_(bracket(value)); }
  const std::vector<int>& getItemNums(int64_t value) const { return nums_(bracket(value)); }

 private:
  Column<int> culture_{this, "defeat_culture"};
  Column<std::vector<int>> items_{this, "defeat_item"}, nums_{this, "defeat_item_num"};
};
struct NianBossRewardTable : SeasonBossRewardTable {
  NianBossRewardTable() { parse("newyear_boss_reward"); }
};
TABLE(NianBossRewardTable, nianBossReward)

// The thief's go by the rank that the fight has brought.
struct ThiefBossRewardTable : SeasonBossRewardTable {
  ThiefBossRewardTable() { parse("anniversary_boss_reward"); }
};
TABLE(ThiefBossRewardTable, thiefBossReward)

}  // namespace vyn
