#pragma once

#include "base/data/config_table.h"

// The Goldfish Pond: the fish, what their points buy, errands, and the quiz. Rows count from 1.
namespace vyn {

struct ActivitySummerGoldfishTable : ConfigTable {
  Column<std::string> color{this, "color"};
  Column<int> showOrder{this, "show_order"};
  Column<double> appearRate{this, "appear_rate"}, catchRate{this, "catch_rate"};  // per cent
  Column<int> pt{this, "pt"};  // the points that it brings
  ActivitySummerGoldfishTable() { parse("activity_summer_goldfish"); }

  int fishCount() const { return static_cast<int>(size()); }
  int getIdByOrder(int order) const {
    const auto id = std::ranges::find(ids(), order, [this](int one) { return showOrder(one); });
    return id == ids().end() ? 0 : *id;
  }
  // For each kind the sum up to it: for 50, 30 and 20 these are 50, 80 and 100.
  std::vector<double> appearAccumulateRate() const {
    std::vector<double> sums;
    for (int id = 1; id <= fishCount(); ++id) {
      sums.push_back((sums.empty() ? 0 : sums.back()) + appearRate(id));
    }
    return sums;
  }
};
TABLE(ActivitySummerGoldfishTable, activitySummerGoldfish)

struct ActivitySummerGoldfishShopTable : ConfigTable {
  Column<int> item{this, "item"}, num{this, "num", 1};
  Column<int> pt{this, "pt"};  // its price in points
  Column<int> buyLimit{this, "buy_limit"}, vipLimit{this, "vip_limit"};
  ActivitySummerGoldfishShopTable() { parse("activity_summer_goldfish_shop"); }
};
TABLE(ActivitySummerGoldfishShopTable, activitySummerGoldfishShop)

// Errands in chains: each opens once the one before it is done.
struct ActivitySummerTaskTable : ConfigTable {
  enum Type { FishCaught = 1, PointsWon, SuperNetsUsed, KindsCaught };

  Column<std::string> desc{this, "desc"};
  Column<int> taskType{this, "task_type"}, taskNum{this, "task_num"};
  Column<int> preTaskID{this, "task_id"}, nextTaskID{this, "next_task_id"};
  Column<int> gift{this, "gift"};
  ActivitySummerTaskTable() { parse("activity_summer_goldfish_task"); }
};
TABLE(ActivitySummerTaskTable, activitySummerTask)

struct ActivitySummerQuizTable : ConfigTable {
  Column<std::string> question{this, "question"};
  Column<int> answer{this, "answer"};  // the right one, 1 to 4
  ActivitySummerQuizTable() { parse("activity_summer_quiz"); }

  // Anything but 1, 2 and 3 is the last one.
  const std::string& getAnswer(int id, int number) const {
    return answers_(id, number >= 1 && number <= 3 ? number : 4);
  }

 private:
  NumberedColumn<std::string> answers_{this, "ans_", 4};
};
TABLE(ActivitySummerQuizTable, activitySummerQuiz)

// What a day's climb brings by its rank.
struct ActivitySummerQuizRewardTable : ConfigTable {
  Column<std::vector<int>> range{this, "range"};  // the first and the last rank
  Column<int> diamond{this, "diamond"};
  Column<std::vector<int>> item{this, "item"}, itemNum{this, "item_num"};
  ActivitySummerQuizRewardTable() { parse("activity_summer_quiz_reward"); }

  int rowOf(int rank) const {  // 0 for none
    const auto row = std::ranges::find_if(ids(), [this, rank](int id) {
      return nth(range(id), 1) <= rank && rank <= nth(range(id), 2);
    });
    return row == ids().end() ? 0 : *row;
  }
};
TABLE(ActivitySummerQuizRewardTable, activitySummerQuizReward)

}  // namespace vyn
