#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/road.h"
#include "game/modes/common/standardised_team.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"

// The fights behind the small house: against the Lamp Eater, and for the keeper's notes.
namespace vyn {
namespace {

// The player's heroes, at the strength that all have by the lighthouse.
class FerrowSelectTeam : public StandardisedSelectTeam {
  void readParams(const Value& params) override {
    maxHeroes_ = static_cast<size_t>(params["most_heroes"].toInt(ferrow::maxFighters));
    StandardisedSelectTeam::readParams(params);
  }
  bool checkClickNewAvatar(const Hero& hero) const override {
    if (selectedHeros().size() < maxHeroes_) return SelectTeamWindow::checkClickNewAvatar(hero);
    toast(tr("FERROW_MOST_HEROES", maxHeroes_));
    return false;
  }
};
SELECT_TEAM(FerrowSelectTeam, SelectTeamType::FERROW_BOSS, SelectTeamType::FERROW_NOTE)

// "ferrow_damage_wnd": what a fight against the Lamp Eater has done to it.
class FerrowDamageWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"damage", params["damage"].integer()},
              {"total", model<FerrowFestival>().getLocalBossInfo()["damage"].integer()}});
    onTap("leave", [this] { events().send({event::BATTLE_END_BACK_TO_MAIN, {}}); });
  }
};
WINDOW(FerrowDamageWindow)

const Registered<BattleMode> lampEater{makeBattleMode(
    {.types = {CampaignType::FERROW_BOSS},
     .send = [](const Value& told,
                Done done) { model<FerrowFestival>().fightBoss(told, std::move(done)); },
     .report = bossReport,
     .addRewards = [](FightRewards&, const Value&) {},  // the house shows it
     .finish =
         [](Fight& fight, const Value&, const Value& told) {
           openEndWindow(fight, {"ferrow_damage_wnd", {{"damage", told["damage"].integer()}}});
         }})};

Value noteReport(const Fight& fight) {
  return {{"is_win", fight.getBattleStar() > 0 ? 1 : 0},
          {"formation", fight.params["fightParams"]["formation"]},
          {"pet_id", petIDOf(fight)}};
}
const Registered<BattleMode> noteFights{makeBattleMode(
    {.types = {CampaignType::FERROW_NOTE},
     .send = [](const Value& told,
                Done done) { model<FerrowFestival>().completeTask(told, std::move(done)); },
     .report = noteReport,
     .addRewards = [](FightRewards& rewards,
                      const Value& reply) { rewards.add(reply["awards"]); }})};

}  // namespace
}  // namespace vyn
