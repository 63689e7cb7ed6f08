#pragma once

#include "base/storage/database.h"

namespace vyn {

// Which guides this device has already shown to a player. A hero's guide has the hero's table id.
class LocalGuides : public LocalRecord {
 public:
  int getLocalGuideID(int64_t playerID, int guideID) const;  // 1 when it was shown
  void setLocalGuideID(int64_t playerID, int guideID);
};

}  // namespace vyn
