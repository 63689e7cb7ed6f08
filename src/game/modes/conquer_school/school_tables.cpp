#include "game/modes/conquer_school/school_tables.h"

#include "game/battle/rules/battle_setup.h"

namespace vyn {

int conquerTeamCount(int stage) {
  int teams = 0;
  for (const auto& [number, heroes] : tables::conquerSchoolCampaign->teams(stage)) {
    teams += heroes.size() > 1 || nth(heroes, 1) != 0;
  }
  return teams;
}

void scaleDefenders(BattleSetup& setup, int loopID) {
  using A = AttributeType;
  // Without a row the defenders would have no life at all.
  if (!tables::ConquerSchoolLoop->has(loopID)) return;
  for (std::vector<FighterRecord>& wave : setup.waves) {
    for (FighterRecord& defender : wave) {
      for (int type : {A::HP, A::AD, A::AP, A::HUJIA, A::MOKANG, A::AD_BAOJI, A::AP_BAOJI,
                       A::SHANBI, A::D_HUJIA, A::D_MOKANG, A::MINGZHONG}) {
        defender.attributes[static_cast<size_t>(type)] *= tables::ConquerSchoolLoop->ratio(loopID);
      }
    }
  }
}

}  // namespace vyn
