#include "game/events/festivals/sakura/wishes/wishes.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

const Value noAwards{{"awards", Value::list()}};

const KeptReply wishReplies[] = {
    {"TenWishes",
     Activities::SAKURA_WISHES,
     {{"wishes", 5}},
     mid::ACTIVITY_1151_AWARD,
     noAwards,
     [] { model<SakuraWishes>().summonTen({}); },
     [] { return wishes::towardsBonus(model<SakuraWishes>().details()); },
     15},
    {"ABonus",
     Activities::SAKURA_WISHES2,
     {{"wishes", 31}},
     mid::SAKURA_WISHES2_SUPER_BONUS,
     noAwards,
     [] { model<SakuraWishes2>().summonSuperRare({}); },
     [] { return wishes::towardsBonus(model<SakuraWishes2>().details()); },
     1}};
INSTANTIATE_TEST_SUITE_P(Wishes, ReplyKeptTest, testing::ValuesIn(wishReplies), nameOfKept);

TEST_F(ActivityTest, WithoutACountOfWishesTheServerDecidesWhetherABonusIsDue) {
  run({timed(Activities::SAKURA_WISHES)});
  server.on(mid::ACTIVITY_1151_AWARD, noAwards);
  open("sakura_wishes");
  model<SakuraWishes>().summonOneTicket({});
  passTime(0.1);
  EXPECT_TRUE(node("bonus").as<Button>()->isEnabled());
  EXPECT_EQ(text("count"), "");
}

}  // namespace
}  // namespace vyn
