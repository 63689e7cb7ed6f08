#pragma once

#include "game/arenas/common/fight_request.h"
#include "game/battle/team/base_select_team.h"

namespace vyn {

// The choice of a team that attacks another player's defence, or of the player's own defence.
// Beside the usual params it takes is_avenge, and fighterInfo: my_id, enemy_id, enemy_title_info,
// and for another server's player enemy_name, enemy_region and enemy_region_name.
//
//   void startBattle() override {
//     if (enemyHeroes_.empty()) return;
//     recordFormation();
//     startFight({.mid = mid::START_FIGHT, .request = fightParams(), .battle = battleParams()});
//   }
class PvpSelectTeamWindow : public BaseSelectTeamWindow {
 protected:
  explicit PvpSelectTeamWindow(Look look) : BaseSelectTeamWindow(look) {}

  void readParams(const Value& params) override;
  void beforeStartBattle() override { beginBattle(); }  // nobody is rented here

  Value defenseRecord() const;  // defenseHeroes and pet_id
  // For getBattleBtn(): it sends that record with this event, and closes the window.
  Ref<Button> useDefenseButton(int event);

  Value fightParams() const;  // formation, enemy_id, and pet_id if there is a pet
  BattleParams battleParams() const;
  // After a failure the player can choose again. `fight.failed` may run when this window is gone,
  // but not for a changed seal, which is reported here. If the fight can't be shown, the window
  // closes.
  void startFight(FightRequest fight);

  Value fighterInfo;
  int is_avenge = 0;
};

}  // namespace vyn
