#pragma once

#include <optional>

#include "base/storage/database.h"

namespace vyn {

// Whether a hero has a skin's skill that the player hasn't looked at yet. The marks are kept when
// another player logs in.
class SkinSkillRedMark : public LocalRecord {
 public:
  std::optional<int> getSkinSkillRedMark(int64_t playerID, int64_t partnerID) const;
  void updateSkinSkillRedMark(int64_t playerID, int64_t partnerID, int isShow);
};

}  // namespace vyn
