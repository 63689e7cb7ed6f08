#include "server/answers/activities/ranked.h"

#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/wishes/ranked_activity.h"
#include "names/Activities.h"
#include "server/answers/activities/event_calendar.h"

namespace server {
namespace {

using vyn::Activities, vyn::RankedActivity;

Standings rivalsIn(int activity, const Value& player, int64_t now) {
  const RankedActivity& ranked = RankedActivity::of(activity);
  return inRound(activity, player, now, {.best = ranked.best, .middle = ranked.middle});
}

int64_t scoreIn(int activity, const Value& details) {
  return vyn::fieldAt(details, RankedActivity::of(activity).score).integer();
}

const Registered<ServedActivity> rankings[] = {Registered(ranked<Activities::AttrRank>()),
                                               Registered(ranked<Activities::Scholarship>()),
                                               Registered(ranked<Activities::NewCandle>())};

}  // namespace

Standings inRound(int activity, const Value& player, int64_t now, Standings rivals) {
  const Value& kept = keptRound(player, activity);
  const Round round = roundFrom(activity, kept ? kept["first_day"].integer() : dayOf(now));
  rivals.seed = activity * int64_t{100'000} + round.firstDay;
  rivals.grown = elapsedFraction(startOfDay(round.firstDay), startOfDay(round.endDay()), now);
  return rivals;
}

void tellRanks(int activity, Value& details, const Value& player, int64_t now) {
  constexpr int shown = 20;
  const Standings rivals = rivalsIn(activity, player, now);
  const int64_t own = scoreIn(activity, details);
  details.set("self_rank", rivals.rank(own)).set("rank_info", rivals.list(player, own, shown));
}

Value ranksNow(World& world, int activity) {
  Value told = activityDetails(world, activity);
  tellRanks(activity, told, world.player, world.now());
  return {{"self_rank", told["self_rank"]}, {"rank_info", told["rank_info"]}};
}

void payForRank(int activity, const Value& details, Value& player) {
  const RankedActivity& ranked = RankedActivity::of(activity);
  const int rank = rivalsIn(activity, player, atEndOfRound).rank(scoreIn(activity, details));
  const int band = rank > 0 ? ranked.bands().getID(rank) : 0;
  if (band == 0) return;
  Mail prize{.title = vyn::tables::activities->name(activity)};
  for (const vyn::Reward& part : ranked.prize(band)) prize.add({part.id, part.count});
  sendRankPrize(player, "event", rank, prize);
}

}  // namespace server
