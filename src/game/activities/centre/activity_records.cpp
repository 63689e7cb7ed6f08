#include "game/activities/centre/activity_records.h"

namespace vyn {

RECORD(ActivitiesIds, "activitiesIds")
RECORD(VipWeekRedMarkRecord, "vipWeekRedMark")

namespace {

Value seenKey(int64_t playerID, int activity) {
  return {{"playerID", playerID}, {"activity_id", std::to_string(activity)}};
}
Value vipKey(int64_t playerID, int64_t region) {
  return {{"playerID", playerID}, {"serverID", region}};
}
std::optional<int> flagOfRow(const Value& row) {
  return row ? std::optional(row["flag"].toInt()) : std::nullopt;
}

}  // namespace

std::map<int, int> ActivitiesIds::getAllActivitiesIds(int64_t playerID) const {
  std::map<int, int> flags;
  for (const Value& row : rows_.all({{"playerID", playerID}})) {
    flags[row["activity_id"].toInt()] = row["flag"].toInt();
  }
  return flags;
}

bool ActivitiesIds::isActivityExist(int64_t playerID, int activity) const {
  return getFlagById(playerID, activity).has_value();
}

std::optional<int> ActivitiesIds::getFlagById(int64_t playerID, int activity) const {
  return flagOfRow(rows_.get(seenKey(playerID, activity)));
}

void ActivitiesIds::setActivitiesIds(int64_t playerID, int activity) {
  rows_.add(seenKey(playerID, activity));
}

void ActivitiesIds::setFlagById(int flag, int64_t playerID, int activity) {
  if (isActivityExist(playerID, activity)) rows_.put(seenKey(playerID, activity), {{"flag", flag}});
}

void ActivitiesIds::deleteActivitiesId(int64_t playerID, int activity) {
  rows_.remove(seenKey(playerID, activity));
}

void ActivitiesIds::deleteAllActivitiesIds(int64_t playerID) {
  rows_.remove({{"playerID", playerID}});
}

std::optional<int> VipWeekRedMarkRecord::getVipWeekRedMarkByPlayer(int64_t playerID,
                                                                   int64_t region) const {
  return flagOfRow(rows_.get(vipKey(playerID, region)));
}

void VipWeekRedMarkRecord::addVipWeekRedMarkRecord(int flag, int64_t playerID, int64_t region) {
  rows_.put(vipKey(playerID, region), {{"flag", flag}});
}

void VipWeekRedMarkRecord::setFlagByPlayer(int flag, int64_t playerID, int64_t region) {
  if (getVipWeekRedMarkByPlayer(playerID, region)) addVipWeekRedMarkRecord(flag, playerID, region);
}

}  // namespace vyn
