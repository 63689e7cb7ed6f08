// Star of the Academy. The others' votes follow from the time that has passed; the details keep the
// player's own as `poll_record`.

#include "game/events/specials/popularity/popularity_contest.h"

#include <cmath>

#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity_fields.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "server/answers/activities/ranked.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid;
using Kind = vyn::PopularityHeroPollType;

const vyn::ActivityVotePartnerTable& candidates() { return *vyn::tables::activityVotePartner; }

int64_t firstDay(const Value& player) {
  return keptRound(player, Activities::PopularityContest)["first_day"].integer();
}
double passed(const Value& player, int64_t now) {
  return inRound(Activities::PopularityContest, player, now, {}).grown;
}

int phaseOf(const Value& details) {
  return vyn::tables::activityVoteTimeline->getStage(details["base_info"]["day_count"].integer());
}
bool countsSuper(const Value& details) {
  return vyn::tables::activityVoteTimeline->isShowSuper(phaseOf(details)) == 1;
}

// A hero's votes from all players: {table_id, and by model the votes of each form}.
Value entryOf(int hero, const Value& own, const Value& player, double part) {
  constexpr int64_t min = 4000, spread = 21'000;
  const uint64_t luck = mixed(static_cast<uint64_t>(firstDay(player)), static_cast<uint64_t>(hero));
  // Some are favourites from the first day, and others catch up at the end.
  const double pace = 0.6 + static_cast<double>(mixed(luck, 1) % 101) / 100;
  const double all =
      static_cast<double>(min + static_cast<int64_t>(luck % spread)) * std::pow(part, pace);
  Value entry{{"table_id", hero}};
  double left = all;
  for (int model : candidates().models(hero)) {
    const bool isLast = model == candidates().models(hero).back();
    const double votes = isLast ? left : all * static_cast<double>(luck % 5 + 2) / 9;
    left -= votes;
    const Value& mine = own[std::to_string(hero)][std::to_string(model)];
    entry.set(std::to_string(model),
              Value::list({static_cast<int64_t>(votes) + mine[0].integer(),
                           static_cast<int64_t>(votes / 20) + mine[1].integer()}));
  }
  return entry;
}

// Best first.
Value::List standing(const Value& details, const Value& player, double part, bool withSuper) {
  Value::List entries;
  for (int hero : candidates().ids()) {
    entries.push_back(entryOf(hero, details["poll_record"], player, part));
  }
  std::ranges::stable_sort(entries, std::greater(), [withSuper](const Value& entry) {
    return vyn::allVotesOf(entry["table_id"].toInt(), entry, withSuper);
  });
  return entries;
}
Value::List standingNow(World& world) {
  const Value details = activityDetails(world, Activities::PopularityContest);
  return standing(details, world.player, passed(world.player, world.now()), countsSuper(details));
}
Value entryNow(World& world, int hero) {
  for (int rank = 1; Value & entry : standingNow(world)) {
    if (entry["table_id"].toInt() == hero) return entry.set("rank", rank);
    ++rank;
  }
  throw Refusal{notPossible};
}

// Players who have voted, or have predicted the winner, get a letter with the result.
void tellWhoHasWon(const Value& details, Value& player) {
  const int favourite = details["base_info"]["predict_hero"].toInt();
  if (favourite == 0 && details["votes"].integer() == 0) return;
  const int winner = standing(details, player, 1, true).front()["table_id"].toInt();
  const bool wasKnown = winner == favourite;
  Mail letter{.title = wasKnown ? "You knew it!" : "The votes are counted",
              .content = vyn::tables::hero->name(winner) + " is the Star of the Academy."};
  if (wasKnown) letter.unwrap(player, vyn::tables::misc->getValue("vote_predict_gift").toInt());
  sendMail(player, letter);
}

const Registered<ServedActivity> contest{
    {.id = Activities::PopularityContest,
     .begin = [](const Value&, World&) -> Value {
       return {
           {"base_info", {{"predict_hero", 0}}}, {"poll_record", Value::record()}, {"votes", 0}};
     },
     .tell =
         [](Value& details, const Value&, World& world) {
           details.edit("base_info").set("day_end_time", startOfDay(dayOf(world.now()) + 1));
         },
     .end = tellWhoHasWon}};

