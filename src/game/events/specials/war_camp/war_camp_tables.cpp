#include "game/events/specials/war_camp/war_camp_tables.h"

#include "base/tables/translation.h"

namespace vyn {

int WarCampTimelineTable::rowOf(int day) const { return nth(ids(), day); }

int WarCampTimelineTable::getOpenWarDay() const {
  const auto day = std::ranges::find_if(ids(), [this](int row) { return isOpenWar(row) == 1; });
  return static_cast<int>(day == ids().end() ? ids().size() : day - ids().begin() + 1);
}

int WarCampTimelineTable::getEndWarDay() const {
  int quiet = 0;
  for (int day = 1; day <= std::ssize(ids()); ++day) {
    if (isOpenWar(rowOf(day)) == 0 && ++quiet == 2) return day;
  }
  return static_cast<int>(ids().size());
}

namespace warCamp {

std::string campName(int camp) {
  return tr(camp == WarCampSelectType::LEFT ? "WAR_CAMP_LEFT_NAME" : "WAR_CAMP_RIGHT_NAME");
}

int homeOf(int camp) {
  const WarCampTable& cities = *tables::warCamp;
  const auto home = std::ranges::find_if(cities.ids(), [&](int city) {
    return cities.openTime(city) == 0 && cities.camp(city) == camp;
  });
  return home == cities.ids().end() ? 0 : *home;
}

const Value& cityOf(const Value& map, int city) {
  static const Value nothing;
  for (const Value& record : map) {
    if (record["map_id"].toInt() == city) return record;
  }
  return nothing;
}

int cityCount(const Value& map, int camp) {
  return static_cast<int>(std::ranges::count_if(
      map, [camp](const Value& city) { return city["camp"].toInt() == camp; }));
}

bool canAttack(const Value& map, int city, int camp, int day, int64_t now) {
  const int opens = tables::warCamp->openTime(city);
  const Value& record = cityOf(map, city);
  if (!tables::warCampTimeline->isWarDay(day) || !record || opens == 0 || day < opens ||
      record["camp"].toInt() == camp || record["peace"].integer() > now) {
    return false;
  }
  return std::ranges::any_of(tables::warCamp->link(city),
                             [&](int next) { return cityOf(map, next)["camp"].toInt() == camp; });
}

std::vector<int> buffsOf(const Value& map, int camp) {
  std::vector<int> buffs;
  for (const Value& city : map) {
    if (city["camp"].toInt() != camp) continue;
    const std::vector<int>& own = tables::warCamp->buffIds(city["map_id"].integer());
    buffs.insert(buffs.end(), own.begin(), own.end());
  }
  return buffs;
}

Value& recordOf(Value& details, const char* list, const char* field, int64_t id) {
  Value& records = details.edit(list);
  for (size_t place = 0; place < records.size(); ++place) {
    if (records[place][field].integer() == id) return records.edit(place);
  }
  records.add({{field, id}});
  return records.edit(records.size() - 1);
}

void dismiss(Value& details, const Value& team) {
  for (const Value& hero : team["partner_ids"]) {
    recordOf(details, "partner_infos", "partner_id", hero.integer()).set("team_id", 0);
  }
  if (const int64_t pet = team["pet_id"].integer()) {
    recordOf(details, "pet_infos", "pet_id", pet).set("team_id", 0);
  }
}

void dissolve(Value& details, int64_t team) {
  Value others = Value::list();
  for (const Value& one : Value(details["team_infos"])) {
    if (one["team_id"].integer() == team) {
      dismiss(details, one);
    } else {
      others.add(one);
    }
  }
  details.set("team_infos", others);
}

}  // namespace warCamp
}  // namespace vyn
