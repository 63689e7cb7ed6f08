#include "game/arenas/common/report_replay.h"

#include "base/names/constants.h"
#include "base/names/window_names.h"
#include "names/CampaignType.h"

namespace vyn {

std::optional<BattleParams> recordReplayParams(const Value& report, const BattleParams& params) {
  BattleParams all{
      {"campaignType", CampaignType::ARENA}, {"battleID", MapBattleID::ARENA}, {"is_replay", true}};
  for (const auto& [key, value] : params.fields()) all.set(key, value);
  std::optional<BattleParams> replay =
      replayParams((report.isList() ? report[0] : report)["content"], all);
  if (replay && params.has("reportStar")) replay->set("reportStar", params["reportStar"]);
  return replay;
}

int starOfRecord(int star, bool isDefense) {
  constexpr int held = 3;
  if (!isDefense) return star;
  return star > 0 ? 0 : held;
}

void replayRecord(const Value& report, bool isDataOnly, bool isDefense,
                  const ReplayOptions& options) {
  std::optional<BattleParams> replay = recordReplayParams(report, options.params);
  if (!replay) return toastOutOfDate();
  if (isDefense) {
    replay->set("location", 0);
    replay->set("reportStar", starOfRecord((*replay)["reportStar"].toInt(), true));
  }
  if (isDataOnly) {
    openWindow(WindowName::battleResultDataWnd, replay->set("isBeforeBattle", true));
    return;
  }
  setReturnWindow(options.window, options.status);
  pushBattleScene(*replay);
}

void toastOutOfDate() { toast(tr("ARENA_RECORD_OUT_OF_DATE")); }

void ReportCache::fetch(BaseWindow& owner, const Value& id, int mid, const Value& request,
                        Use use) {
  fetch(
      owner, id, [&](Done done) { Ask(owner, mid, request).then(done); }, std::move(use));
}

void ReportCache::fetch(BaseWindow& owner, const Value& id, const std::function<void(Done)>& ask,
                        Use use) {
  const std::string key = std::to_string(id.integer());
  if (reports.has(key)) return use(reports[key]);
  ask(owner.ifOk([this, key, use](const Value& reply) {
    if (reply.has("report")) reports.set(key, reply["report"]);
    use(reply["report"]);
  }));
}

}  // namespace vyn
