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

const std::map<int, int>& ActivitiesIds::getAllActivitiesIds(int64_t playerID) const {
  if (player_ == playerID) return flags_;
  flags_.clear();
  for (const Value& row : rows_.all({{"playerID", playerID}})) {
    flags_[row["activity_id"].toInt()] = row["flag"].toInt();
  }
  player_ = playerID;
  return flags_;
}

bool ActivitiesIds::isActivityExist(int64_t playerID, int activity) const {
  return getFlagById(playerID, activity).has_value();
}

std::optional<int> ActivitiesIds::getFlagById(int64_t playerID, int activity) const {
  const std::map<int, int>& flags = getAllActivitiesIds(playerID);
  const auto found = flags.find(activity);
  return found == flags.end() ? std::nullopt : std::optional(found->second);
}

void ActivitiesIds::setActivitiesIds(int64_t playerID, int activity) {
  rows_.add(seenKey(playerID, activity));
  player_.reset();
}

void ActivitiesIds::setFlagById(int flag, int64_t playerID, int activity) {
  if (!isActivityExist(playerID, activity)) return;
  rows_.put(seenKey(playerID, activity), {{"flag", flag}});
  player_.reset();
}

void ActivitiesIds::deleteActivitiesId(int64_t playerID, int activity) {
  rows_.remove(seenKey(playerID, activity));
  player_.reset();
}

void ActivitiesIds::deleteAllActivitiesIds(int64_t playerID) {
  rows_.remove({{"playerID", playerID}});
  player_.reset();
}

std::optional<int> VipWeekRedMarkRecord::getVipWeekRedMarkByPlayer(int64_t playerID,
                                                                   int64_t region) const {
  return flagOfRow(rows_.get(vipKey(playerID, region)));
}

void VipWeekRedMarkRecord::addVipWeekRedMarkRecord(int flag, int64_t playerID, int64_t region) {
  // The red marks set it again each minute, and a write may take a while.
  if (getVipWeekRedMarkByPlayer(playerID, region) == flag) return;
  rows_.put(vipKey(playerID, region), {{"flag", flag}});
}

void VipWeekRedMarkRecord::setFlagByPlayer(int flag, int64_t playerID, int64_t region) {
  if (getVipWeekRedMarkByPlayer(playerID, region)) addVipWeekRedMarkRecord(flag, playerID, region);
}

}  // namespace vyn
