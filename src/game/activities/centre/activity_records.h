#pragma once

#include <map>
#include <optional>

#include "base/storage/rows.h"

// What the activities' red marks remember between runs, for each player of this device.
namespace vyn {

// The activities that the player has opened. One without a row is new. A row's flag is 1 once the
// player has opened it on the day that it began.
class ActivitiesIds : public LocalRecord {
 public:
  // Each with its flag.
  const std::map<int, int>& getAllActivitiesIds(int64_t playerID) const;
  bool isActivityExist(int64_t playerID, int activity) const;
  std::optional<int> getFlagById(int64_t playerID, int activity) const;

  void setActivitiesIds(int64_t playerID, int activity);       // its flag is 0 again
  void setFlagById(int flag, int64_t playerID, int activity);  // only where there is a row
  void deleteActivitiesId(int64_t playerID, int activity);
  void deleteAllActivitiesIds(int64_t playerID);

 private:
  db::Rows rows_{"activitiesIdFlag"};
  // Cached for the player who was asked about last: the red marks ask with every change.
  mutable std::optional<int64_t> player_;
  mutable std::map<int, int> flags_;
};

// Whether a new VIP level's weekly gift has still to be looked at.
class VipWeekRedMarkRecord : public LocalRecord {
 public:
  std::optional<int> getVipWeekRedMarkByPlayer(int64_t playerID, int64_t region) const;
  void addVipWeekRedMarkRecord(int flag, int64_t playerID, int64_t region);
  void setFlagByPlayer(int flag, int64_t playerID, int64_t region);  // only where there is a row

 private:
  db::Rows rows_{"vipWeekRedMark"};
};

}  // namespace vyn
