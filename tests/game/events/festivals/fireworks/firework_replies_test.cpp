#include "game/events/festivals/fireworks/firework.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

const KeptReply fireworkReplies[] = {
    {"APhoto",
     Activities::FIREWORK,
     {{"photo_times", 0}},
     mid::FIREWORK_TAKE_PHOTO,
     {{"is_succ", true}, {"details", {{"photo_times", 1}, {"exchange_ticket", 3}}}},
     [] { model<Firework>().takePhoto({.id = 5, .type = 1}, {1.0}, {}); },
     [] { return model<Firework>().photosLeft(); },
     9},
    {"TheFever",
     Activities::FIREWORK,
     {{"fever", 1}},
     mid::FIREWORK_SEND,
     {{"details", {{"fever", 20}}}},
     [] { model<Firework>().sendFirework(1, 1); },
     [] { return model<Firework>().fever(); },
     20}};
INSTANTIATE_TEST_SUITE_P(Fireworks, ReplyKeptTest, testing::ValuesIn(fireworkReplies), nameOfKept);

TEST_F(ActivityTest, AnOfferForTicketsGoesOutWithItsPart) {
  run({timed(Activities::FIREWORK, {{"exchange_ticket", 999}, {"exchange_times", "0|0|0"}})});
  server.on(mid::GET_ACTIVITY_REWARD, {{"awards", Value::list()}});
  open("firework_main");
  tap("btn_exchange");
  server.on(mid::LOAD_SINGLE_ACTIVITY, {{"error_code", server::notPossible}});  // it would be old
  tap("goods[2]/buy");
  const Value asked = server.lastParams(mid::GET_ACTIVITY_REWARD);
  EXPECT_EQ(asked["award_id"].toInt(), 2);
  EXPECT_EQ(asked["sub_award_id"].toInt(), 1);
  const Firework& sparks = model<Firework>();
  EXPECT_EQ(sparks.details()["exchange_times"].text(), "0|1|0");
  EXPECT_LT(sparks.exchangeTicket(), 999);
}

}  // namespace
}  // namespace vyn
