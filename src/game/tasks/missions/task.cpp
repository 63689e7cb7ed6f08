#include "game/tasks/missions/task.h"

#include "base/data/lists.h"
#include "base/requests/push.h"
#include "base/requests/reply_extras.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/team/team_sources.h"
#include "game/shops/battle_pass/battle_pass.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/awakening.h"
#include "game/state/progress/world_map.h"
#include "game/tasks/missions/mission_ids.h"
#include "names/TaskReq.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

bool isItsTime(int id, int now) {
  constexpr int shownBefore = 2 * 3600, morningEnd = 5 * 3600;
  const std::vector<int>& times = tables::mission->task_times(id);
  switch (tables::mission->task_req(id)) {
    case TaskReq::TIME_SPAN:
      return nth(times, 1) < now && now < nth(times, 2);
    case TaskReq::ACTIVITY_MEAL_TIME: {
      const int wait = nth(times, 1) - now;
      return (wait != 0 && wait < shownBefore) || now < morningEnd;
    }
    default:
      return true;
  }
}

// Lower ones come first.
std::array<int, 3> placeInList(const MissionRecord& mission, int taskType) {
  const int isOpen = !mission.is_complete;
  switch (taskType) {
    case TaskType::DAILY:
      return {mission.is_reward, isOpen, -mission.table_id};
    case TaskType::AWAKE:
      return {isOpen, !mission.is_going, mission.awake_type};
    case TaskType::PARTNER:
      return {isOpen, mission.table_id};
    default:
      return {isOpen, -mission.table_id};
  }
}

void addListed(Task::Missions& list, const std::map<int, MissionRecord>& missions) {
  for (const auto& [id, mission] : missions) {
    if (tables::mission->display(id) == 1) list.push_back(mission);
  }
}

void setSecondStage(int missionID, int awakeType, int stage) {
  if (awakeType != AwakeType::HERO_TWICE) return;
  const Ref<Hero> hero = selfPlayer().getHeroByTableID(tables::mission->beforeAwakenID(missionID));
  if (hero) hero->setAwakeTwiceStage(stage);
}

template <int awakeType>
std::optional<AwakeningFight> runningAwakening() {
  const int id = model<Task>().isHasAwakeOpen(awakeType);
  if (id == 0) return {};
  const MissionTable& table = *tables::mission;
  return AwakeningFight{id,
                        table.stage(id),
                        getMissionGoIDs(table.goIDs(id)),
                        table.beforeAwakenID(id),
                        table.copyChallenges(id),
                        table.challengeNums(id),
                        awakeType == AwakeType::PET};
}

const Registered<AwakeningFightSource> heroAwakeningForTeams{{runningAwakening<AwakeType::HERO>}};
const Registered<AwakeningFightSource> petAwakeningForTeams{{runningAwakening<AwakeType::PET>}};
const Registered<AwakeMissionSource> awakeningForFights{
    {[](int id) { return tables::mission->challengeNums(id); },
     [](int id) { return tables::mission->sufMissionID(id); }}};

const Registered<AwakeMissions> awakeningForHeroScreen{
    {[](int hero, int kind) { return model<Task>().isAwaking(hero, kind); },
     [](int hero, int kind) { return model<Task>().isActiveAwake(hero, kind); },
     [](int kind) { return model<Task>().isHasAwakeOpen(kind); },
     [](int id) { return isInTable(model<Task>().getTaskIDs(TaskType::AWAKE), id); },
     [](int hero, int stage) {
       return tables::mission->getMissionIDByTableIDAndStage(hero, stage);
     },
     [](int id, int kind, const Done& done) { model<Task>().openAwakeTask(id, kind, done); }}};

const OnPush awakeningsOfLogin{Push::LoginPart, mid::AWAKE_MISSION_LIST, [](const Value& reply) {
                                 model<Task>().initData(reply, TaskType::AWAKE);
                               }};
const ReplyExtra progressWithReplies{
    "", [](const Value& reply) { model<Task>().onTaskBackendEvent(reply); }};

}  // namespace

MissionRecord MissionRecord::from(const Value& record) {
  return {.table_id = record["table_id"].toInt(),
          .is_complete = record["is_complete"].toInt() == 1,
          .is_reward = record["is_reward"].toInt() == 1,
          .count = record["count"].integer(),
          .goal = record["goal"].toInt(),
          .inscript_id = record["inscript_id"].toInt(),
          .is_going = record["is_going"].toInt() == 1,
          .awake_type = record["awake_type"].toInt()};
}

