#include "game/tasks/missions/mission_table.h"

#include "base/tables/function_open.h"
#include "base/text/text.h"
#include "names/FunctionID.h"
#include "names/TaskReq.h"

namespace vyn {
namespace {

int energyIn(const std::string& award) {
  const auto numbers = splitToNumber(award, '|');
  return numbers.size() >= 2 && numbers[0] == 1 ? static_cast<int>(numbers[1]) : 0;
}

}  // namespace

bool hasNewMissionRewards() {
  return tables::functionOpen->open_control(FunctionID::ID_REWARD_CHANGE) == 1;
}

MissionTable::MissionTable() {
  parse("mission");
  ofHeroes_ = parseMore("awaken_mission");
  ofAwakened_ = parseMore("bloodline_mission");
  ofPets_ = parseMore("pet_awaken_mission", {{"pet_icon", "hero_icon"}});
}

std::set<int> MissionTable::parseMore(const std::string& file, Renamed columns) {
  const ptrdiff_t before = std::ssize(ids());
  parse(file, "id", columns);
  return {ids().begin() + before, ids().end()};
}

int MissionTable::task_num(int id) const {
  switch (task_req(id)) {
    case TaskReq::STAGE_COUNT:
    case TaskReq::CENTER_ACTIVITY_UPGRADE:
      return nth(awakeTaskNum(id), 2);
    case TaskReq::SUMMON_SPECIFIC_HERO:
      return 1;
    default:
      return nth(awakeTaskNum(id), 1);
  }
}

int MissionTable::goto_type(int id) const { return nth(goIDs(id), 1); }

int MissionTable::goto_value(int id) const { return nth(goIDs(id), 2); }

int MissionTable::awardItem(int id) const {
  const auto numbers = splitToNumber(award(id), '|');
  return numbers.size() == 1 ? static_cast<int>(numbers[0]) : 0;
}

int MissionTable::awardEnergy(int id) const { return energyIn(award(id)); }

int MissionTable::power(int id) const { return energyIn(award.first(id)); }

std::map<int, MissionTable::MealTime> MissionTable::getMealTimeTable() const {
  std::map<int, MealTime> meals;
  for (int id : ids()) {
    if (task_req(id) != TaskReq::TIME_SPAN) continue;
    meals[id] = {lookUp(meals, id - 1).endTime, nth(task_times(id), 1)};
  }
  return meals;
}

std::vector<int> MissionTable::getGiveUpDelItems(int id) const {
  std::vector<int> deleted = deletedItems_(id);
  std::erase(deleted, 0);
  return deleted;
}

int MissionTable::getMissionIDByTableIDAndStage(int tableID, int wanted) const {
  if (tableID == 0) return 0;
  for (int id : ofUnit_(tableID)) {
    if (stage(id) == wanted) return id;
  }
  return 0;
}

int MissionTable::getAwakeMaxStageByBeforeID(int tableID) const {
  constexpr int usualStages = 3;
  const auto stages = std::ranges::count_if(
      ofUnit_(tableID), [this](int id) { return isAwakeMission(id) || isAwakeTwiceMission(id); });
  return stages > 0 ? static_cast<int>(stages) : usualStages;
}

int MissionRewardTable::medal(int step) const {
  return step > lastDailyStep ? week_.medal(step - lastDailyStep) : day_.medal(step);
}

int MissionRewardTable::gift(int step) const {
  return step > lastDailyStep ? week_.gift(step - lastDailyStep) : day_.gift(step);
}

int MissionRewardTable::gift2(int step) const {
  return step > lastDailyStep ? week_.gift2(step - lastDailyStep) : day_.gift2(step);
}

}  // namespace vyn
