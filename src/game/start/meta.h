#pragma once

#include "base/storage/single_row.h"

namespace vyn {

// Who played last on this device, and where.
struct Meta : SingleRow {
  StoredField<std::string> sid{this, "sid"};  // the account
  StoredField<int> regionID{this, "regionID"};
  StoredField<std::string> regionName{this, "regionName"};
  StoredField<int64_t> playerID{this, "playerID"};
  StoredField<std::string> playerName{this, "playerName"};
  Meta();
};

}  // namespace vyn
