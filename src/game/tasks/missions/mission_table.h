#pragma once

#include <set>

#include "game/tasks/missions/goal_columns.h"

namespace vyn {

// Whether missions pay what their second set of columns says.
bool hasNewMissionRewards();

// A column and its twin NAME_new.
template <class T>
class SwitchedColumn {
 public:
  SwitchedColumn(const ConfigTable* table, const std::string& name, T otherwise = {})
      : first(table, name, otherwise), second(table, name + "_new", otherwise) {}
  const T& operator()(int id) const { return hasNewMissionRewards() ? second(id) : first(id); }

  Column<T> first, second;
};

// All missions: the ordinary ones, and those that awaken a hero, awaken it again, or awaken a pet.
struct MissionTable : ConfigTable {
  MissionTable();

  // -- Ordinary missions

  Column<std::string> name{this, "name"};
  SwitchedColumn<std::string> icon{this, "icon"};  // "0" for none
  Column<int> type{this, "type"};                  // of TaskType
  Column<int> newType{this, "new_type"};
  Column<int> getDetailType{this, "detail_type"};
  Column<std::string> des{this, "desc"};
  Column<std::string> open_req{this, "req", "0"};
  Column<int> display{this, "display"};    // 1: it is listed
  Column<int> medal{this, "medal"};        // the activity points that it earns
  Column<int> task_req{this, "task_req"};  // of TaskReq
  int task_num(int id) const;              // how often it has to be done
  // The seconds of the day of a TIME_SPAN (from and to) or an ACTIVITY_MEAL_TIME.
  const std::vector<int>& task_times(int id) const { return awakeTaskNum(id); }
  int goto_type(int id) const;
  int goto_value(int id) const;
  // The feature to which it leads if its go type and requirement name none.
  Column<std::string> jumpWindow{this, "jump_window"};

  SwitchedColumn<int> gold{this, "money"};
  SwitchedColumn<int> exp{this, "exp"};
  SwitchedColumn<int> crystal{this, "diamond"};
  SwitchedColumn<int> spiritStone{this, "soul"};
  SwitchedColumn<int> guildCoin{this, "badge"};
  SwitchedColumn<std::string> award{this, "award_id", "0"};  // an item, or "1|energy"
  SwitchedColumn<int> award_num{this, "num"};
  int awardItem(int id) const;    // 0 for none
  int awardEnergy(int id) const;  // the same
  int power(int id) const;        // the energy of the first set of columns
  Column<int> vip{this, "vip"};   // from this level on, exCoin joins the guild coins
  Column<int> exCoin{this, "ex_badge"};
  Column<int> vipExp{this, "vip_exp"};
  Column<std::vector<std::string>> getShowAward{this, "show_award"};
  Column<int> marchCoin{this, "march_coin_new"};
  Column<int> battlePassScore{this, "battlepass_score"};

  // The wait for each meal, from the beginning of the one before.
  struct MealTime {
    int startTime = 0, endTime = 0;
  };
  std::map<int, MealTime> getMealTimeTable() const;

  // For the server: what it counts, and what has to come first.
  GoalColumns goal{this};
  Column<int> neededFunction{this, "function_id"};
  Column<int> neededMission{this, "after"};
  Column<int> neededHero{this, "hero_id"};
  Column<int> insteadOf{this, "instead_of"};  // replaces that one on days on which it can't be done
  // What it draws each day: the mission whose goal this row may be, and the inscription it awards.
  Column<int> drawnFor{this, "drawn_for"};
  Column<int> inscriptionLevel{this, "inscript_level"};

  // -- Awakening

  bool isAwakeMission(int id) const { return ofHeroes_.contains(id); }
  bool isAwakeTwiceMission(int id) const { return ofAwakened_.contains(id); }
  bool isPetAwakeMission(int id) const { return ofPets_.contains(id); }
  Column<std::string> title{this, "title_icon"};
  Column<int> stage{this, "stage"};
  Column<int> beforeAwakenID{this, "table_id"};
  Column<int> afterAwakenID{this, "awaken_table_id"};
  Column<int> preMissionID{this, "task_id"};
  Column<int> sufMissionID{this, "next_task_id"};  // 0 for the last
  Column<std::vector<int>> awakeTaskNum{this, "task_num"};
  Column<std::vector<int>> goIDs{this, "go_id"};  // the stages to which it sends the player
  Column<std::string> awakeIcon{this, "icon"};
  const std::string& campaignIcons(int id) const { return awakeIcon(id); }
  Column<std::vector<std::string>> heroIcons{this, "hero_icon"};
  Column<int> pet_campaign_id{this, "pet_campaign_id"};
  Column<int> awaken_piece{this, "awaken_piece"};
  Column<int> items{this, "item"};  // what it needs
  Column<int> awakeMaterial{this, "awaken_material"};
  Column<std::vector<int>> trialChallenges{this, "trial_challenge"};
  Column<int> copyChallenges{this, "copy_challenge"};  // of AwakeStage3MissionType
  Column<int> challengeNums{this, "challenge_num"};    // the monster or the damage of that
  Column<std::string> missionDesc{this, "mission_desc"};
  Column<std::string> heroDesc{this, "hero_desc"};
  Column<std::vector<std::string>> missionTypeName{this, "mission_type"};
  Column<std::string> goalName{this, "goal_name"};
  std::vector<int> getGiveUpDelItems(int id) const;

  int getMissionIDByTableIDAndStage(int tableID, int wanted) const;  // 0 for none
  int getAwakeMaxStageByBeforeID(int tableID) const;

 private:
  std::set<int> parseMore(const std::string& file, Renamed columns = {});

  Column<std::vector<int>> deletedItems_{this, "delete_item"};
  Index<int> ofUnit_{&beforeAwakenID};
  std::set<int> ofHeroes_, ofAwakened_, ofPets_;
};

TABLE(MissionTable, mission)

// The steps of the activity points: 1 to 5 are the day's, and those from 6 on the week's.
struct MissionRewardTable {
  static constexpr int lastDailyStep = 5;

  int medal(int step) const;
  int gift(int step) const;
  int gift2(int step) const;  // for a player at the top level
  int dailySteps() const { return static_cast<int>(day_.size()); }
  int weeklySteps() const { return static_cast<int>(week_.size()); }

 private:
  struct Steps : ConfigTable {
    Steps(const char* file, const char* giftName, const char* secondName)
        : gift(this, giftName), gift2(this, secondName) {
      parse(file);
    }
    Column<int> medal{this, "medal"}, gift, gift2;
  };
  Steps day_{"mission_reward_daily", "gift_exp", "gift_march_coin"};
  Steps week_{"mission_reward_week", "gift", "gift"};
};

TABLE(MissionRewardTable, missionReward)

}  // namespace vyn
