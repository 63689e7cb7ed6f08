#include "game/events/anniversaries/fourth/map/trip.h"

#include "base/data/lists.h"

namespace vyn {
namespace {

const ActivityAnni4thCampaignTable& points() { return *tables::activityAnni4thCampaignTable; }

// In the order of the file; the first two end the two ways.
std::vector<int> endPoints() {
  std::vector<int> ends;
  std::ranges::copy_if(points().ids(), std::back_inserter(ends),
                       [](int id) { return nth(points().nextCampaignId(id), 1) == 0; });
  return ends;
}

Value flags(size_t count) { return Value(std::vector<int>(count)); }

}  // namespace

Value Trip::begin() {
  Value normal = Value::record(), hard = Value::record();
  for (int id : points().ids()) (isHard(id) ? hard : normal).set(std::to_string(id), 0);
  return {{"base_info", {{"story_type", 0}, {"normal_process", 0}, {"super_star", 0}}},
          {"awards_info", Value::list({flags(tables::activityAnni4thCampaignProcessTable->size()),
                                       flags(tables::activityAnni4thCampaignStarsTable->size())})},
          {"campaigns", Value::list({normal, hard})},
          {"shop_buy_info", Value::record()}};
}

int Trip::start() { return nth(points().startPoints(), 1); }
int Trip::headOf(int branch) { return nth(points().nextCampaignId(start()), branch); }

bool Trip::isHard(int point) { return points().campaignType(point) == ActivityCampaignType::HARD; }

bool Trip::isHardOpen() const {
  const std::vector<int> ends = endPoints();
  return value(nth(ends, 1)) != 0 || value(nth(ends, 2)) != 0;
}

int Trip::value(int point) const {
  return trip_["campaigns"][isHard(point) ? 1 : 0][std::to_string(point)].toInt();
}

int Trip::current() const {
  int last = start();
  for (int id : points().ids()) {
    if (!isHard(id) && stars(id) != 0) last = id;
  }
  return last;
}

int Trip::next() const {
  const int now = current();
  if (stars(now) == 0 || branch() == 0) return now;
  return now == start() ? headOf(branch()) : nth(points().nextCampaignId(now), 1);
}

Trip::Award Trip::award(bool isHardMode, int id) const {
  const auto& progress = *tables::activityAnni4thCampaignProcessTable;
  const auto& stars = *tables::activityAnni4thCampaignStarsTable;
  const Value& base = trip_["base_info"];
  const bool isTaken = trip_["awards_info"][isHardMode ? 1 : 0][id - 1].toInt() != 0;
  if (isHardMode) {
    return {stars.starNum(id), stars.giftId(id), base["super_star"].integer(), isTaken};
  }
  return {progress.process(id), progress.giftId(id), base["normal_process"].integer(), isTaken};
}

bool Trip::isAwardDue(bool isHardMode) const {
  const std::vector<int>& ids = isHardMode ? tables::activityAnni4thCampaignStarsTable->ids()
                                           : tables::activityAnni4thCampaignProcessTable->ids();
  return std::ranges::any_of(ids, [=, this](int id) { return award(isHardMode, id).isDue(); });
}

std::string Trip::refusal(int point) const {
  if (isHard(point)) {
    const auto holder = std::ranges::find_if(
        points().ids(), [&](int id) { return isInTable(points().linkCampaign(id), point); });
    const bool isOpen = isHardOpen() && holder != points().ids().end() && value(*holder) != 0;
    return isOpen ? "" : "FOURTH_ANNI_MAP_POINT_CLOSE";
  }
  const int last = points().lastCampaignId(point);
  if (stars(point) != 0) return "FOURTH_ANNI_MAP_ALREADY_PASS";
  if (last != 0 && stars(last) == 0) return "FOURTH_ANNI_MAP_POINT_CLOSE";
  return isOnWay(point) ? "" : "FOURTH_ANNI_MAP_ROUTE_CLOSE";
}

std::vector<int> Trip::shown(bool isHardMode, bool hasNext) const {
  std::vector<int> found;
  auto add = [&found](int id) {
    if (id != 0 && !isInTable(found, id)) found.push_back(id);
  };
  if (!isHardMode) add(start());
  for (int id : points().ids()) {
    if (isHard(id) || value(id) == 0) continue;
    if (!isHardMode) add(id);
    for (int linked : isHardMode ? points().linkCampaign(id) : TableList<int>()) add(linked);
  }
  if (isHardMode || !hasNext || branch() == 0) return found;
  for (size_t i = 0; i < found.size(); ++i) {
    if (value(found[i]) == 0) continue;
    for (int next : points().nextCampaignId(found[i])) {
      if (trip_["campaigns"][0].has(std::to_string(next))) add(next);
    }
  }
  return found;
}

void winTripPoint(Value& trip, int point, int star) {
  const bool isHard = Trip::isHard(point);
  const int before = Trip(trip).value(point), gained = std::max(star - before % 10, 0);
  if (gained == 0) return;
  trip.edit("campaigns").edit(isHard ? 1 : 0).set(std::to_string(point), before + gained);
  Value& total = trip.edit("base_info").edit(isHard ? "super_star" : "normal_process");
  total = total.integer() + (isHard ? gained : before == 0 ? 1 : 0);
}

void restartTrip(Value& trip) {
  Value& normal = trip.edit("campaigns").edit(0);
  const Value before = normal;
  for (const auto& [id, value] : before.fields()) {
    if (value.toInt() != 0) normal.set(id, 10);
  }
  trip.edit("base_info").set("story_type", 0);
}

}  // namespace vyn
