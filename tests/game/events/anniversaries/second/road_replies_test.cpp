#include "game/events/anniversaries/second/two_years.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

TwoYears& friendsWay() { return model<TwoYears>(); }
Value namesIn(const Value& list) {
  Value names = Value::list();
  for (const Value& one : list) names.add(one["table_id"]);
  return names;
}
Value invited() { return namesIn(friendsWay().invitedList()); }
Value waiting() { return namesIn(friendsWay().uninvitedList()); }

const Value onTheWay{
    {"base_info", {{"open_id", 1001}}},
    {"invited_list", Value::list({{{"table_id", 1}, {"hp", 0}}, {{"table_id", 2}, {"hp", 5}}})},
    {"uninvited_list", Value::list({{{"table_id", 3}, {"mission_info", {{"num", 0}}}}})}};

KeptReply onWay(const char* name, int mid, Value reply, std::function<void()> ask,
                std::function<Value()> read, Value then) {
  return {name, Activities::TwoYears, onTheWay,       mid, std::move(reply),
          ask,  std::move(read),      std::move(then)};
}

void giveSouvenir() {
  friendsWay().giveAnniMissionItem({{"table_id", 3}, {"item_id", 0}, {"item_num", 1}}, {});
}

const KeptReply wayReplies[] = {
    onWay(
        "WhoWouldComeAlong", mid::GET_ANNI_FIGHT_HERO_LIST,
        {{"uninvited_list", Value::list({{{"table_id", 4}}})}},
        [] { friendsWay().getAnniFightHeroList({}); }, waiting, Value::list({4})),
    onWay(
        "AGiftForStars", mid::GET_ANNI_FIGHT_STAR_AWARD, {{"base_info", {{"open_id", 1002}}}},
        [] { friendsWay().getAnniFightStarAward(1, {}); },
        [] { return friendsWay().openCampaignID(); }, 1002),
    onWay(
        "WhatAGuestStillWants", mid::GIVE_ANNI_MISSION_ITEM,
        {{"hero_info", {{"table_id", 3}, {"mission_info", {{"num", 1}}}}}}, giveSouvenir,
        [] { return friendsWay().uninvitedList()[0]["mission_info"]["num"]; }, 1),
    onWay("AGuestWhoJoins", mid::GIVE_ANNI_MISSION_ITEM,
          {{"hero_list", {{"invited_list", Value::list({{{"table_id", 3}, {"hp", 5}}})}}}},
          giveSouvenir, invited, Value::list({3})),
    onWay(
        "ASouvenirForAFriend", mid::GIVE_ANNI_MISSION_ITEM, {{"awards", Value::list()}},
        [] {
          friendsWay().giveAnniMissionItem({{"player_id", 7}, {"item_id", 0}, {"item_num", 1}}, {});
        },
        [] { return friendsWay().givenTo(7); }, 1),
    onWay(
        "OtherGuests", mid::ANNI_REFRESH_HEROES,
        {{"base_info", {{"open_id", 1001}}}, {"hero_list", {{"uninvited_list", Value::list()}}}},
        [] { friendsWay().anniRefreshHeroes({}); }, waiting, Value::list()),
    onWay(
        "TheFallenLeave", mid::ANNI_REFRESH_HEROES, {{"base_info", {{"open_id", 1001}}}},
        [] { friendsWay().anniRefreshHeroes({}); }, invited, Value::list({2})),
    onWay(
        "WhoIsInvitedNow", mid::ANNI_REFRESH_HEROES,
        {{"hero_list", {{"invited_list", Value::list({{{"table_id", 9}, {"hp", 5}}})}}}},
        [] { friendsWay().anniRefreshHeroes({}); }, invited, Value::list({9})),
};
INSTANTIATE_TEST_SUITE_P(FriendsRoad, ReplyKeptTest, testing::ValuesIn(wayReplies), nameOfKept);

TEST_F(ActivityTest, OtherFriendsAreFreeOnlyWhereTheServerSaysSo) {
  run({timed(Activities::TwoYears, onTheWay)});
  EXPECT_GT(friendsWay().priceOfRefresh(), 0);
}

}  // namespace
}  // namespace vyn
