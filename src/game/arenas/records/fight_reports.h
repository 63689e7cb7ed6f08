#pragma once

#include "base/models/model.h"

namespace vyn {

// Whether the arenas have reports of others' attacks that the player hasn't seen yet. The device
// remembers the keys of those that were: the window that shows them stores the keys and clears the
// mark.
class FightReports : public BaseModel {
 public:
  std::vector<std::string> newReportKeyTable, newPeakReportKeyTable;  // all that the server has
  bool arenaRedMarkEnable = false, peakArenaRedMarkEnable = false, championsRedMarkEnable = false;

  void loadArenaReports();
  void loadPeakArenaReports(Done done = {});  // `done` runs only on success

  // The player has looked at the records of this CampaignType.
  void cancelArenaRedMark(int campaignType);

  void loadArenaRecordEvent(const Value& records);
  void peakRecordEvent(const Value& records);
};

}  // namespace vyn
