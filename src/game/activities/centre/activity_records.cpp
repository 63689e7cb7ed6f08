#include "game/activities/centre/activity_records.h"

namespace vyn {

RECORD(ActivitiesIds, "activitiesIds")
RECORD(VipWeekRedMarkRecord, "vipWeekRedMark")

namespace {

std::optional<int> flagOfFirst(const std::vector<Value>& rows) {
  if (rows.empty()) return std::nullopt;
  return rows[0]["flag"].toInt();
}

}  // namespace

std::map<int, int> ActivitiesIds::getAllActivitiesIds(int64_t playerID) const {
  std::map<int, int> flags;
  for (const Value& row : db::openGameData().rows(
           "SELECT activity_id, flag FROM activitiesIdFlag WHERE playerID = ?", {playerID})) {
    flags[row["activity_id"].toInt()] = row["flag"].toInt();
  }
  return flags;
}

bool ActivitiesIds::isActivityExist(int64_t playerID, int activity) const {
  return getFlagById(playerID, activity).has_value();
}

std::optional<int> ActivitiesIds::getFlagById(int64_t playerID, int activity) const {
  return flagOfFirst(db::openGameData().rows(
      "SELECT flag FROM activitiesIdFlag WHERE playerID = ? AND activity_id = ?",
      {playerID, std::to_string(activity)}));
}

void ActivitiesIds::setActivitiesIds(int64_t playerID, int activity) {
  db::openGameData().run(
      "INSERT OR REPLACE INTO activitiesIdFlag (playerID, activity_id) VALUES (?, ?)",
      {playerID, std::to_string(activity)});
}

void ActivitiesIds::setFlagById(int flag, int64_t playerID, int activity) {
  db::openGameData().run(
      "UPDATE activitiesIdFlag SET flag = ? WHERE playerID = ? AND activity_id = ?",
      {flag, playerID, std::to_string(activity)});
}

void ActivitiesIds::deleteActivitiesId(int64_t playerID, int activity) {
  db::openGameData().run("DELETE FROM activitiesIdFlag WHERE playerID = ? AND activity_id = ?",
                         {playerID, std::to_string(activity)});
}

void ActivitiesIds::deleteAllActivitiesIds(int64_t playerID) {
  db::openGameData().run("DELETE FROM activitiesIdFlag WHERE playerID = ?", {playerID});
}

std::optional<int> VipWeekRedMarkRecord::getVipWeekRedMarkByPlayer(int64_t playerID,
                                                                   int64_t region) const {
  return flagOfFirst(db::openGameData().rows(
      "SELECT flag FROM vipWeekRedMark WHERE playerID = ? AND serverID = ?", {playerID, region}));
}

void VipWeekRedMarkRecord::addVipWeekRedMarkRecord(int flag, int64_t playerID, int64_t region) {
  db::openGameData().run(
      "INSERT OR REPLACE INTO vipWeekRedMark (playerID, serverID, flag) VALUES (?, ?, ?)",
      {playerID, region, flag});
}

void VipWeekRedMarkRecord::setFlagByPlayer(int flag, int64_t playerID, int64_t region) {
  db::openGameData().run("UPDATE vipWeekRedMark SET flag = ? WHERE playerID = ? AND serverID = ?",
                         {flag, playerID, region});
}

}  // namespace vyn
