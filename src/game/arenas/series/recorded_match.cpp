#include "game/arenas/series/recorded_match.h"

#include "base/tables/translation.h"
#include "base/windows/toast.h"

namespace vyn {

void RecordedMatch::startBattle(int matchStage, int64_t recordID, Done done) {
  setCurrentBattleRound(1);
  stage = matchStage;
  record_id = recordID;
  isSelfChallenger = false;
  getBattleReportFromBack(done);
}

void RecordedMatch::watch(Object& asker, int matchStage, int64_t recordID,
                          std::function<void()> failed) {
  const auto stop = [this, failed] {
    clear();
    if (failed) failed();
  };
  const auto play = [this, stop](const Value& reply) {
    if (canShowRound(reply)) {
      openWindow("region_arena_loading", setBattleParams(reply, 1));
    } else {
      toast(tr("SERIES_NO_REPORT"));
      stop();
    }
  };
  startBattle(matchStage, recordID, doneIfOk(asker, play, stop));
}

void RecordedMatch::setBattleReport(int round, std::string report, int invalid) {
  battleReport_[round] = std::move(report);
  reportInvalid_[round] = invalid;
}

}  // namespace vyn
