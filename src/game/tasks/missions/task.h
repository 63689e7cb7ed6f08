#pragma once

#include <map>
#include <set>

#include "base/models/model.h"
#include "game/tasks/missions/mission_table.h"
#include "names/AwakeType.h"
#include "names/TaskType.h"

namespace vyn {

// One mission of the player.
struct MissionRecord {
  int table_id = 0;
  bool is_complete = false, is_reward = false;
  int64_t count = 0;
  int goal = 0;           // the row that the day's random mission stands for
  int inscript_id = 0;    // an inscription that it awards
  bool is_going = false;  // an awakening that is under way
  int awake_type = 0;
  int hero_id = 0;  // under which a hero's own mission is filed

  static MissionRecord from(const Value& record);
};

// The player's missions by TaskType, and the activity points that they have earned. Any reply may
// bring their progress; screens are notified by ON_MISSION_STATE_CHANGE.
//
// Requests whose ids are 0 aren't sent.
class Task : public BaseModel {
 public:
  using Missions = std::vector<MissionRecord>;
  void onRegister() override;

  // Type 0 is the current one. `done` is called only on success, except for the pass's CHALLENGE.
  void loadTaskByType(int taskType = 0, Done done = {}, bool force = false);
  void initData(const Value& reply, int taskType);
  void onTaskBackendEvent(const Value& reply);
  // Every type is loaded again when it is next asked for.
  void clearTaskCache();
  int getCurTaskType() const { return curTaskType_; }
  void setCurTaskType(int taskType);

  // What a list shows, in its order.
  Missions getTaskByType(int taskType = TaskType::DAILY) const;
  Missions getTaskList(int taskType) const;
  Missions getPartnerTaskList(int taskType = TaskType::PARTNER) const;
  std::vector<int> getTaskIDs(int taskType) const;
  Missions filterDailyTask() const;  // those whose time it is
  const MissionRecord* getTaskByID(int tableID, int taskType) const;

  void getTaskReward(int tableID, int taskType, Done done = {});
  void getPartnerTaskReward(int tableID, int heroTableID, int taskType, Done done = {});

  // -- Activity points. Steps count from 1, and the caller that claims one also marks it.

  int getDailyHuoyue() const { return day_.points; }
  int getWeekHuoyue() const { return week_.points; }
  const std::vector<int>& getDailyHuoyueAwards() const { return day_.awards; }
  const std::vector<int>& getWeeklyHuoyueAwards() const { return week_.awards; }
  void setDailyHuoyueAwards(int index) { day_.mark(index); }
  void setWeeklyHuoyueAwards(int index) { week_.mark(index); }
  void getDailyHuoyueAward(int index, Done done = {});
  void getWeekHuoyueAward(int index, Done done = {});
  int dailyLeftTime = 0;

  // -- Awakening, by AwakeType. The first three return a mission's id, or 0.

  int isHasAwakeOpen(int awakeType) const;  // under way, for any hero
  int isAwaking(int heroTableID, int awakeType) const;
  int isActiveAwake(int heroTableID, int awakeType) const;  // also one that was given up

  void openAwakeTask(int missionID, int awakeType, Done done = {});
  void giveUpTask(int missionID, int awakeType, Done done = {});
  // Uses up a wishing item. The caller shows what came: the reply's `item_num` of `item_id`.
  void getAwakeItem(Done done = {});

 private:
  using ByID = std::map<int, MissionRecord>;
  struct Activity {
    int points = 0;
    std::vector<int> awards;  // 1 for a step that was claimed
    void mark(int index);
  };

  void store(int taskType, const Value& record);
  void storeOfHero(const std::string& hero, const Value& record);
  void earnPoints(int tableID);
  void tellOfMissions();
  template <class Test>
  int findAwakening(int awakeType, Test test) const;

  int curTaskType_ = TaskType::DAILY;
  std::map<int, ByID> tasks_;
  std::map<int, ByID> partnerTasks_;  // by hero
  std::set<int> loadedTypes_;
  Activity day_, week_;
};

}  // namespace vyn
