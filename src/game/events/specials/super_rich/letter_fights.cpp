#include "game/battle/results/fight_end.h"
#include "game/events/specials/super_rich/super_rich.h"
#include "game/modes/common/standardised_team.h"
#include "names/CampaignType.h"

// The fights for the Rent Collector's letters, in which all teams are equally strong.
namespace vyn {
namespace {

class LetterSelectTeam : public StandardisedSelectTeam {
  void requestFight(BattleParams battle) override {
    model<SuperRich>().monoplyOperate(battle["fightParams"],
                                      ifStarted([this, battle] { enterBattle(battle); }));
  }
};
SELECT_TEAM(LetterSelectTeam, SelectTeamType::SUPER_RICH_CHALLENGE)

const Registered<BattleMode> letterFights{makeBattleMode(
    {.types = {CampaignType::SUPER_RICH_CHALLENGE},
     .send = [](const Value&, Done done) { model<SuperRich>().monopolyFightWin(std::move(done)); },
     .reportsOnlyWins = true,
     .reportsExits = false,
     .finishDelay = 0})};

}  // namespace
}  // namespace vyn
