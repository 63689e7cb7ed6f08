#include "game/modes/trials/trial_tables.h"

#include "base/data/lists.h"
#include "base/text/format.h"

namespace vyn {

static int rowListing(const ConfigTable& table, const Column<std::vector<int>>& stages, int stage) {
  for (int id : table.ids()) {
    if (isInTable(stages(id), stage)) return id;
  }
  return 0;
}

std::string TrialConfigTable::desc(int id) const {
  std::string text = desc_(id);
  std::ranges::replace(text, '|', '\n');
  return text;
}

std::vector<int> ChallengeConfigTable::heroCount(int type) const {
  std::vector<int> found = ids();
  std::erase_if(found, [&](int id) { return type_(id) != type; });
  return found;
}

int trialOfStage(int stage) {
  return rowListing(*tables::trialConfig, tables::trialConfig->trials, stage);
}

int challengeOfStage(int stage) {
  return rowListing(*tables::challenge, tables::challenge->challenges, stage);
}

std::string isleOfTrial(int type) {
  if (type >= firstCloudTrial) {
    return format("windows/cloud_city/img_%d.png", type - firstCloudTrial + 1);
  }
  const std::vector<int>& doors = tables::timeTravel->ids();
  const auto door =
      std::ranges::find(doors, type, [](int id) { return tables::timeTravel->trialType(id); });
  return door == doors.end() ? std::string() : tables::timeTravel->trialIcon(*door);
}

std::optional<TrialInfo> trialInfoOfStage(int stage) {
  if (const int id = trialOfStage(stage)) return lookUp(model<WorldMap>().trialInfos, id);
  if (const int id = challengeOfStage(stage)) return lookUp(model<WorldMap>().challengeInfos, id);
  return {};
}

}  // namespace vyn