// What each vote brings.
Value thanksFor(Value& player, int count) {
  const Value reward = vyn::tables::misc->getValue("vote_thanks");
  return grant(player, {{reward.toInt(), count}});
}

ANSWER(mid::POPULARITY_POLL) {
  const Value details = playableDetails(world, Activities::PopularityContest);
  const int hero = request["table_id"].toInt(), model = request["model_id"].toInt();
  const int kind = request["poll_type"].toInt(), count = request["poll_num"].toInt();
  const bool isKnown = kind == Kind::NORMAL || (kind == Kind::SUPER && countsSuper(details));
  if (!isKnown || count < 1 || !candidates().canVote(hero) ||
      !isInTable(candidates().models(hero), model)) {
    throw Refusal{notPossible};
  }
  takeItem(player, vyn::tables::activityVoteTicket->itemID(kind), count);
  const Value awards = thanksFor(player, count);

  Value& kept = playableDetails(world, Activities::PopularityContest);
  Value& own = kept.edit("poll_record").edit(std::to_string(hero));
  const std::string form = std::to_string(model);
  if (!own.has(form)) own.set(form, Value::list({0, 0}));
  Value& votes = own.edit(form).edit(static_cast<size_t>(kind - 1));
  votes = votes.integer() + count;
  vyn::addToField(kept, "votes", count);
  return detailsNow(world, Activities::PopularityContest, {"base_info", "poll_record"})
      .set("poll_detail", entryNow(world, hero))
      .set("awards", awards);
}

ANSWER(mid::POPULARITY_PREDICT) {
  Value& details = playableDetails(world, Activities::PopularityContest);
  const int hero = request["table_id"].toInt();
  const bool isTime = vyn::tables::activityVoteTimeline->isChooseFav(phaseOf(details)) == 1;
  if (!isTime || !candidates().has(hero)) throw Refusal{notPossible};
  details.edit("base_info").set("predict_hero", hero);
  return detailsNow(world, Activities::PopularityContest, {"base_info"});
}

ANSWER(mid::POPULARITY_POLL_LIST) {
  Value::List entries = standingNow(world);
  if (request["order"].toInt() == vyn::PopularityShowOrder::UP) std::ranges::reverse(entries);
  const int64_t total = std::ssize(entries);
  const int64_t first = std::clamp<int64_t>(request["start_pos"].integer() - 1, 0, total);
  const int64_t last = std::clamp<int64_t>(first + request["query_num"].integer(), first, total);
  return {{"poll_list", Value::List(entries.begin() + first, entries.begin() + last)}};
}

ANSWER(mid::POPULARITY_GET_SINGLE_RANK) {
  return {{"hero_poll_info", entryNow(world, request["table_id"].toInt())}};
}

ANSWER(mid::POPULARITY_POLL_RANK_LIST) {
  const Value details = activityDetails(world, Activities::PopularityContest);
  const int hero = request["table_id"].toInt();
  if (!candidates().has(hero)) throw Refusal{notPossible};
  const auto score = static_cast<int64_t>(
      vyn::allVotesOf(hero, details["poll_record"][std::to_string(hero)], true));
  const Standings voters{.seed = firstDay(player) + hero,
                         .best = 120,
                         .middle = 20,
                         .grown = passed(player, world.now())};
  constexpr int max = 20;
  return {{"rank_list", voters.list(player, score, max)},
          {"self_rank", voters.rank(score)},
          {"self_score", score}};
}

const Registered<EachSecond> votesOfOthers{{[](Value&, World& world) {
  const Crowd others{.seed = Activities::PopularityContest, .perHour = 4};
  for (const Crowd::Deed& vote : others.latest(world.now() - 1, world.now(), 1)) {
    if (!isActivityPlayable(world, Activities::PopularityContest)) continue;
    const int last = static_cast<int>(candidates().ids().size()) - 1;
    world.push(world.player["region"].toInt(), mid::WORLD_NOTICE,
               {{"notice_type", vyn::NoticeType::POPULARITY_CONTEST},
                {"params",
                 {{"player_name", vote.person()["player_name"]},
                  {"region", world.player["region"]},
                  {"table_id", candidates().ids()[vote.number(0, last)]}}}});
  }
}}};

}  // namespace
}  // namespace server
