#include "game/events/festivals/dragon_boat/first/dragon_boat.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

DragonBoat& regatta() { return model<DragonBoat>(); }
Value races() { return regatta().getTimes(); }
Value lastBoat() { return regatta().getLastBoatID(); }

const KeptReply regattaReplies[] = {{"ABoughtRace",
                                     Activities::DragonBoat,
                                     {{"times", 0}},
                                     mid::DRAGON_BOAT_BUY_TIMES,
                                     {{"times", 1}, {"daily_buy_times", 1}},
                                     [] { regatta().buyTimes({}); },
                                     races,
                                     1},
                                    {"ABegunRace",
                                     Activities::DragonBoat,
                                     {{"times", 1}},
                                     mid::DRAGON_BOAT_START,
                                     {{"times", 0}, {"match_players", Value::list()}},
                                     [] { regatta().startBoating(3, {}); },
                                     races,
                                     0},
                                    {"TheChosenBoat",
                                     Activities::DragonBoat,
                                     {{"times", 1}},
                                     mid::DRAGON_BOAT_START,
                                     {{"times", 0}, {"match_players", Value::list()}},
                                     [] { regatta().startBoating(3, {}); },
                                     lastBoat,
                                     3},
                                    {"LoadedRaces",
                                     Activities::DragonBoat,
                                     {{"times", 0}},
                                     mid::DRAGON_BOAT_LOAD_INFO,
                                     {{"times", 4}, {"boat_id", 2}},
                                     [] { regatta().loadInfo({}); },
                                     races,
                                     4},
                                    {"NoRacesLeft",
                                     Activities::DragonBoat,
                                     {{"times", 3}},
                                     mid::DRAGON_BOAT_LOAD_INFO,
                                     {{"boat_id", 2}},
                                     [] { regatta().loadInfo({}); },
                                     races,
                                     0}};
INSTANTIATE_TEST_SUITE_P(Regatta, ReplyKeptTest, testing::ValuesIn(regattaReplies), nameOfKept);

class RegattaRepliesTest : public ActivityTest {};

TEST_F(RegattaRepliesTest, ThePageShowsNoRacesBeforeTheServerSendsThem) {
  run({timed(Activities::DragonBoat, Value::record())});
  open("activities");
  passTime(0.4);
  EXPECT_EQ(text("status"), "");
}

TEST_F(RegattaRepliesTest, OnlyTheServerSaysWhenNoMoreRacesAreSold) {
  run({timed(Activities::DragonBoat, {{"times", 0}, {"daily_buy_times", 9}})});
  selfPlayer().crystal = 1000;
  open("dragon_boat_main");
  tap("button_boating");
  EXPECT_TRUE(isOpen("common_alert"));
}

TEST_F(RegattaRepliesTest, NobodySharesThePlaceOfARace) {
  const Value rivals = Value::list({{{"rank", 2}}, {{"rank", 3}}});
  open("dragon_boat_result", {{"rank", 3}, {"match_players", rivals}});
  EXPECT_EQ(text("list[1]/text_rank"), "2");
  EXPECT_EQ(text("list[2]/text_rank"), "4") << "it was third until now";
}

TEST_F(RegattaRepliesTest, AnInterruptedRaceIsEndedOnceEvenIfTheServerKeepsNoRecordOfIt) {
  int ends = 0;
  server.on(mid::DRAGON_BOAT_LOAD_INFO, {{"times", 1}});
  server.on(mid::DRAGON_BOAT_START, {{"times", 0}});
  server.on(mid::DRAGON_BOAT_END_BOAT, [&ends](const Value&) -> Value {
    ++ends;
    return {{"current_rank", 0}};
  });
  run({timed(Activities::DragonBoat, Value::record())});
  regatta().startBoating(2, {});
  passTime(0.1);
  regatta().keepRace({.hundredths = {}, .crew = {}, .boat = 2});
  run(records);
  for (int visit = 0; visit < 2; ++visit) {
    open("dragon_boat_main");
    passTime(0.5);
    EXPECT_EQ(ends, 1);
    closeWindow("dragon_boat_main");
  }
}

}  // namespace
}  // namespace vyn
