#include "game/activities/centre/award_list.h"

#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_rule.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

std::vector<AwardStep> stepsNow(int activity) {
  return awardStepsOf(ActivityFacts::of(activityList().getActivityInfo(activity)));
}

// A step may be held back by more than its count; its count would then only confuse.
Claim claimOf(const AwardStep& step) {
  Claim row{step.id,
            step.text,
            step.progress,
            step.target,
            step.state == AwardStep::Taken,
            rewardsOfGift(step.gift)};
  if (step.state == AwardStep::Locked && row.isReady()) {
    row.target = 0;
    row.progress = -1;
  } else if (step.state != AwardStep::Locked) {
    row.progress = row.target;
  }
  return row;
}

void claimStep(int activity, const AwardStep& step, Done done) {
  const AwardSteps* own = AwardSteps::find(activity);
  if (own && own->claim) return own->claim(step, std::move(done));
  activityList().claim(activity, {{"award_id", step.id}}, std::move(done));
}

void showWait(LayoutHost& cell, const AwardStep& step, const std::function<void()>& due) {
  if (step.state != AwardStep::Locked || step.readyAt == 0) return;
  // The cell may have been out of view while its time ran out.
  if (step.readyAt <= serverTime().getServerTime()) return due();
  cell.countdown("wait", step.readyAt, {.ended = due});
}

}  // namespace

void showAwardList(LayoutHost& host, int activity, const std::function<void()>& changed) {
  std::vector<Claim> rows;
  std::map<int, AwardStep> steps;
  for (const AwardStep& step : stepsNow(activity)) {
    rows.push_back(claimOf(step));
    steps[step.id] = step;
  }
  auto claim = [=](const Claim& row, Done done) { claimStep(activity, steps.at(row.id), done); };
  auto decorate = [=, &host](LayoutHost& cell, const Claim& row) {
    cell.setShown({{"claim", !row.isClaimed}, {"taken", row.isClaimed}});
    if (row.isClaimed) cell.setShown({{"gauge", false}});
    showWait(cell, steps.at(row.id), [&host, changed] { host.after(0, changed); });
  };
  showClaims(host, {.rows = [rows] { return rows; },
                    .claim = claim,
                    .list = "awards",
                    .decorate = decorate,
                    .afterClaim = changed});
}

void scrollToOpenAward(CellList& list, int activity) {
  const std::vector<AwardStep> steps = stepsNow(activity);
  const auto open = std::ranges::find_if(
      steps, [](const AwardStep& step) { return step.state != AwardStep::Taken; });
  if (open != steps.end()) list.scrollToEntry(static_cast<size_t>(open - steps.begin()));
}

}  // namespace vyn
