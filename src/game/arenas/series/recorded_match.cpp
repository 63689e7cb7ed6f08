#include "game/arenas/series/recorded_match.h"

#include "base/tables/translation.h"
#include "base/windows/toast.h"

namespace vyn {

void RecordedMatch::startBattle(int matchStage, int64_t recordID, Done done, Ask::When when) {
  setCurrentBattleRound(1);
  stage = matchStage;
  record_id = recordID;
  isSelfChallenger = false;
  getBattleReportFromBack(done, when);
}

void RecordedMatch::watch(Object& asker, int matchStage, int64_t recordID,
                          std::function<void()> failed) {
  const auto play = [this, failed](int code, const Value& reply) {
    if (code == error::OK && canShowRound(reply)) {
      openWindow("region_arena_loading", setBattleParams(reply, 1));
      return;
    }
    if (code == error::OK) toast(tr("SERIES_NO_REPORT"));
    clear();
    if (failed) failed();
  };
  startBattle(matchStage, recordID, {asker, play}, Ask::Always);
}

void RecordedMatch::setBattleReport(int round, std::string report, int invalid) {
  battleReport_[round] = std::move(report);
  reportInvalid_[round] = invalid;
}

}  // namespace vyn
