#pragma once

#include "base/models/model.h"

namespace vyn {

// The campaign in which spirit equipment is won, and whose runs go on while the player is away.
class SpiritCampaign : public BaseModel {
 public:
  void onRegister() override;

  Value spiritCampaignInfo;  // as the server sends it, with auto_start_time and auto_times

 private:
  int64_t secondsOfRunsLeft() const;  // -1 without runs
};

}  // namespace vyn
