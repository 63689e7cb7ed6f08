#pragma once

#include "base/storage/single_row.h"

namespace vyn {

// Who played last on this device, and where.
struct Meta : SingleRow {
  Kept<std::string> sid{this, "sid"};  // the account
  Kept<int> regionID{this, "regionID"};
  Kept<std::string> regionName{this, "regionName"};
  Kept<int64_t> playerID{this, "playerID"};
  Kept<std::string> playerName{this, "playerName"};
  Meta();
};

}  // namespace vyn
