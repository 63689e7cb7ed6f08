#include "game/guild/members/tea_talk.h"

#include "game/guild/members/self_guild.h"
#include "tests/fixtures/game_test.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using TeaRepliesTest = GameTest;

TEST_F(TeaRepliesTest, OpenWishesComeFirstAndThePlayersOwnCanBeLoadedAlone) {
  TeaTalk& tea = model<TeaTalk>();
  const auto wish = [](int has, int needs) -> Value {
    return {{"current_num", has}, {"need_num", needs}};
  };
  Value wishes;
  for (const Value& one : {wish(2, 5), wish(5, 5), wish(0, 3), wish(1, 1)}) {
    wishes.add({{"player_id", wishes.size()}, {"wish_info", one}});
  }
  server.on(mid::GET_TEA_TALK_INFO, {{"wish_list", wishes}, {"self_wish_info", wish(0, 0)}});
  tea.getTeaTalkInfo();
  passTime(0.1);
  EXPECT_FALSE(tea.teaTalkFinish);

  server.on(mid::GET_TEA_TALK_INFO, {{"self_wish_info", wish(3, 3)}});
  tea.getTeaTalkInfo({}, {{"is_self", 1}});
  passTime(0.1);
  EXPECT_TRUE(tea.teaTalkFinish);
  std::vector<int> order;
  for (const Value& entry : tea.teaTalkWishList) order.push_back(entry["player_id"].toInt());
  EXPECT_EQ(order, std::vector({0, 2, 1, 3}));
}

TEST_F(TeaRepliesTest, ARefusedDrinkTakesNoCup) {
  TeaTalk& tea = model<TeaTalk>();
  tea.normal_drink_times = 2;
  server.on(mid::DO_DRINK, {{"error_code", 20002}});
  tea.doDrink({{"type", TeaKind::Normal}}, {});
  passTime(0.1);
  EXPECT_EQ(tea.normal_drink_times, 2);

  server.on(mid::DO_DRINK, {{"member_name", ""}});
  tea.doDrink({{"type", TeaKind::Normal}}, {});
  passTime(0.1);
  EXPECT_EQ(tea.normal_drink_times, 1);
  EXPECT_EQ(tea.drink_times, 3);
  EXPECT_EQ(tea.treat_player, "Guild");
}

using TeaRoomTest = VeteranTest;

TEST_F(TeaRoomTest, EachTeaGivesItsEnergyOnceADay) {
  logIn();
  EXPECT_TRUE(model<TeaTalk>().hasNews());
  walkTo("drink_self");
  const int64_t energy = player()["energy"].integer();
  play("teas[1]/drink_btn, wait 1, teas[3]/drink_btn, wait 1");
  EXPECT_EQ(player()["energy"], energy + 80);
  EXPECT_EQ(text("teas[1]/drink_btn"), "Drunk today");
  EXPECT_FALSE(model<TeaTalk>().hasNews());
  play("go_home, sleep 1d");
  EXPECT_TRUE(model<TeaTalk>().hasNews());
  walkTo("drink_self");
  EXPECT_EQ(text("teas[1]/drink_btn"), "Drink");
}

TEST_F(TeaRoomTest, AnExchangeStopsAtTheCeilingTheDaysLimitAndTheLastCups) {
  player().set("guild_huoyue", 19'975).set("cups_exchanged", 3);
  walkTo("exchange_drink");
  for (int press = 0; press < 5; ++press) tap("plus");
  EXPECT_EQ(text("exchange_drink/count"), "7");
  play("exchange_drink/exchange_btn, wait 1");
  EXPECT_EQ(text("exchange_drink/count"), "2");

  player().set("cups_exchanged", 9);
  play("exchange_drink/exchange_btn, wait 1");
  EXPECT_EQ(text("exchange_drink/count"), "1");
  EXPECT_TRUE(asked(mid::EXCHANGE_DRINK).empty());

  const Value cups = player()["tea_cups"];
  player().edit("tea_cups").set("2", Value::list({1, 1, 1, 1, 1}));
  play("exchange_drink/exchange_btn, wait 1");
  EXPECT_TRUE(isOpen("exchange_drink"));

  player().set("tea_cups", cups);
  play("exchange_drink/exchange_btn, wait 1");
  EXPECT_FALSE(isOpen("exchange_drink"));
  EXPECT_EQ(model<SelfGuild>().huoyue, 19'985);
  EXPECT_EQ(text("teas[2]/cups"), "Your cups: " + std::to_string(cups["2"].size() - 1));
}

TEST_F(TeaRoomTest, AFulfilledWishIsNoticedWhereverThePlayerIsAndCollectedOnce) {
  walkTo("tea_wish");
  play("units[1]/plate, right, wait 1");
  EXPECT_FALSE(isShown("collect_btn"));
  player().edit("tea_wish").set("next", 0);  // the mates have given meanwhile
  play("wait 60, collect_btn, until alert_award");
  EXPECT_FALSE(isShown("collect_btn"));
  EXPECT_FALSE(isShown("wish_btn"));
}

}  // namespace
}  // namespace vyn
