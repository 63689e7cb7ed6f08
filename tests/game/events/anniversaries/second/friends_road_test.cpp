#include "game/events/anniversaries/second/friends_road.h"
#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "engine/device/host.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class FriendsRoadTest : public VeteranTest {
 protected:
  const Value& kept() { return player()["activities"]["1395"]["details"]; }
  int souvenir(int number) { return nth(tables::misc->twoYearspresentItem, number); }
};

TEST_F(FriendsRoadTest, AFightOnTheRoadCountsItsStarsAndItsWoundsStay) {
  walkTo("two_years_main.fresh");
  play("point1001/container, fight");
  EXPECT_TRUE(isShown("list_layer[5]"));
  EXPECT_FALSE(isShown("list_layer[6]"));
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5], button_battle");
  play("fight_out, until battle_win, see_awards, wait 2, btn_return, until two_years_main, wait 1");
  EXPECT_GT(kept()["campaign_list"]["1001"]["star"].toInt(), 0);
  EXPECT_EQ(kept()["base_info"]["open_id"].toInt(), 1002);
  const auto isHurt = [](const Value& one) {
    return one["hp"].number() < friendsRoad::fullHp(one);
  };
  EXPECT_TRUE(std::ranges::any_of(kept()["invited_list"], isHurt));
  sleep(OneDaySec);
  EXPECT_FALSE(std::ranges::any_of(kept()["invited_list"], isHurt));
  play("go_home, activity_page 1395, two_years_main, point1003/container");
  EXPECT_EQ(text("toast/message"), tr("TWO_YEARS_TOO_FAR"));
}

TEST_F(FriendsRoadTest, AGuestComesForASouvenirAndTheFallenLeaveWhenOthersAreCalled) {
  for (int number = 1; number <= 5; ++number) keep(souvenir(number), 2);
  walkTo("two_years_main");
  const size_t before = kept()["invited_list"].size();
  play("btn_guests, claims[1]/claim, see_awards, two_years_guests/close");
  EXPECT_EQ(kept()["invited_list"].size(), before + 1);
  EXPECT_EQ(kept()["invited_list"][0]["hp"].toInt(), 0);
  const Value fallen = kept()["invited_list"][0]["table_id"];

  const int64_t crystals = selfPlayer().crystal;
  play("btn_refresh, @OK");
  for (const Value& one : kept()["invited_list"]) EXPECT_NE(one["table_id"], fallen);
  EXPECT_GE(kept()["invited_list"].size(), 5u);
  EXPECT_EQ(selfPlayer().crystal, crystals);
  play("btn_refresh, @OK");
  EXPECT_EQ(selfPlayer().crystal, crystals - tables::misc->twoYearsRefreshCost);
}

TEST_F(FriendsRoadTest, NobodyIsCalledOnceAllStarsAreWon) {
  play("given friends_road 10 3, activity_page 1395, two_years_main, wait 1");
  EXPECT_FALSE(isShown("refresh_mark"));
  play("btn_refresh");
  EXPECT_EQ(text("toast/message"), tr("TWO_YEARS_ALL_STARS"));
  play("btn_guests");
  while (node("claims[1]")) play("claims[1]/claim, wait 1");
  EXPECT_EQ(text("claims_empty"), tr("TWO_YEARS_ALL_STARS")) << "nor is the player told to";
}

TEST_F(FriendsRoadTest, FriendsSwapSouvenirsAFewTimesADay) {
  walkTo("two_years_friends");
  const int64_t before = held(souvenir(1));
  play("people[1]/act, cells[1], see_awards");
  EXPECT_EQ(held(souvenir(1)), before - 1);
  play("cells[1], see_awards, wait 1");
  EXPECT_FALSE(isOpen("board"));
  EXPECT_FALSE(node("people[1]/act").as<Button>()->isEnabled());
}

TEST_F(FriendsRoadTest, DevelopersCallAFriendAndWinStagesFromTheChat) {
  player().set("takes_commands", true);
  walkTo("chat");
  setHost(std::make_unique<DesktopHost>(DesktopHost::Settings{.debug = true}));
  const auto command = [this](const std::string& words) {
    type("input_box", words);
    play("send_btn, wait 1");
  };
  const size_t friends = kept()["invited_list"].size();
  const Value guest = kept()["uninvited_list"][0]["table_id"];
  command("@two_years_partner " + guest.text());
  EXPECT_EQ(kept()["invited_list"][friends]["table_id"], guest);
  EXPECT_NE(kept()["uninvited_list"][0]["table_id"], guest);
  command("@two_years_sweep 3");
  EXPECT_EQ(kept()["base_info"]["open_id"].toInt(), 1004);
  command("@two_years_sweep");
  EXPECT_EQ(kept()["base_info"]["stars"].toInt(), 30);
  restart();  // what the stages give shows then
}

}  // namespace
}  // namespace vyn
