#include "game/events/anniversaries/third/third_anniversary.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

ThirdAnniversaryModel& founders() { return model<ThirdAnniversaryModel>(); }
Value molePoints() { return founders().diglett.points(); }

const Value opened{{"boss_info", {{"total_damage", 1}, {"boss_hp", 900}}},
                   {"diglett_info", {{"point", 1}, {"challenge_times", 100}}},
                   {"wish_info", {{"times", 1}}}};

KeptReply onGround(const char* name, int mid, Value reply, std::function<void()> ask,
                   std::function<Value()> read, Value then) {
  return {name,
          Activities::ThirdAnniversary,
          opened,
          mid,
          std::move(reply),
          ask,
          std::move(read),
          std::move(then)};
}

const KeptReply groundReplies[] = {
    onGround(
        "TheGuest", mid::THIRD_ANNIVERSARY,
        {{"boss_info", {{"total_damage", 300}, {"boss_hp", 900}}}}, [] { founders().loadInfo(); },
        [] { return founders().bossHp(); }, 600),
    onGround(
        "AGiftForDamage", mid::THIRD_ANNIVERSARY_BOSS_PERSON_AWARD, {{"point", 5}},
        [] { founders().thirdAnniPersonAward(101); }, molePoints, 5),
    onGround(
        "AFreeGame", mid::THIRD_ANNI_DIGLETT_START, {{"challenge_times", 0}},
        [] { founders().diglett.startUnlimited(); },
        [] { return founders().diglett.challengeTimes(); }, 0),
    onGround(
        "HitMoles", mid::THIRD_ANNI_DIGLETT_END, {{"point", 5}},
        [] { founders().diglett.end(CatchGame::Normal, 4, 0, {}); }, molePoints, 5),
    onGround(
        "DoubledMoles", mid::THIRD_ANNI_DIGLETT_DOUBLE, {{"point", 5}},
        [] { founders().diglett.multiply(); }, molePoints, 5),
    onGround(
        "GoodsForMoles", mid::THIRD_ANNI_DIGLETT_EXCHANGE, {{"point", 0}},
        [] { founders().diglett.exchange(1, 1); }, molePoints, 0),
    onGround(
        "GoodsThatWereBought", mid::THIRD_ANNI_DIGLETT_EXCHANGE, {{"point", 0}},
        [] { founders().diglett.exchange(1, 3); },
        [] { return founders().diglett.goods().front().bought; }, 3),
    onGround(
        "AWish", mid::THIRD_ANNI_WISH, Value::record(), [] { founders().getWishingpool("rain"); },
        [] { return founders().wishes(); }, 2),
    onGround(
        "ABagOfLuck", mid::LUCKYBAG_AWARD, {{"awards", Value::list()}},
        [] { founders().getLuckybagAward(2); }, [] { return founders().openedBag(); }, 2),
};
INSTANTIATE_TEST_SUITE_P(FoundersFair, ReplyKeptTest, testing::ValuesIn(groundReplies), nameOfKept);

TEST_F(ActivityTest, AMoleRunShowsItsOwnPoints) {
  run({timed(Activities::ThirdAnniversary, opened)});
  server.on(mid::THIRD_ANNI_DIGLETT_END, {{"point", 41}});
  founders().diglett.finish(*open("third_diglett_hammer"), CatchGame::Normal, 40, 0);
  passTime(1);
  EXPECT_EQ(text("third_diglett_result/score_txt"), "40");
}

TEST_F(ActivityTest, TheFairMarksOnlyWhatTheServerSaysIsLeft) {
  run({timed(Activities::ThirdAnniversary, {{"bag_info", {{"opened", 0}}}})});
  EXPECT_TRUE(founders().news()["bag_news"]);
  run({timed(Activities::ThirdAnniversary, Value::record())});
  for (const auto& [mark, isShown] : founders().news()) EXPECT_FALSE(isShown) << mark;
}

}  // namespace
}  // namespace vyn