void Task::onRegister() {
  registerEvent(event::UPDATE_MISSION_ONTIME, [this](const Event&) {
    if (selfPlayer().hasLogin()) loadTaskByType();
  });
  for (int name : {event::NEW_DAY, event::LOGIN_RELOADED}) {
    registerEvent(name, [this](const Event&) { loadedTypes_.clear(); });
  }
  std::vector<int> mealBegins;
  for (const auto& [id, meal] : tables::mission->getMealTimeTable()) {
    mealBegins.push_back(meal.endTime + 1);
  }
  // Reloads the missions when a meal begins, so that an open list shows it.
  serverTime().atSeconds(mealBegins, *this, [this] {
    if (selfPlayer().hasLogin()) loadTaskByType(TaskType::DAILY, {}, true);
  });
}

// -- Loading

void Task::loadTaskByType(int taskType, Done done, bool force) {
  if (taskType == 0) taskType = curTaskType_;
  if (taskType == TaskType::CHALLENGE) return model<BattlePass>().loadInfo(done);
  if (!force && loadedTypes_.contains(taskType)) return done();
  ask(mid::TASK_LOAD_BY_TYPE, {{"mission_type", taskType}})
      .onOk([this, taskType](const Value& reply) {
        loadedTypes_.insert(taskType);
        initData(reply, taskType);
      })
      .thenOrQuietly(done.onlyOk());
}

void Task::initData(const Value& reply, int taskType) {
  if (taskType == TaskType::PARTNER) {
    partnerTasks_.clear();
    for (const auto& [hero, missions] : reply["mission_list"].fields()) {
      storeOfHero(hero, missions[0]);
    }
  } else {
    tasks_.erase(taskType);
    for (const Value& record : reply["mission_list"]) store(taskType, record);
  }
  const Value& extra = reply["extra_info"];
  if (extra) dailyLeftTime = extra["daily_left_time"].toInt();
  if (const Value& info = extra["huoyue_info"]) {
    day_ = {info["day_huoyue"].toInt(), info["day_award"].integers()};
    week_ = {info["week_huoyue"].toInt(), info["week_award"].integers()};
  }
}

void Task::onTaskBackendEvent(const Value& reply) {
  constexpr std::pair<const char*, int> lists[] = {
      {"daily_mission_", TaskType::DAILY}, {"mainline_mission_", TaskType::GROW},
      {"awake_mission_", TaskType::AWAKE}, {"twice_awake_mission_", TaskType::AWAKE},
      {"story_mission_", TaskType::STORY}, {"pet_awake_mission_", TaskType::AWAKE}};
  bool hasNews = reply.has("partner_mission_");
  for (const auto& [field, taskType] : lists) {
    hasNews = hasNews || reply.has(field);
    for (const Value& record : reply[field]) store(taskType, record);
  }
  auto storeByHero = [this](const Value& byHero) {
    for (const auto& [hero, record] : byHero.fields()) storeOfHero(hero, record);
  };
  for (const Value& byHero : reply["partner_mission_"]) storeByHero(byHero);
  for (const auto& [key, byHero] : reply["partner_mission_"].fields()) storeByHero(byHero);
  if (hasNews) tellOfMissions();
}

void Task::store(int taskType, const Value& record) {
  const MissionRecord mission = MissionRecord::from(record);
  if (mission.table_id != 0) tasks_[taskType][mission.table_id] = mission;
}

void Task::storeOfHero(const std::string& hero, const Value& record) {
  MissionRecord mission = MissionRecord::from(record);
  mission.hero_id = Value(hero).toInt();
  if (mission.table_id != 0) partnerTasks_[mission.hero_id][mission.table_id] = mission;
}

void Task::clearTaskCache() {
  curTaskType_ = TaskType::DAILY;
  loadedTypes_.clear();
}

void Task::setCurTaskType(int taskType) {
  if (taskType != 0) curTaskType_ = taskType;
}

// -- Lists

Task::Missions Task::getTaskByType(int taskType) const {
  Missions list = taskType == TaskType::DAILY     ? filterDailyTask()
                  : taskType == TaskType::PARTNER ? getPartnerTaskList()
                                                  : getTaskList(taskType);
  std::ranges::stable_sort(list, {}, [taskType](const MissionRecord& mission) {
    return placeInList(mission, taskType);
  });
  return list;
}

Task::Missions Task::getTaskList(int taskType) const {
  Missions list;
  addListed(list, lookUp(tasks_, taskType));
  return list;
}

Task::Missions Task::getPartnerTaskList(int taskType) const {
  Missions list;
  if (taskType != TaskType::PARTNER) return list;
  for (const auto& [hero, missions] : partnerTasks_) addListed(list, missions);
  return list;
}

std::vector<int> Task::getTaskIDs(int taskType) const {
  std::vector<int> ids;
  for (const MissionRecord& mission : getTaskList(taskType)) ids.push_back(mission.table_id);
  return ids;
}

Task::Missions Task::filterDailyTask() const {
  Missions list = getTaskList(TaskType::DAILY);
  const int now = serverTime().getSecondsOfDay();
  std::erase_if(list, [now](const MissionRecord& one) { return !isItsTime(one.table_id, now); });
  return list;
}

