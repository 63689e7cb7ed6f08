#include "game/campus/dormitory/house.h"

#include <cmath>

#include "base/data/lists.h"
#include "base/requests/ask.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/state/attributes/house_tables.h"
#include "names/DormType.h"

namespace vyn {

HouseRecord HouseRecord::from(const Value& record) {
  HouseRecord house;
  update(house.house_id, record["house_id"]);
  update(house.table_id, record["table_id"]);
  update(house.floor, record["floor"]);
  update(house.pos, record["pos"]);
  update(house.house_name, record["house_name"]);
  update(house.is_hide, record["is_hide"]);
  update(house.partner_infos, record["partner_infos"]);
  update(house.expand_start_time, record["expand_start_time"]);
  update(house.praise_num, record["praise_num"]);
  update(house.is_has_praise, record["is_has_praise"]);
  update(house.last_enter_time, record["last_enter_time"]);
  if (record.has("expand_lev")) {
    house.expand_lev = std::clamp(record["expand_lev"].toInt(), 0, DormExpandTable::levels);
  }
  return house;
}

int HouseRecord::kind() const { return tables::dormHouse->maintype(table_id); }

const std::string& HouseRecord::shownName() const {
  return house_name.empty() ? tables::dormHouse->name(table_id) : house_name;
}

AreaSize HouseRecord::size() const {
  const DormHouseTable& houses = *tables::dormHouse;
  return areaOf(houses.areaLength(table_id) + expansions(),
                houses.areaWidth(table_id) + expansions(), houses.areaHeight(table_id));
}

int HouseRecord::heroNumLimit() const { return tables::dormHouseType->heroNum(kind()); }

bool HouseRecord::isCanExpand() const {
  return kind() == DormType::VILLA && expansions() < DormExpandTable::levels;
}

int64_t HouseRecord::expansionEnd() const {
  return expand_start_time + tables::dormExpand->costTimes(expansions() + 1);
}

int64_t HouseRecord::coolTime(int64_t now) const {
  if (kind() == DormType::LOUNGE) return 0;
  return static_cast<int64_t>(tables::misc->dormGirlsCoolTime) + last_enter_time - now;
}

const HouseRecord* houseAt(const std::vector<HouseRecord>& houses, int floor, int pos) {
  for (const HouseRecord& house : houses) {
    if (house.floor == floor && house.pos == pos) return &house;
  }
  return nullptr;
}

Floors floorsOf(const std::vector<HouseRecord>& houses) {
  constexpr int highestFloor = 1000;
  int count = static_cast<int>(houses.size()) / roomsPerFloor + 1;
  for (const HouseRecord& house : houses) {
    count = std::max(count, std::min(house.floor, highestFloor));
  }
  for (int pos = 1; pos <= roomsOnFloor(count); ++pos) {
    if (!houseAt(houses, count, pos)) return {count, false};
  }
  return {count + 1, true};
}

HouseLevels getHouseAttrsAndComforts(int houseTableId, int expandLev) {
  const DormHouseTable& houses = *tables::dormHouse;
  HouseLevels levels{houses.attr(houseTableId), houses.comfort(houseTableId)};
  if (houses.maintype(houseTableId) != DormType::VILLA) return levels;
  const auto attrs = tables::dormExpand->getAttrsByType(houses.type(houseTableId));
  const auto comforts = tables::dormExpand->getComforts();
  for (int level = 1; level <= std::min(expandLev, DormExpandTable::levels); ++level) {
    levels.attrs.push_back(nth(attrs, level));
    levels.comforts.push_back(nth(comforts, level));
  }
  return levels;
}

std::vector<double> getHouseCurrentAttrs(int houseTableId, int comfort, int expandLev) {
  const HouseLevels levels = getHouseAttrsAndComforts(houseTableId, expandLev);
  return getAttrsGrowByLev(levels.attrs, linearSearch(levels.comforts, comfort).value_or(0));
}

std::optional<int> linearSearch(const std::vector<int>& numbers, int bound) {
  for (int position = static_cast<int>(numbers.size()); position >= 1; --position) {
    if (nth(numbers, position) <= bound) return position;
  }
  return {};
}

std::vector<double> getAttrsGrowByLev(const std::vector<std::string>& attrs, int level) {
  return splitToNumber<double>(nth(attrs, level), ',');
}

ComfortLevel::ComfortLevel(const HouseRecord& house, int comfort) {
  const HouseLevels levels = getHouseAttrsAndComforts(house.table_id, DormExpandTable::levels);
  const int ownLevel = tables::dormHouse->getHouseLevByComfort(house.table_id, comfort);
  const int reached = linearSearch(levels.comforts, comfort).value_or(0);
  const int level = std::min(reached, ownLevel + house.expansions());
  face = house.kind() == DormType::LOUNGE ? 3 : ownLevel;
  needsExpansion = level < reached;
  if (level < std::ssize(levels.comforts)) nextComfort = nth(levels.comforts, level + 1);
  growth = getAttrsGrowByLev(levels.attrs, level);
  nextGrowth = getAttrsGrowByLev(levels.attrs, level + 1);
}

std::string comfortFace(int face) {
  return "windows/dorm/my_house/face_" + std::to_string(face) + ".png";
}

double loungeExp(int comfort) {
  return tables::misc->dormExpBase + tables::misc->dormExpRatio * comfort;
}

int materialForKey(int key) {
  const MiscTable& misc = *tables::misc;
  if (isInTable(misc.houseKeyBlueId, key)) return misc.houseKeyBlue;
  return isInTable(misc.housekeyGreenId, key) ? misc.houseKeyGreen : 0;
}

int64_t skipExpansionPrice(int64_t secondsLeft) {
  const double block = tables::misc->skipExpandTimes;
  if (block <= 0 || secondsLeft <= 0) return 0;
  return tables::misc->skipExpandCost *
         static_cast<int64_t>(std::ceil(static_cast<double>(secondsLeft) / block));
}

}  // namespace vyn
