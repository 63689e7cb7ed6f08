#include "game/events/specials/star_treasure/star_treasure.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

StarTreasure& treasure() { return model<StarTreasure>(); }
Value floor() { return treasure().currentFloor(); }

const KeptReply treasureReplies[] = {
    {"ALoadedFloor",
     Activities::StarTreasure,
     {{"current_floor", 1}},
     mid::STAR_TREASURE_INFO,
     {{"details", {{"current_floor", 2}}}},
     [] { treasure().loadInfo({}); },
     floor,
     2},
    {"TheNextFloor",
     Activities::StarTreasure,
     {{"current_floor", 1}},
     mid::STAR_TREASURE_NEXT,
     {{"shadow_map", Value::list({0, 0})}, {"max_floor", 2}, {"current_floor", 2}},
     [] { treasure().entreNextFloor(2, {}); },
     floor,
     2},
    {"AnotherBeginning",
     Activities::StarTreasure,
     {{"current_floor", 3}},
     mid::STAR_TREASURE_RESTART,
     {{"current_floor", 1}},
     [] { treasure().reStart({}); },
     floor,
     1}};
INSTANTIATE_TEST_SUITE_P(StarTreasure, ReplyKeptTest, testing::ValuesIn(treasureReplies),
                         nameOfKept);

using FloorTest = ActivityTest;

TEST_F(FloorTest, IsKeptWhenTheActivityListLacksIt) {
  run({timed(Activities::StarTreasure)});
  server.on(mid::STAR_TREASURE_INFO, {{"details", {{"current_floor", 2}}}});
  treasure().loadInfo({});
  server.answer();
  run(records);
  EXPECT_EQ(treasure().currentFloor(), 2);
}

}  // namespace
}  // namespace vyn
