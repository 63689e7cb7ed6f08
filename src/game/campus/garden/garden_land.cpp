#include "game/campus/garden/garden_land.h"

#include "base/data/lists.h"
#include "base/requests/ask.h"
#include "base/tables/misc.h"
#include "game/campus/garden/garden_tables.h"

namespace vyn {

GardenLand GardenLand::from(const Value& record) {
  GardenLand land{.id = record["field_id"].toInt(),
                  .isPlanted = record["status"].toInt() == 1,
                  .flower = record["seed_id"].toInt(),
                  .thirstyValue = record["thirsty_value"].toInt(),
                  .fertilizeTimes = record["fertilize_times"].toInt(),
                  .stealTimes = record["steal_times"].toInt(),
                  .stealPlayers = record["steal_players"].integers()};
  update(land.endTime, record["end_time"]);
  update(land.thirstyTime, record["thirsty_time"]);
  return land;
}

bool GardenLand::wasPickedBy(int64_t player) const { return isInTable(stealPlayers, player); }

bool GardenLand::isPickedBare() const {
  return std::ssize(stealPlayers) >= tables::activityGardenFlower->pickLimit(flower);
}

int GardenLand::thirst(int64_t now) const {
  const int64_t units =
      thirstyValue + std::max<int64_t>(std::min(now, endTime) - thirstyTime, 0) / unit;
  return static_cast<int>(
      std::min<int64_t>(units, tables::activityGardenFlower->witherLimit(flower)));
}

int GardenLand::harvest(int64_t now) const {
  const ActivityGardenFlowerTable& table = *tables::activityGardenFlower;
  return table.maxGain(flower) - table.witherParam(flower) * thirst(now) -
         table.pickParam(flower) * std::min(stealTimes, table.pickLimit(flower));
}

int64_t fertiliserSeconds() {
  return static_cast<int64_t>(GardenLand::unit * tables::misc->activityGardenFertilizeTime);
}

}  // namespace vyn
