#include "game/guild/campaign/campaign_tables.h"

namespace vyn {

std::vector<int> TeamCampaignTable::stagesOf(int chapterID) const {
  std::vector<int> stages = ids();
  std::erase_if(stages, [&](int id) { return chapter(id) != chapterID; });
  return stages;
}

int TeamCampaignTable::openLevByChapter(int chapterID) const {
  const std::vector<int> stages = stagesOf(chapterID);
  return stages.empty() ? 0 : openLv(stages.front());
}

int TeamCampaignTable::minLevInCampaignType(int type) const {
  std::optional<int> lowest;
  for (int id : ids()) {
    if (campaignType(id) == type) lowest = std::min(lowest.value_or(openLv(id)), openLv(id));
  }
  return lowest.value_or(0);
}

}  // namespace vyn
