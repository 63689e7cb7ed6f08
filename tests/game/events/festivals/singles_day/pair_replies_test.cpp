#include "game/events/festivals/singles_day/single_day.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

SingleDay& pairs() { return model<SingleDay>(); }
Value fellow() { return pairs().fellowID(); }
Value removal() { return pairs().removeApply(); }

KeptReply ofPairs(const char* name, Value before, int mid, Value reply, std::function<void()> ask,
                  std::function<Value()> read, Value then) {
  return {name,           Activities::SingleDay, std::move(before), mid, std::move(reply),
          std::move(ask), std::move(read),       std::move(then)};
}
Value base(const char* field, int value) { return {{"self_base_info", {{field, value}}}}; }

const KeptReply pairReplies[] = {
    ofPairs(
        "SomebodyAccepted", base("fellow_id", 0), mid::SINGLE_DAY_ACCEPT_FELLOW,
        base("fellow_id", 5).set("fellow_base_info", {{"player_name", "A"}}),
        [] { pairs().acceptFellow(5); }, fellow, 5),
    ofPairs(
        "AWishToPart", base("remove_apply", 0), mid::SINGLE_DAY_REMOVE_FELLOW,
        base("remove_apply", 1), [] { pairs().removeFellow(); }, removal, 1),
    ofPairs(
        "AParting", base("fellow_id", 5), mid::SINGLE_DAY_ACCEPT_REMOVE, base("fellow_id", 0),
        [] { pairs().acceptRemove(); }, fellow, 0),
    ofPairs(
        "NobodyAfterAParting", base("fellow_id", 5).set("fellow_base_info", {{"player_name", "A"}}),
        mid::SINGLE_DAY_ACCEPT_REMOVE, base("fellow_id", 0), [] { pairs().acceptRemove(); },
        [] { return pairs().fellow().empty(); }, true),
    ofPairs(
        "ARefusedParting", base("remove_apply", 2), mid::SINGLE_DAY_DENY_REMOVE,
        base("remove_apply", 0), [] { pairs().denyRemove(); }, removal, 0),
    ofPairs(
        "SeenApplications", base("has_new_apply", 1), mid::SINGLE_DAY_GET_APPLY_LIST,
        {{"receive_list", Value::list()}}, [] { pairs().getApplyList(true); },
        [] { return pairs().isApplyRedMarkShow(); }, false)};
INSTANTIATE_TEST_SUITE_P(Pairs, ReplyKeptTest, testing::ValuesIn(pairReplies), nameOfKept);

class PairRepliesTest : public ActivityTest {};

TEST_F(PairRepliesTest, ADaysGiftIsReadyWhenTheServerSaysSo) {
  const auto isMarked = [this](int status) {
    const Value days = Value::list({Value{{"award_status", status}}});
    run({timed(Activities::SingleDay, {{"self_daily_infos", days}})});
    return (stateOf(Activities::SingleDay) & ActivityMarks::GET_AWARD_STATE) != 0;
  };
  EXPECT_FALSE(isMarked(letters::NotYet));
  EXPECT_TRUE(isMarked(letters::Ready));
  EXPECT_FALSE(isMarked(letters::Taken));
}

TEST_F(PairRepliesTest, TheLettersOfEachDayOpenInTime) {
  run({timed(Activities::SingleDay, base("fellow_id", 5))});
  EXPECT_EQ(pairs().day(), 4);
}

// The replies to these are empty.
TEST_F(PairRepliesTest, WhatARequestChangesForBothIsLoaded) {
  const std::function<void()> requests[] = {
      [] { pairs().addPartener(5); }, [] { pairs().forceDeletePartener(); },
      [] { pairs().openMission(1, 1); }, [] { pairs().selectTask(1); },
      [] {
        pairs().fightResult({{"mission_id", 1}}, {});
      }};
  for (int mid :
       {mid::SINGLE_DAY_ADD_PARTENER, mid::SINGLE_DAY_FORCE_DELETE_PARTENER,
        mid::SINGLE_DAY_OPEN_MISSION, mid::SINGLE_DAY_SELECT_TASK, mid::SINGLE_DAY_FIGHT_RESULT}) {
    server.on(mid, Value::record());
  }
  run({timed(Activities::SingleDay, base("fellow_id", 0))});
  int64_t fellowID = 0;
  for (const auto& request : requests) {
    records = {timed(Activities::SingleDay, base("fellow_id", ++fellowID))};
    request();
    passTime(0.1);
    EXPECT_EQ(pairs().fellowID(), fellowID);
  }
}

}  // namespace
}  // namespace vyn
