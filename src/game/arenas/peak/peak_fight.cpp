// A match is fought unseen, round by round, and sent as a whole. Then it is shown.
#include "game/arenas/peak/peak_arena_old.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/mid.h"

namespace vyn {
namespace {

BestOfThree& peakMatch() { return model<PeakArena>(); }

void beginPeakRound(Fight& fight, BattleSetup&) {
  if (fight.round() > 1) return;
  peakMatch().clear();
  peakMatch().setCurrentBattleRound(1);
}

// Returns whether another round follows.
bool keepPeakRound(Fight& fight) {
  const int round = peakMatch().getCurrentBattleRound();
  peakMatch().setBattleReport(round, fight.writeReport());
  return peakMatch().setBattleResult(round, fight.getBattleStar());
}

void raisePeakRound() {
  peakMatch().setCurrentBattleRound(peakMatch().getCurrentBattleRound() + 1);
}

void sendPeakMatch(Fight& fight, const Value& superArenaData) {
  Value request{{"hero_data", superArenaData},
                {"campaign_type", fight.campaignType()},
                {"stars", peakMatch().getBattleResult()},
                {"lib_mission_formations", fight.libraryFormations}};
  for (const char* key : {"team1", "team2", "team3", "pet1", "pet2", "pet3", "enemy_id"}) {
    request.set(key, fight.params[key]);
  }
  for (const auto& [round, report] : peakMatch().getBattleReport()) {
    request.edit("reports").add(report);
    request.edit("report_invalids").add(peakMatch().getReportInvalid().at(round));
  }
  const auto recorded = [&fight, coins = selfPlayer().top_coin](const Value& reply) {
    const bool isOld = fight.params["returnWindow"].view() == "peak_arena_old";
    PeakModel& arena = isOld ? static_cast<PeakModel&>(model<PeakArenaOld>()) : model<PeakArena>();
    arena.unseenResult = arena.beforeMatch();
    arena.unseenResult->coins = selfPlayer().top_coin - coins;
    fight.reportCreated(reply);
  };
  submitResult(fight, mid::PEAK_FIGHT_RESULT, request, recorded,
               [&fight](auto&) { fight.leave(); });
}

void endHiddenPeakRound(Fight& fight) {
  const bool hasNext = keepPeakRound(fight);
  const Value superArenaData =
      heroData(fight, fight.round() > 1 ? fight.params["superArenaData"] : Value::record());
  if (!hasNext) return sendPeakMatch(fight, superArenaData);
  fight.params.set("superArenaData", superArenaData);
  raisePeakRound();
  fight.nextRound();
}

void superArenaResult(Fight& fight, bool exited) {
  if (keepPeakRound(fight)) {
    return fight.after(2, [&fight] { finishSuperArena(fight, true, raisePeakRound); });
  }
  finishAfter(fight, exited ? 0 : 2, [&fight] {
    finishSuperArena(fight, false);
    peakMatch().clear();
  });
}

const Registered<BattleMode> peakFights{
    {.types = {CampaignType::SUPER_ARENA},
     .setUp = beginPeakRound,
     .result = superArenaResult,
     .endsReplays = true,
     .hiddenResult = endHiddenPeakRound,
     .returnStatus = [](const BattleParams& replay) { return replay["returnStatus"]; }}};

}  // namespace
}  // namespace vyn
