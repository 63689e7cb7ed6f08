#include "base/tables/translation.h"
#include "game/events/festivals/sakura/kitchen/sakura.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int petals = 50182201, rice = 50182202, tea = 50182204, honey = 50182206;
constexpr int petalRice = 50182228, greenTeaCake = 50182226;

TEST_F(VeteranTest, WhatGoesTogetherBecomesADishAndStandsInTheBook) {
  keep(petals, 3);
  keep(rice, 1);
  keep(petalRice, 0);
  play(
      "given event 1369, activity_page 1369, sakura_main, materials[1], materials[2], cook, "
      "see_awards");
  EXPECT_EQ(held(petalRice), 1);
  EXPECT_EQ(held(petals), 2);
  EXPECT_EQ(held(rice), 0);
  EXPECT_EQ(text("sakura_main/recipes[8]/name"), "Petal rice");
  EXPECT_NE(errorCodeOf(mid::COMPOSE_SAKURA_ITEM, {{"item_id", petalRice}}), 0);
}

TEST_F(VeteranTest, TheFirstRecipeThatFitsIsCooked) {
  walkTo("sakura_main");
  const CookTable& dishes = *tables::activitySakura2Cook;
  EXPECT_EQ(dishes.canCompose({honey, petals, tea}), 50182225);  // honeyed petals
  EXPECT_EQ(dishes.canCompose({tea, honey}), greenTeaCake);
  EXPECT_EQ(dishes.canCompose({tea}), 0);
}

TEST_F(VeteranTest, TheServerDecidesWhatThanksBuyIfItDoesntSendThem) {
  play("given event 1370, activity_page 1370, harvest_main");
  const auto details = [this]() -> Value& {
    return player().edit("activities").edit("1370").edit("details");
  };
  details().edit("base_info").set("thanks", 100);
  activityList().changeDetails(Activities::Sakura2018,
                               [](Value& known) { known.edit("base_info").remove("thanks"); });
  play("first, goods[1]/buy, @OK, see_awards");
  EXPECT_EQ(details()["base_info"]["thanks"].integer(), 20);
}

// Rivals have the player's level, and above the level of the last row they wear everything.
TEST_F(VeteranTest, RivalsComeAtThePlayersLevel) {
  const auto cook = [](int lev) {
    selfPlayer().lev = lev;
    return Sakura::populateMonsterWithTableID(10001009);
  };
  play("go_home");
  const int own = selfPlayer().lev;
  EXPECT_EQ(cook(40)->getLevel(), 40);
  EXPECT_EQ(cook(40)->getColor(), 8);
  EXPECT_EQ(cook(99)->getEquips(), std::vector<int>(6, 0));
  EXPECT_EQ(cook(100)->getEquips(), std::vector<int>(6, 1));
  EXPECT_EQ(cook(100)->getColor(), 16);
  selfPlayer().lev = 30;
  EXPECT_EQ(Sakura::rivals({80182300})[0]->getLevel(), 30);
  const ActivitySakura2CaseTable& cases = *tables::activitySakura2Case;
  EXPECT_EQ(Sakura::rivals(cases.rivals(8))[1]->getModelID(), cases.model(8)[0])
      << "the rival on the picture is the one who fights";
  selfPlayer().lev = own;
}

TEST_F(VeteranTest, ARivalWaitsUntilTheFightIsOver) {
  keep(petalRice, 2);
  play("given event 1369, given blossom_guest 7, activity_page 1369, sakura_enjoy");
  EXPECT_NE(errorCodeOf(mid::OPEN_SAKURA_EVENT, {{"item_id", petalRice}}), 0);
  play("sakura_enjoy_playing/fight, list_layer[1], list_layer[2], list_layer[3], button_battle");
  play(
      "fight_out win, until battle_win, wait 3, see_awards, btn_return, until "
      "sakura_enjoy_playing");
  EXPECT_EQ(text("sakura_enjoy_playing/words"), tr("SAKURA_RIVAL_OVER"));
  EXPECT_EQ(player()["activities"]["1369"]["details"]["event_type"].toInt(), 0);
  EXPECT_FALSE(model<Sakura>().getPreHeros().empty());
}

TEST_F(VeteranTest, ARivalWhoWasLeftStandingIsMetAgainAtTheNextDish) {
  keep(petalRice, 99);
  play("given event 1369, activity_page 1369, sakura_enjoy, cells[1], wait 1");
  while (!isShown("sakura_enjoy_playing/fight")) play("ok, cells[1], wait 1");
  const int64_t left = held(petalRice);
  play("sakura_enjoy_playing/close, cells[1], wait 1");
  EXPECT_TRUE(isShown("sakura_enjoy_playing/fight"));
  EXPECT_EQ(held(petalRice), left);
}

TEST_F(VeteranTest, TheRoadOfTheBlossomsGoesOnWithEachWin) {
  play("given event 1369, given blossom_road 382104, activity_page 1369, sakura_battle, fight");
  play("school_story_talk/skip, list_layer[1], list_layer[2], list_layer[3], button_battle");
  play(
      "fight_out win, until battle_win, wait 3, see_awards, btn_return, until school_story_talk, "
      "skip");
  EXPECT_EQ(text("sakura_battle/name"), "The plum orchard");
  EXPECT_NE(errorCodeOf(mid::START_SAKURA_FIGHT,
                        {{"campaign_type", 43}, {"campaign_id", 382104}, {"formation", "1"}}),
            0);
}

TEST_F(VeteranTest, UnderTheBlossomsTwoWinsADayAreFreeAndMoreHaveAPrice) {
  play("given event 1414, activity_page 1414, sakura_security");
  for (int win = 0; win < 2; ++win) {
    play("fight, wait 1");
    if (win == 0) play("list_layer[1], list_layer[2], list_layer[3]");
    play("button_battle, fight_out win, until battle_win, wait 3, see_awards, btn_return");
    play("until sakura_security");
  }
  EXPECT_EQ(text("sakura_security/left"), tr("BLOSSOM_FIGHT_LEFT", 0));
  const int64_t crystals = player()["crystal"].integer();
  play("more, common_alert/right");
  EXPECT_EQ(player()["crystal"].integer(), crystals - 10);
  EXPECT_EQ(text("sakura_security/left"), tr("BLOSSOM_FIGHT_LEFT", 1));
}

}  // namespace
}  // namespace vyn
