#include "game/battle/results/send_result.h"

#include "game/battle/modes/battle_mode.h"

namespace vyn {

void sendBattleResult(Fight& fight, bool exited) {
  const BattleMode& mode = fight.mode();
  const bool hasResult = mode.result && (mode.endsReplays || !fight.isReplayReport());
  if (hasResult) mode.result(fight, exited);
  if (!hasResult || (exited && mode.leavesEarly)) fight.leave();
}

void sendHiddenResult(Fight& fight) {
  fight.mode().hiddenResult ? fight.mode().hiddenResult(fight) : fight.reportCreated();
}

void sendStoryOperationLog(int) {}

}  // namespace vyn
