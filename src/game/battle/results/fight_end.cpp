#include "game/battle/results/fight_end.h"

#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"

namespace vyn {
namespace {

void finishLater(const FightEnd& end, Fight& fight, const Value& reply, const Value& told) {
  if (!end.finish) return finishAfter(fight, end.finishDelay);
  finishAfter(fight, end.finishDelay, [=, &fight] { end.finish(fight, reply, told); });
}

void endFight(const FightEnd& end, Fight& fight, bool exited) {
  if (exited && !end.reportsExits) return fight.leave();
  const bool isWon = !exited && fight.getBattleStar() > 0;
  const bool isSent =
      (end.mid != 0 || end.send) && !fight.isReplayReport() && (isWon || !end.reportsOnlyWins);
  const Value told =
      end.report ? end.report(fight) : Value{{"star", isWon ? fight.getBattleStar() : 0}};
  if (!isSent) return finishLater(end, fight, {}, told);

  const auto recorded = [=, &fight](const Value& reply) {
    if (end.addRewards) {
      end.addRewards(fight.rewards, reply);
    } else {
      fight.rewards.add(reply["awards"], FightRewards::InPopup);
    }
    finishLater(end, fight, reply, told);
  };
  ReplyStep failed;
  if (end.failed) failed = [=, &fight](const Value& reply) { end.failed(fight, reply); };
  if (end.send) return end.send(told, whenRecorded(fight, recorded, failed));
  submitResult(fight, end.mid, told, recorded, failed);
}

}  // namespace

BattleMode makeBattleMode(FightEnd end) {
  BattleMode mode{.types = end.types, .endsReplays = end.endsReplays};
  mode.result = [end = std::move(end)](Fight& fight, bool exited) { endFight(end, fight, exited); };
  return mode;
}

Value bossReport(const Fight& fight) {
  Value told{{"damage", bossDamage(fight).total()},
             {"formation", fight.params["fightParams"]["formation"]},
             {"pet_id", petIDOf(fight)}};
  addRentHero(told, fight);
  addRentPet(told, fight);
  return told;
}

}  // namespace vyn
