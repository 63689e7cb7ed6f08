#pragma once

#include <map>

#include "base/storage/rows.h"

namespace vyn {

// Whether the player left the auto button on, for each CampaignType.
class CampaignAutoStatus : public LocalRecord {
 public:
  bool getCampaignAutoStatus(int campaignType);
  void setCampaignAutoStatus(int campaignType, bool autoStatus);
  void reset() override { cache_.clear(); }

 private:
  db::Rows rows_{"campaignAutoStatus"};
  std::map<int, bool> cache_;
};

}  // namespace vyn
