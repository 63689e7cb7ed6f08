// The fights of the dream world: who waits on a cell, and how the outcome is reported.
#include "base/names/window_names.h"
#include "base/tables/hero.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/battle_table.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

class DreamWorldEnemyDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int battleID = tables::dreamWorldMapEventTable->battleID(params["eventID"].toInt(),
                                                                   model<DreamWorld>().mapType);
    const std::vector<int>& enemies = tables::battle->fight1(battleID);
    for (int i = 0; i < std::ssize(enemies); ++i) addEnemy(enemies[i], i);
    if (nth(enemies, 1) > 0) node("boss_node")->addChild(makeMonsterFigure(enemies[0], 1.8f));
    onTap("btn_battle", [this, battleID] {
      openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::DREAM_WORLD},
                                             {"battleID", battleID},
                                             {"campaignType", CampaignType::DREAM_WORLD}});
    });
  }

  void addEnemy(int id, int place) {
    auto& heroes = *tables::hero;
    Node& slot = node("panel_enemy")->add(make<Node>());
    slot.setContentSize({78, 78});
    slot.setAnchor(0.5f, 0.5f);
    slot.setPosition(86.f * place + 40, 40);
    setAvatarBorderNewUI(id, slot, {.color = heroes.color(id), .star = heroes.star(id)});
    addTips(slot, {{"isBoss", false},
                   {"id", id},
                   {"lev", heroes.level(id)},
                   {"quality", heroes.color(id)},
                   {"name", heroes.name(id)},
                   {"desc", heroes.getDes(id)},
                   {"isHero", true}});
  }
};
WINDOW(DreamWorldEnemyDetailWindow)

void dreamWorldFightResult(Fight& fight, bool exited) {
  if (exited) return;
  const Ref<Unit> pet = fight.pets(TeamType::A)[0].as<Unit>();

  DreamWorld& dream = model<DreamWorld>();
  dream.getMapInfo().extra_data = {{"star", fight.getBattleStar()},
                                   {"pet_id", pet ? Value(pet->getTableID()) : Value()},
                                   {"formation", originFormation(fight)}};
  const Done told = whenRecorded(fight, [&fight](const Value&) { finishBattle(fight); });
  dream.dealEvent(dream.getMapInfo(), told, told);
}

const Registered<BattleMode> dreamMode{
    {.types = {CampaignType::DREAM_WORLD}, .result = dreamWorldFightResult, .leavesEarly = true}};

}  // namespace
}  // namespace vyn
