#include "game/activities/maps/stage_map.h"

#include <algorithm>

#include "base/data/lists.h"
#include "names/EconomicType.h"

namespace vyn {

const char* MapStageTable::money(int stage) const {
  const int type = costType(stage);
  return type == EconomicType::MANA ? "mana" : type == EconomicType::CRYSTAL ? "crystal" : "energy";
}

std::vector<int> MapStageTable::startPoints() const {
  std::vector<int> starts;
  std::ranges::copy_if(ids(), std::back_inserter(starts),
                       [this](int stage) { return lastOrNone_(stage) == 0; });
  return starts;
}

std::string MapStageTable::itemKey(int stage) const {
  return (inCampNum(stage) < 0 ? "-" : "") + std::to_string(inCampItem(stage));
}

bool StarBonusTable::isDue(int bonus, int64_t stars, const Value& taken) const {
  return has(bonus) && starNums(bonus) <= stars && taken[bonus - 1].toInt() == 0;
}

bool StarBonusTable::isOneDue(int64_t stars, const Value& taken) const {
  return std::ranges::any_of(ids(), [&](int bonus) { return isDue(bonus, stars, taken); });
}

namespace stageMap {
namespace {

const Value& recordOf(const Value& stages, int stage) { return stages[std::to_string(stage)]; }
bool isThere(const Value& stages, int stage) { return !recordOf(stages, stage).empty(); }

// A 0 ends such a list.
std::vector<int> upToZero(const std::vector<int>& stages) {
  return {stages.begin(), std::ranges::find(stages, 0)};
}

void open(Value& stages, int stage, bool isOpen) {
  if (isThere(stages, stage)) return;
  stages.set(std::to_string(stage), {{"count", 0}, {"star", 0}, {"is_open", isOpen ? 1 : 0}});
}

}  // namespace

Value initialStages(const MapStageTable& table) {
  Value stages = Value::record();
  for (int start : table.startPoints()) open(stages, start, true);
  return stages;
}

std::vector<int> visibleStages(const MapStageTable& table, const Value& stages) {
  std::vector<int> found = table.startPoints();
  for (size_t i = 0; i < found.size(); ++i) {
    const int stage = found[i], item = table.itemCampaignId(stage);
    for (const std::vector<int>& next :
         {table.nextCampaignId(stage), table.nextHardCampaignId(item)}) {
      std::ranges::copy_if(upToZero(next), std::back_inserter(found),
                           [&](int one) { return isThere(stages, one) && !isInTable(found, one); });
    }
  }
  return found;
}

std::vector<int> recordResult(const MapStageTable& table, Value& stages, int stage, int star) {
  Value record = recordOf(stages, stage);
  record.set("count", record["count"].integer() + 1);
  record.set("star", std::max<int64_t>(record["star"].integer(), star));
  stages.set(std::to_string(stage), record);
  if (star <= 0) return {};

  const int type = table.campaignType(stage);
  std::vector<int> next;
  if (type == ActivityCampaignType::STORY) {
    open(stages, table.itemCampaignId(stage), true);
    next = upToZero(table.nextCampaignId(stage));
  } else if (type == ActivityCampaignType::ITEM) {
    next = upToZero(table.nextHardCampaignId(stage));
  }
  std::erase_if(next, [&](int one) { return isThere(stages, one); });
  for (int one : next) open(stages, one, type == ActivityCampaignType::STORY);
  return next;
}

int64_t stars(const MapStageTable& table, const Value& stages) {
  int64_t sum = 0;
  for (const auto& [id, record] : stages.fields()) {
    const int64_t stage = Value(id).integer();
    if (table.campaignType(stage) != ActivityCampaignType::STORY) sum += record["star"].integer();
  }
  return sum;
}

bool canUnlock(const MapStageTable& table, int stage, int64_t count) {
  return std::abs(count) >= std::abs(table.inCampNum(stage));
}

}  // namespace stageMap
}  // namespace vyn
