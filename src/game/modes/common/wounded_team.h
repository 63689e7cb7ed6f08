#pragma once

#include "game/battle/team/select_team_window.h"

namespace vyn {

// The choice of a team in a mode where both sides keep their wounds. Besides the usual params it
// takes `wounds`, the player's, and `enemies`: by hero id {table_id, level, star, color} with what
// wounds.h keeps of each. The fallen don't come again.
class WoundedSelectTeam : public SelectTeamWindow {
 protected:
  void readParams(const Value& params) override;
  bool showHpBarIgnoreHealth() const override { return true; }
  void requestFight(BattleParams battle) override;
};

}  // namespace vyn
