#include "game/state/hero/skins/skin_skill_red_mark.h"

namespace vyn {

RECORD(SkinSkillRedMark, "skinSkillRedMark")

std::optional<int> SkinSkillRedMark::getSkinSkillRedMark(int64_t playerID,
                                                         int64_t partnerID) const {
  const auto rows = db::openGameData().rows(
      "SELECT isShow FROM skinSkillRedMark WHERE playerID = ? AND partnerID = ?",
      {playerID, partnerID});
  if (rows.empty()) return {};
  return static_cast<int>(rows[0]["isShow"].integer());
}

void SkinSkillRedMark::updateSkinSkillRedMark(int64_t playerID, int64_t partnerID, int isShow) {
  db::openGameData().run("INSERT OR REPLACE INTO skinSkillRedMark VALUES (?, ?, ?)",
                         {playerID, partnerID, isShow});
}

}  // namespace vyn