const MissionRecord* Task::getTaskByID(int tableID, int taskType) const {
  const ByID& missions = lookUp(tasks_, taskType);
  const auto found = missions.find(tableID);
  return found == missions.end() ? nullptr : &found->second;
}

// -- Rewards

// The points that come among a mission's awards are counted here.
static Value withoutPoints(const Value& reply) {
  Value::List awards = reply["awards"].items();
  std::erase_if(awards, [](const Value& award) { return award.has("mission_huoyue"); });
  return awards;
}

void Task::getTaskReward(int tableID, int taskType, Done done) {
  if (tableID == 0 || taskType == 0) return;
  const Value params{{"table_id", tableID}};
  ask(mid::TAKE_MISSION_AWARD, params)
      .userdata(params)
      .grant(withoutPoints)
      .onOk([=, this](const Value&) {
        ByID& missions = tasks_[taskType];
        if (MissionIDs::isCard(tableID) && missions.contains(tableID)) {
          missions[tableID].is_reward = true;
        } else {
          missions.erase(tableID);
        }
        earnPoints(tableID);
      })
      .then(done);
}

void Task::getPartnerTaskReward(int tableID, int heroTableID, int taskType, Done done) {
  if (tableID == 0 || heroTableID == 0 || taskType == 0) return;
  ask(mid::TAKE_MISSION_AWARD, {{"table_id", tableID}, {"hero_table_id", heroTableID}})
      .grant(withoutPoints)
      .onOk([=, this](const Value&) {
        partnerTasks_[heroTableID].erase(tableID);
        earnPoints(tableID);
      })
      .then(done);
}

void Task::tellOfMissions() {
  dispatchEvent(event::ON_MISSION_STATE_CHANGE);
  changed();
}

void Task::earnPoints(int tableID) {
  day_.points += tables::mission->medal(tableID);
  week_.points += tables::mission->medal(tableID);
  tellOfMissions();
}

void Task::getDailyHuoyueAward(int index, Done done) {
  if (index > 0) ask(mid::GET_DAY_HUOYUE_AWARD, {{"index", index}}).grant("awards").then(done);
}

void Task::getWeekHuoyueAward(int index, Done done) {
  if (index > 0) ask(mid::GET_WEEK_HUOYUE_AWARD, {{"index", index}}).grant("awards").then(done);
}

void Task::Activity::mark(int index) {
  if (index < 1) return;
  const auto place = static_cast<size_t>(index);
  awards.resize(std::max(awards.size(), place));
  awards[place - 1] = 1;
}

// -- Awakening

template <class Test>
int Task::findAwakening(int awakeType, Test test) const {
  for (const auto& [id, mission] : lookUp(tasks_, TaskType::AWAKE)) {
    if (mission.awake_type == awakeType && test(mission)) return id;
  }
  return 0;
}

int Task::isHasAwakeOpen(int awakeType) const {
  return findAwakening(awakeType, [](const MissionRecord& mission) {
    return mission.is_going && !mission.is_reward;
  });
}

int Task::isAwaking(int heroTableID, int awakeType) const {
  return findAwakening(awakeType, [heroTableID](const MissionRecord& mission) {
    return mission.is_going && tables::mission->beforeAwakenID(mission.table_id) == heroTableID;
  });
}

int Task::isActiveAwake(int heroTableID, int awakeType) const {
  return findAwakening(awakeType, [heroTableID](const MissionRecord& mission) {
    return tables::mission->beforeAwakenID(mission.table_id) == heroTableID;
  });
}

void Task::openAwakeTask(int missionID, int awakeType, Done done) {
  if (missionID == 0 || awakeType == 0) return;
  ask(mid::TASK_AWAKE_OPEN, {{"mission_id", missionID}, {"awake_type", awakeType}})
      .onOk([=, this](const Value&) {
        setSecondStage(missionID, awakeType, tables::mission->stage(missionID));
        tellOfMissions();
      })
      .then(done);
}

void Task::giveUpTask(int missionID, int awakeType, Done done) {
  if (missionID == 0 || awakeType == 0) return;
  ask(mid::TASK_AWAKE_GIVE_UP, {{"mission_id", missionID}, {"awake_type", awakeType}})
      .spend([=](auto&) { return ownedAmounts(tables::mission->getGiveUpDelItems(missionID)); })
      .onOk([=, this](const Value&) {
        setSecondStage(missionID, awakeType, 0);
        tellOfMissions();
      })
      .then(done);
}

void Task::getAwakeItem(Done done) {
  ask(mid::GET_AWAKE_ITEM, {{"item_num", 1}})
      .spend(tables::misc->awakeItem, 1)
      .grant([](const Value& reply) { return reply; }, Show::ByCaller)
      .onOk([this](const Value&) { tellOfMissions(); })
      .then(done);
}

MODEL(Task)

}  // namespace vyn
