#include "game/events/anniversaries/third/fair.h"

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/anniversaries/third/fair_round.h"
#include "server/belongings.h"

// Wishes, bags, missions and the diary of the founders' fair.
namespace server {
namespace {

using vyn::mid;
namespace fair = vyn::fair;

Value beginFair(const Value&, World&) {
  return {{"wish_info", {{"times", 0}, {"coins", 0}, {"own", Value::list()}}},
          {"bag_info", {{"opened", 0}}}};
}

void turnDay(Value& details, const Value&, World&) {
  details.edit("wish_info").set("coins", 0);
  details.edit("bag_info").set("opened", 0);
}

// A player who collects every day finds about forty words.
Standings readers(const Value& player, double grown = 1) {
  return {.seed = foundersFair * 2 + firstDayOfFair(player),
          .best = 48,
          .middle = 24,
          .grown = grown,
          .field = "words"};
}

void payReaders(const Value& details, Value& player) {
  mailRankGift(player, "The founders' diary can be read again", *vyn::tables::thirdAnniWordRank,
               readers(player).rank(fair::allWordsHad(details)));
}

const Registered<ServedActivity> wishesAndWords{
    {.id = foundersFair,
     .begin = beginFair,
     .newDay = turnDay,
     .tell = [](Value& details, const Value&, World&) { details.edit("wish_info").remove("own"); },
     .end = payReaders}};

// Takes a step, but only one of this part of the fair.
Value takeRow(World& world, int part, int row) {
  if (row < 1 || row >= 50) throw Refusal{notPossible};
  return {{"awards", claimStep(world, foundersFair, part + row)}};
}

}  // namespace

// -- Wishes

ANSWER(mid::THIRD_ANNI_WISHING_COIN) {
  Value& info = playableDetails(world, foundersFair).edit("wish_info");
  const int now = secondOfDay(world.now());
  const int taken = info["coins"].toInt(), there = fair::coinsReached(now);
  if (there <= taken) throw Refusal{notPossible};
  info.set("coins", there);
  return {
      {"awards", grant(player, {{vyn::tables::misc->activityAnniversaryWishCoin, there - taken}})}};
}

ANSWER(mid::THIRD_ANNI_WISH) {
  playableDetails(world, foundersFair);
  const std::string wish = request["wish"].text();
  const int longest = vyn::tables::misc->activityAnniversaryWishWordLimit;
  const bool isEmpty = wish.find_first_not_of(' ') == std::string::npos;
  if (isEmpty || vyn::utf8len(wish) > longest) throw Refusal{notPossible};
  takeItem(player, vyn::tables::misc->activityAnniversaryWishCoin, 1);
  Value& info = playableDetails(world, foundersFair).edit("wish_info");
  info.set("times", info["times"].toInt() + 1);
  constexpr size_t kept = 10;
  Value own = Value::list({{{"wish", wish}, {"time", world.now()}}});
  for (const Value& earlier : info["own"]) {
    if (own.size() < kept) own.add(earlier);
  }
  info.set("own", own);
  return Value::record();
}

// The latest, the player's own among them.
ANSWER(mid::THIRD_ANNI_WISH_LIST) {
  constexpr int shown = 20;
  const vyn::ThirdAnniWishTextTable& texts = *vyn::tables::thirdAnniWishText;
  std::vector<Value> wishes;
  for (const Value& own : activityDetails(world, foundersFair)["wish_info"]["own"]) {
    wishes.push_back(Value(own).set("player_name", player["player_name"]));
  }
  const Crowd others{
      .seed = foundersFair, .since = startOfDay(firstDayOfFair(player)) - OneDaySec, .perHour = 6};
  for (const Crowd::Deed& deed : others.latest(0, world.now(), shown)) {
    const int text = vyn::inTurn(texts.ids(), static_cast<int64_t>(deed.index));
    wishes.push_back({{"wish", texts.text(text)},
                      {"time", deed.time},
                      {"player_name", deed.person()["player_name"]}});
  }
  std::ranges::stable_sort(wishes, [](const Value& a, const Value& b) {
    return a["time"].integer() > b["time"].integer();
  });
  return {{"wish_list", Value::List(wishes.begin(), wishes.end())}};
}

ANSWER(mid::THIRD_ANNI_WISH_AWARD) {
  return takeRow(world, fair::wishes, request["award_id"].toInt() - fair::wishes);
}

// -- Bags, missions and the diary

ANSWER(mid::LUCKYBAG_AWARD) {
  const int bag = request["bag"].toInt();
  Value& info = playableDetails(world, foundersFair).edit("bag_info");
  if (bag < 1 || bag > fair::bags || info["opened"].toInt() != 0) throw Refusal{notPossible};
  info.set("opened", bag);
  constexpr int bagOfLuck = 90'170'074;
  return {{"awards", grantGift(player, bagOfLuck)}};
}

ANSWER(mid::THIRD_ANNI_MISSION) {
  return {{"mission_list", activityDetails(world, foundersFair)["mission_list"]}};
}

ANSWER(mid::THIRD_ANNI_MISSION_REWARD) {
  return takeRow(world, fair::missions, request["mission_id"].toInt());
}

ANSWER(mid::THIRD_ANNI_WORD_DIARY) { return activityDetails(world, foundersFair)["collect_info"]; }

ANSWER(mid::THIRD_ANNI_WORD_RANK) {
  const int64_t own = fair::allWordsHad(activityDetails(world, foundersFair));
  const Standings ranking = readers(player, fairPassed(player, world.now()));
  return {{"rank_list", ranking.list(player, own)},
          {"own", {{"rank", ranking.rank(own)}, {"words", own}}}};
}

}  // namespace server
