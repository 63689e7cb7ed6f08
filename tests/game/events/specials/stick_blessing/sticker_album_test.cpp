#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/events/specials/stick_blessing/stick_bless.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

constexpr int sheet = 50191001;

TEST_F(VeteranTest, StickersFillThePageAndBannedOnesStayAway) {
  keep(sheet, 41);
  play("given event 1390, activity_page 1390, stick_bless, ban, stickers[1], ban, stickers[2]");
  EXPECT_NE(errorCodeOf(mid::STICK_BLESS_BAN, {{"idx", 3}}), 0);
  for (int i = 0; i < 4; ++i) play("ten, see_awards");
  EXPECT_EQ(held(sheet), 1);
  const Value& details = player()["activities"]["1390"]["details"];
  int64_t stuck = 0;
  for (const Value& sticker : details["sticker_list"]) stuck += sticker["num"].integer();
  EXPECT_EQ(stuck, 40);
  EXPECT_EQ(details["sticker_list"][0]["num"].integer(), 0);
  EXPECT_EQ(details["sticker_list"][1]["num"].integer(), 0);

  // Points buy things, and the ranks count them all the same.
  const int64_t points = details["base_info"]["points"].integer();
  play(
      "shop, goods[2]/buy, common_alert/right, see_awards, "
      "sticker_shop/close");
  EXPECT_EQ(text("stick_bless/points"), tr("STICKERS_POINTS_HELD", points - 5));
  EXPECT_EQ(player()["activities"]["1390"]["details"]["base_info"]["total"].integer(), points);

  play("reset, common_alert/right");
  EXPECT_EQ(player()["activities"]["1390"]["details"]["sticker_list"][5]["num"].integer(), 0);
}

TEST_F(VeteranTest, ATurnedPagePaysItsWholeSets) {
  play("given event 1390, go_home");
  Value& album = player().edit("activities").edit("1390").edit("details");
  for (size_t place = 0; place < 4; ++place) {
    album.edit("sticker_list").edit(place).set("num", 1);
  }
  const int64_t cocoas = held(50001002);
  play("activity_page 1390, stick_bless, reset, common_alert/right, wait 1");
  EXPECT_EQ(held(50001002), cocoas + 4);
}

struct StickerAlbumTest : EventRoundTest {
  StickerAlbumTest() : EventRoundTest(Activities::StickBless) {}
};

TEST_F(StickerAlbumTest, AWeekOfStickersIsPaidBySetsAndByRank) {
  keep(sheet, 0);
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    if (day > 1) nextDay();
    simulateBusyDay();
    takeAll();
    if (held(sheet) >= 10) play("stick_bless, ten, see_awards");
  }
  for (int set = 1; set <= 4; ++set) {
    const std::string claim = format("claims[%d]/claim", set);
    if (isShown(claim)) play(claim + ", see_awards");
  }
  const int64_t left = held(sheet);
  play("ten, @OK, see_awards");  // players with too few can buy some
  EXPECT_EQ(held(sheet), left + tables::misc->activityStickerBuyNum);
  play("ranks, wait 1");
  EXPECT_LE(Value(text("sticker_ranks/my_rank")).integer(), 100)
      << "a player who comes every day wins a prize";
  skipToEnd();
  EXPECT_GE(letters("The Sticker Album"), 1);
  skipToNextRound();
  EXPECT_EQ(details()["base_info"]["total"].integer(), 0);
}

StickBless& album() { return model<StickBless>(); }
Value albumPoints() { return album().points(); }
Value firstSticker(const char* field) { return album().getStickerList()[0][field]; }
const Value ninePoints{{"base_info", {{"points", 9}}}};
KeptReply onThePage(const char* name, int mid, Value reply, std::function<void()> ask,
                    std::function<Value()> read, Value then) {
  return {name,
          Activities::StickBless,
          {{"base_info", {{"points", 1}}},
           {"sticker_list", Value::list({{{"id", 1}, {"num", 2}, {"is_ban", 0}}})},
           {"set_awards", std::vector{1, 0, 0, 0}}},
          mid,
          std::move(reply),
          std::move(ask),
          std::move(read),
          std::move(then)};
}

const KeptReply stickerReplies[] = {
    onThePage(
        "PointsOfASticker", mid::STICK_BLESS_WORD, ninePoints, [] { album().stickBlessWord(1); },
        albumPoints, 9),
    onThePage(
        "StickersThatCame", mid::STICK_BLESS_WORD, {{"stickers", std::vector{1, 2, 1}}},
        [] { album().stickBlessWord(10); }, [] { return firstSticker("num"); }, 4),
    onThePage(
        "PointsAfterABan", mid::STICK_BLESS_BAN, ninePoints, [] { album().stickBlessBan(1); },
        albumPoints, 9),
    onThePage(
        "ABannedSticker", mid::STICK_BLESS_BAN, Value::record(), [] { album().stickBlessBan(1); },
        [] { return firstSticker("is_ban"); }, 1),
    onThePage(
        "ANewPage", mid::STICK_BLESS_RESET,
        {{"sticker_list", Value::list({{{"id", 1}, {"num", 0}}})}},
        [] { album().stickBlessReset(); }, [] { return firstSticker("num"); }, 0),
    onThePage(
        "SetsOfANewPage", mid::STICK_BLESS_RESET, Value::record(),
        [] { album().stickBlessReset(); }, [] { return album().details()["set_awards"][0]; }, 0),
    onThePage(
        "PointsAfterAPurchase", mid::GET_ACTIVITY_REWARD,
        {{"awards", Value::list()}, {"base_info", {{"points", 0}}}, {"buy_times", {{"1", 1}}}},
        [] { album().claim(1); }, albumPoints, 0)};
INSTANTIATE_TEST_SUITE_P(Stickers, ReplyKeptTest, testing::ValuesIn(stickerReplies), nameOfKept);

}  // namespace
}  // namespace vyn
