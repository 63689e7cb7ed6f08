#include "game/battle/modes/auto_status.h"

#include "game/state/player/self_player.h"

namespace vyn {

RECORD(CampaignAutoStatus, "campaignAutoStatus")

bool CampaignAutoStatus::getCampaignAutoStatus(int campaignType) {
  if (!cache_.contains(campaignType)) {
    const Value row =
        rows_.get({{"campaignType", campaignType}, {"playerID", selfPlayer().playerID}});
    if (!row) return false;
    cache_[campaignType] = row["autoStatus"].toInt() == 1;
  }
  return cache_[campaignType];
}

void CampaignAutoStatus::setCampaignAutoStatus(int campaignType, bool autoStatus) {
  cache_[campaignType] = autoStatus;
  rows_.put({{"campaignType", campaignType}, {"playerID", selfPlayer().playerID}},
            {{"autoStatus", autoStatus ? 1 : 0}});
}

}  // namespace vyn
