#include "game/arenas/common/pvp_select_team.h"

#include "base/names/constants.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/window.h"

namespace vyn {

void PvpSelectTeamWindow::readParams(const Value& params) {
  BaseSelectTeamWindow::readParams(params);
  fighterInfo = params["fighterInfo"];
  is_avenge = params["is_avenge"].toInt();
}

Value PvpSelectTeamWindow::defenseRecord() const {
  return {{"defenseHeroes", selectedHeros()}, {"pet_id", selectedPetID()}};
}

Ref<Button> PvpSelectTeamWindow::useDefenseButton(int event) {
  return useOkButton([this, event] {
    dispatchEvent(event, {{"params", defenseRecord()}});
    close();
  });
}

Value PvpSelectTeamWindow::fightParams() const {
  Value request{{"formation", getFormationStr(selectedHeros())},
                {"enemy_id", fighterInfo["enemy_id"]}};
  if (selectedPet()) request.set("pet_id", selectedPetID());
  return request;
}

BattleParams PvpSelectTeamWindow::battleParams() const {
  const auto pets = [](const Ref<Pet>& pet) { return pet ? Pets{pet} : Pets(); };
  BattleParams battle{{"herosA", selectedHeros()},
                      {"herosB", Value::list().add(enemyHeroes_)},
                      {"petsA", pets(selectedPet())},
                      {"petsB", pets(enemyPets_)},
                      {"campaignType", campaignType},
                      {"campaignID", campaignID},
                      {"battleID", MapBattleID::ARENA},
                      {"fighterInfo", fighterInfo},
                      {"formation", getFormationStr(selectedHeros())},
                      {"is_avenge", is_avenge},
                      {"enemyRegion", selfPlayer().region},
                      {"enemyRegionName", selfPlayer().regionName}};
  for (const char* key : {"enemy_id", "my_id", "enemy_title_info"})
    battle.set(key, fighterInfo[key]);
  if (fighterInfo.has("enemy_region")) {
    battle.set("enemyName", fighterInfo["enemy_name"])
        .set("enemyRegion", fighterInfo["enemy_region"])
        .set("enemyRegionName", fighterInfo["enemy_region_name"]);
  }
  return battle;
}

void PvpSelectTeamWindow::startFight(FightRequest fight) {
  fight.failed = [window = name(), failed = fight.failed](const Value& reply) {
    constexpr int sealChanged = 31005;
    withWindow<PvpSelectTeamWindow>(window, [](BattleStarter& open) { open.battleBegan = false; });
    if (reply["error_code"].toInt() == sealChanged) return toast(tr("CHANGE_SEAL_HERO_TIPS"));
    if (failed) failed(reply);
  };
  fight.replayFailed = [window = name(), replayFailed = fight.replayFailed] {
    closeWindow(window);
    if (replayFailed) replayFailed();
  };
  fight.send();
}

}  // namespace vyn
