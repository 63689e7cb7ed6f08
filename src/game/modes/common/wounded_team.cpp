#include "game/modes/common/wounded_team.h"

#include "base/tables/hero.h"
#include "game/modes/common/wounds.h"

namespace vyn {

SELECT_TEAM(WoundedSelectTeam, SelectTeamType::WOUNDED)

void WoundedSelectTeam::readParams(const Value& params) {
  SelectTeamWindow::readParams(params);
  heroStatus_ = {{"self_list", params["wounds"]}, {"rent_list", params["wounds"]}};
  showEnemy = true;
  for (const auto& [id, record] : params["enemies"].fields()) {
    const int tableID = record["table_id"].toInt();
    if (!tables::hero->has(tableID) || hasFallen(params["enemies"], Value(id).integer())) continue;
    enemyHeroes_.push_back(Hero::fromTable(tableID, Value(record).set("partner_id", id)));
  }
}

void WoundedSelectTeam::requestFight(BattleParams battle) {
  applyWounds(battle["herosB"][0], params_["enemies"]);
  enterBattle(battle);
}

}  // namespace vyn
