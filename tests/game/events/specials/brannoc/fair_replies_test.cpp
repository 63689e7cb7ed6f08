#include "game/activities/centre/award_list.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/fair_tables.h"
#include "game/state/backpack/item_count.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

BrannocFestival& wanderers() { return model<BrannocFestival>(); }
Value starsLeft() { return wanderers().luckyStar(); }
Value groupOffered() { return wanderers().lastGroupIds(); }

KeptReply atFair(const char* name, Value before, int mid, Value reply, std::function<void()> ask,
                 std::function<Value()> read, Value then) {
  return {name,
          Activities::BrannocFestival,
          std::move(before),
          mid,
          std::move(reply),
          std::move(ask),
          std::move(read),
          std::move(then)};
}

const KeptReply fairReplies[] = {
    atFair(
        "TheNextStop", {{"campaign_id", 1}, {"walk", 3}}, mid::BRANNOC_GO_FORWARD,
        {{"campaign_id", 2}, {"event_id", 5}, {"walk", 2}},
        [] {
          wanderers().goForward({{"is_succ", 1}}, {});
        },
        [] { return wanderers().campaignID(); }, 2),
    atFair(
        "ABoughtStop", {{"walk", 0}}, mid::BRANNOC_BUY_WALK, {{"walk", 1}},
        [] { wanderers().buyWalk(); }, [] { return wanderers().walk(); }, 1),
    atFair(
        "FreeChanges", {{"free_change_times", 2}}, mid::BRANNOC_RANDOM_TEAM,
        {{"free_change_times", 1}, {"partner_ids", "11|12"}}, [] { wanderers().getRandomTeam(); },
        [] { return wanderers().freeChangeTimes(); }, 1),
    atFair(
        "WhoOffersToComeAlong", {{"random_ids", ""}}, mid::BRANNOC_RANDOM_TEAM,
        {{"free_change_times", 1}, {"partner_ids", Value::list({11, 12})}},
        [] { wanderers().getRandomTeam(); }, groupOffered, std::vector{11, 12}),
    atFair(
        "TheTeam", {{"partner_ids", ""}}, mid::BRANNOC_SET_TEAM, {{"partner_ids", "11|12"}},
        [] {
          wanderers().setTeam({11, 12});
        },
        [] { return wanderers().teamIDs(); }, std::vector{11, 12}),
    atFair(
        "AGroupOfWhichNothingIsSaidAnyMore", {{"random_ids", "11|12"}}, mid::BRANNOC_SET_TEAM,
        {{"partner_ids", "11"}}, [] { wanderers().setTeam({11}); }, groupOffered, Value::list()),
    atFair(
        "AGroupGivenUp", {{"random_ids", "11|12"}}, mid::BRANNOC_GIVE_UP_TEAM, Value::record(),
        [] { wanderers().giveUp(); }, groupOffered, Value::list()),
    atFair(
        "TheDriver", {{"partner_ids", "11|12"}}, mid::BRANNOC_SET_CURRENT_HERO, Value::record(),
        [] { wanderers().setCurrentHero(12); }, [] { return wanderers().currentHero(); }, 12),
    atFair(
        "StarsOfARaffle", {{"lucky_star", 0}}, mid::BRANNOC_SUMMON,
        {{"lucky_star", 6}, {"summon_times", 1}, {"normal", "3"}}, [] { wanderers().summon(1, 1); },
        starsLeft, 6),
    atFair(
        "NoFreeDrawIsLeftWhenNoneIsTold", {{"free_summon_times", 1}}, mid::BRANNOC_SUMMON,
        {{"lucky_star", 6}}, [] { wanderers().summon(1, 1); },
        [] { return wanderers().freeSummonTimes(); }, 0),
    atFair(
        "StarsAfterAPurchase", {{"lucky_star", 6}}, mid::BRANNOC_SHOP_EXCHANGE, {{"lucky_star", 1}},
        [] { wanderers().shopExchange(1); }, starsLeft, 1),
    atFair(
        "PortraitsHad", {{"ostrel_times", 0}}, mid::BRANNOC_GET_CARD, {{"ostrel_times", 1}},
        [] { wanderers().brannocGetCard(1); }, [] { return wanderers().details()["ostrel_times"]; },
        1),
    atFair(
        "PortraitsOfTheHost", {{"brannocsp_times", 0}}, mid::EXCHANGE_BRANNOCSP,
        {{"brannocsp_times", 1}}, [] { wanderers().exchangeBrannocsp(1); },
        [] { return wanderers().details()["brannocsp_times"]; }, 1),
};
INSTANTIATE_TEST_SUITE_P(WanderingFair, ReplyKeptTest, testing::ValuesIn(fairReplies), nameOfKept);

TEST_F(ActivityTest, APurchaseReachesTheBagEvenIfTheReplyLacksAwards) {
  run({timed(Activities::BrannocFestival, {{"campaign_id", -1}, {"lucky_star", 9}})});
  const int goods = tables::brannocRaffleShop->gift(1), count = tables::brannocRaffleShop->num(1);
  server.on(mid::BRANNOC_SHOP_EXCHANGE, {{"lucky_star", 3}});
  wanderers().shopExchange(1);
  server.answer();
  EXPECT_EQ(itemCount(goods), count);
  const Value told = Value::list({{{"table_id", goods}, {"item_num", 1}}});
  server.on(mid::BRANNOC_SHOP_EXCHANGE, {{"lucky_star", 3}, {"awards", told}});
  wanderers().shopExchange(1);
  server.answer();
  EXPECT_EQ(itemCount(goods), count + 1) << "awards in the reply count";
}

TEST_F(ActivityTest, TheNumberOfPortraitsTellsWhichAreSoldOut) {
  run({timed(Activities::BrannocFestival, {{"campaign_id", -1}, {"ostrel_times", 2}})});
  std::vector<AwardStep::State> states;
  for (const AwardStep& portrait : stepsOf(Activities::BrannocFestival, "brannoc_ostrel")) {
    states.push_back(portrait.state());
  }
  EXPECT_EQ(states, (std::vector{AwardStep::Taken, AwardStep::Ready, AwardStep::Locked}));
}

}  // namespace
}  // namespace vyn
