#include "server/answers/activities/ranked.h"

#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/wishes/ranked_activity.h"
#include "names/Activities.h"
#include "server/answers/activities/season.h"
#include "server/standings.h"

namespace server {
namespace {

using vyn::Activities, vyn::RankedActivity;

// The same rivals during a whole round, who are done when it ends.
Standings rivalsIn(int activity, const Value& player, int64_t now) {
  const Value& kept = player["activities"][std::to_string(activity)];
  const Round round = roundFrom(activity, kept ? kept["first_day"].integer() : dayOf(now));
  const RankedActivity& ranked = RankedActivity::of(activity);
  return {.seed = activity * int64_t{100'000} + round.firstDay,
          .best = ranked.best,
          .middle = ranked.middle,
          .grown = partPassed(startOfDay(round.firstDay), startOfDay(round.endDay()), now)};
}

int64_t scoreIn(int activity, const Value& details) {
  return vyn::fieldAt(details, RankedActivity::of(activity).score).integer();
}

const Registered<RunningActivity> rankings[] = {Registered(ranked<Activities::AttrRank>()),
                                                Registered(ranked<Activities::Scholarship>()),
                                                Registered(ranked<Activities::NewCandle>())};

}  // namespace

void tellRanks(int activity, Value& details, const Value& player, int64_t now) {
  constexpr int shown = 20;
  const Standings rivals = rivalsIn(activity, player, now);
  const int64_t own = scoreIn(activity, details);
  details.set("self_rank", rivals.rank(own)).set("rank_info", rivals.list(player, own, shown));
}

void payForRank(int activity, const Value& details, Value& player) {
  const RankedActivity& ranked = RankedActivity::of(activity);
  const int64_t end = std::numeric_limits<int32_t>::max();
  const int rank = rivalsIn(activity, player, end).rank(scoreIn(activity, details));
  const int band = rank > 0 ? ranked.bands().getID(rank) : 0;
  if (band == 0) return;
  Mail prize;
  for (const vyn::Reward& part : ranked.prize(band)) prize.add({part.id, part.count});
  sendRankPrize(player, vyn::tables::activities->name(activity), rank, prize);
}

}  // namespace server
