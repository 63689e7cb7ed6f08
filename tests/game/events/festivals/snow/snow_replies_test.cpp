#include "base/tables/translation.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snow_ball.h"
#include "game/events/festivals/snow/snowman.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

SnowActivity& winter() { return model<SnowActivity>(); }

Value snowmanAtLevel(int level) {
  return {{"table_id", snowman::tableID}, {"star", 1}, {"lev", level}, {"exp", 0}, {"color", 1}};
}
KeptReply inWinter(const char* name, int mid, Value reply, std::function<void()> ask,
                   std::function<Value()> read, Value then) {
  return {name,
          Activities::SnowActivity,
          {{"snowman_info", snowmanAtLevel(1)},
           {"base_info", {{"effect_id", 0}}},
           {"arena_info", {{"points", 5}, {"news", 1}}}},
          mid,
          std::move(reply),
          std::move(ask),
          std::move(read),
          std::move(then)};
}

const KeptReply winterReplies[] = {
    inWinter(
        "HisLevel", mid::SNOW_ACTIVITY_ADD_EXP, {{"exp", 1'000'000'000}, {"color", 2}},
        [] { winter().addExp(1); }, [] { return winter().getHero()->getLevel(); },
        snowman::highestLevel),
    inWinter(
        "HisColour", mid::SNOW_ACTIVITY_ADD_EXP, {{"exp", 100}, {"color", 2}},
        [] { winter().addExp(1); }, [] { return winter().getHero()->getColor(); }, 2),
    inWinter(
        "HisTraining", mid::SNOW_ACTIVITY_ADD_ATTR, {{"promote_attrs", std::vector{3, 0}}},
        [] {
          winter().addAttr({3, 0});
        },
        [] { return winter().getHero()->promoteAttrs(); }, std::vector{3, 0}),
    inWinter(
        "HisEffect", mid::SNOW_ACTIVITY_EQUIP_EFFECT, {{"base_info", {{"effect_id", 3}}}},
        [] { winter().equipEffect(3); }, [] { return winter().effect(); }, 3),
    inWinter(
        "HisDefence", mid::SNOW_ACTIVITY_EDIT_DEFENSE, {{"arena_info", {{"points", 6}}}},
        [] { winter().changeDefense("1|2", {}); }, [] { return winter().points(); }, 6),
    inWinter(
        "WhatAFightHasChanged", mid::SNOW_ACTIVITY_FIGHT_RESULT, {{"arena_info", {{"points", 25}}}},
        [] {
          winter().fightResult({{"enemy_id", 1}}, {});
        },
        [] { return winter().getBattleResultInfo()["points"].toInt(); }, 25),
    inWinter(
        "NewsThatWereRead", mid::SNOW_ACTIVITY_BATTLE_RECORDS, {{"records", Value::list()}},
        [] { winter().battleRecords({}); },
        [] { return winter().details()["arena_info"]["news"].toInt(); }, 0),
    {"AHit",
     Activities::SnowBall,
     {{"score", 4}},
     mid::GET_ACTIVITY_REWARD,
     {{"hit", 1}, {"awards", Value::list()}},
     [] { model<SnowBall>().throwAt(1, SnowBall::Plain, {}); },
     [] { return model<SnowBall>().score(); },
     5}};
INSTANTIATE_TEST_SUITE_P(Winter, ReplyKeptTest, testing::ValuesIn(winterReplies), nameOfKept);

TEST_F(ActivityTest, ASnowmanWithoutAKnownRankHasNone) {
  run({timed(Activities::SnowActivity)});
  open("snow_battle_result", {{"isWin", true}});
  EXPECT_EQ(text("rank"), tr("NO_RANK_TEXT"));
}

}  // namespace
}  // namespace vyn
