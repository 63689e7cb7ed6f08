#pragma once

#include "game/tasks/missions/goal_columns.h"

namespace vyn {

// Goals for a long time. Each has one or more tiers, with a target and points of their own.
struct AchievementTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> desc{this, "desc", lines};  // takes a tier's target
  Column<std::vector<int>> condition{this, "condition"};
  Column<std::vector<int>> points{this, "points"};
  Column<std::string> icon{this, "icon"};  // the beginning of its pictures' paths
  Column<std::string> tip{this, "tip"};
  Column<int> isDailyUpdate{this, "is_daily_update"};
  Column<int> isHide{this, "is_hide"};
  Column<int> stamp{this, "stamp"};  // 1: it is one of a kind
  GoalColumns goal{this};
  AchievementTable() { parse("achievement"); }

  std::string iconOfTier(int id, int tier) const {
    return icon(id) + std::to_string(tier) + ".png";
  }
};

TABLE(AchievementTable, achievement)

// The levels to which their points lead, from 1 on.
struct AchievementLevelTable : ConfigTable {
  Column<int> pointCondition{this, "point_condition"};
  Column<std::string> levelName{this, "level_name"};
  Column<std::string> icon{this, "icon"};
  Column<std::string> desc{this, "desc"};
  Column<std::vector<int>> itemNums{this, "item_nums"};
  AchievementLevelTable() { parse("achievement_level"); }

  std::vector<int> items(int lev) const {
    return nth(items_(lev), 1) == 0 ? TableList<int>() : items_(lev);
  }
  bool hasAward(int lev) const { return nth(items_(lev), 1) > 0; }
  // Whether this is the last level with an award.
  bool isMaxCanAwardLev(int lev) const {
    return !has(lev + 1) || (nth(items_(lev), 1) >= 0 && nth(items_(lev + 1), 1) == 0);
  }
  int maxLev() const { return static_cast<int>(size()); }
  int getLevByPoint(int64_t points) const {
    int lev = maxLev();
    while (lev > 1 && pointCondition(lev) > points) --lev;
    return std::max(lev, 1);
  }

 private:
  Column<std::vector<int>> items_{this, "items"};
};

TABLE(AchievementLevelTable, achievementLevel)

// The state of a level's award.
struct LevelAward {
  enum Value { TAKEN = -1, NOT_REACHED = 0, DUE = 1 };
};

}  // namespace vyn
