#include "base/tables/hero.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int biscuit = 50192011;

class LighthouseRoadTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1402"]["details"]; }
  const Value& base() { return details()["base_info"]; }
  const Value& member(int number) { return details()["member_infos"][number - 1]; }
  static FerrowFestival& road() { return model<FerrowFestival>(); }

  // A party that has come to this event.
  void meet(int event, int point = 5) {
    play("given ferrow_event " + std::to_string(event) + " " + std::to_string(point) +
         ", activity_page 1402, ferrow_main_wnd, set_out");
  }
  // Back from a fight that the server has fought.
  void watch() {
    play("fight_out, wait 3");
    if (isOpen("alert_award")) play("see_awards");
    play("btn_return, wait 2");
  }
  // The next step of a player who wants to arrive.
  void goOn() {
    play("choice_1, wait 1");
    if (isOpen("alert_award")) play("see_awards");
    if (!isOpen("ferrow_new_adventure")) watch();
  }
};

TEST_F(LighthouseRoadTest, EachHeroIsGoodForSomethingOnIt) {
  for (int hero : tables::hero->getOriginHeroIds()) {
    EXPECT_GT(tables::ferrowHero->ferrowSkill(hero), 0) << "ferrow_partner.tsv lacks " << hero;
  }
}

// Whatever lies by the road, the first button leads past it: to the lighthouse, or home.
TEST_F(LighthouseRoadTest, APartyWalksByTapsUntilItIsHome) {
  walkTo("ferrow_new_adventure");
  EXPECT_EQ(base()["energy"].toInt(), 50);
  for (int taps = 0; road().isOnRoad(); ++taps) {
    ASSERT_LT(taps, 80);
    goOn();
  }
  EXPECT_EQ(details()["log"].size(), size_t{ferrow::roadLength});
}

TEST_F(LighthouseRoadTest, AStormHurtsAll) {
  meet(301);
  play("choice_1, wait 1");
  const double max = member(1)["max_hp"].number();
  EXPECT_NEAR(member(1)["hp"].number(), max * (1 - 0.14 / 2), 1)
      << "with Bram in the party, everybody takes only half of the damage";
  EXPECT_EQ(base()["event_id"].toInt(), 0);
}

TEST_F(LighthouseRoadTest, APartyThatSeeksShelterMaySlipPast) {
  meet(301);
  play("choice_2, wait 1");
  const bool isSafe = road().isCanAvoid();
  play("choice_1, wait 1");
  EXPECT_EQ(member(1)["hp"].number() == member(1)["max_hp"].number(), isSafe);
}

TEST_F(LighthouseRoadTest, SomethingElseStandsInTheFog) {
  meet(401);
  play("choice_1, wait 1");
  EXPECT_NE(base()["event_id"].toInt(), 401);
  EXPECT_NE(base()["event_id"].toInt(), 0);
}

TEST_F(LighthouseRoadTest, ProvisionsHealAndStayOnTheRoad) {
  for (int provision : tables::ferrowShop->ids()) keep(provision, 0);
  meet(501, 4);
  play("choice_2, goods[1]/buy, ok, see_awards, wait 1, exchange_shop/close");
  EXPECT_EQ(held(biscuit), 1);
  EXPECT_NE(errorCodeOf(mid::FERROW_USE_ITEM, {{"item_id", biscuit}, {"init_id", 1}}), 0)
      << "nobody is hurt";
  play(
      "ferrow_new_adventure/return_btn, wait 1, ferrow_main_wnd/go_home, common_alert/right, wait "
      "1");
  EXPECT_EQ(held(biscuit), 0) << "what the party holds is gone when it returns";
}

TEST_F(LighthouseRoadTest, SmellingSaltsWakeTheFallen) {
  constexpr int salts = 50192013;
  play("given ferrow_event 201, given ferrow_fallen 2");
  keep(salts, 1);
  play("activity_page 1402, ferrow_main_wnd, set_out, bag");
  play("board/cells[3], cells[1]");
  EXPECT_EQ(text("toast/message"), tr("FERROW_STANDING"));
  play("cells[2], button_1, wait 1");
  EXPECT_NEAR(member(2)["hp"].number(), member(2)["max_hp"].number() / 2, 1);
  EXPECT_EQ(held(salts), 0);
  EXPECT_FALSE(node("board/cells[4]")) << "the bag shows what is left";
}

TEST_F(LighthouseRoadTest, LentHeroesAskForGoldAndMoreThanThreeDontCome) {
  walkTo("ferrow_main_wnd");
  play("pet, cells[1]");
  EXPECT_EQ(text("board/title"), tr("FERROW_PARTY")) << "a pet alone goes nowhere";
  play("board/close");
  // The last of all heroes are those whom the player lacks.
  play("party, cells[13], cells[14], cells[15], cells[16], button_1");
  EXPECT_EQ(text("toast/message"), tr("FERROW_TOO_MANY_LENT"));
  EXPECT_NE(errorCodeOf(mid::FERROW_SELECT_TEAM, {{"rent_partner_ids", "80192011"}}), 0)
      << "the Lamp Eater can't be borrowed";
  play("cells[13], button_1, wait 1");
  ASSERT_EQ(details()["member_infos"].size(), 3u);
  const int64_t gold = selfPlayer().mana;
  play("party, button_1, wait 1");
  ASSERT_EQ(details()["member_infos"].size(), 3u) << "the board begins with the party";
  play("set_out");
  EXPECT_TRUE(isOpen("common_alert")) << "it warns that only three of five heroes go";
  play("common_alert/right");
  EXPECT_EQ(selfPlayer().mana, gold - 20'000);
}

// Somebody on a milestone comes along as the sixth.
TEST_F(LighthouseRoadTest, AFriendJoinsThePartyOnTheRoad) {
  meet(106);
  play("choice_1, wait 1, choice_1, see_awards, choice_2, cells[1], button_1, wait 1");
  ASSERT_EQ(details()["member_infos"].size(), 7u) << "the pet counts";
  EXPECT_EQ(road().front().size(), 5u);
  play("members[6]");
  EXPECT_EQ(text("toast/message"), tr("FERROW_FRONT_FULL"));
  play("ferrow_new_adventure/return_btn, wait 1, ferrow_main_wnd/go_home, common_alert/right");
  EXPECT_EQ(details()["member_infos"].size(), 6u) << "the friend has left the party";
}

TEST_F(LighthouseRoadTest, TheFallenStayBehindAndOthersStepForward) {
  play(
      "given ferrow_event 201, given ferrow_fallen 1 3, activity_page 1402, ferrow_main_wnd, "
      "set_out");
  EXPECT_EQ(road().front(), (std::vector{2, 4, 5}));
  play("members[4], wait 1");
  EXPECT_EQ(road().getFormation()["partner_ids"].text(), "2|5");
  const double before = member(4)["hp"].number();
  play("choice_1");
  watch();
  EXPECT_EQ(member(4)["hp"].number(), before) << "the hero took no part in the fight";
  EXPECT_GT(member(2)["mp"].number() + member(5)["mp"].number(), 0);
  const Value fallen{{"partner_ids", "1"}};
  EXPECT_NE(errorCodeOf(mid::FERROW_END_DIALOG,
                        {{"event_id", 201}, {"dialog_id", 2011}, {"params", fallen}}),
            0);
}

TEST_F(LighthouseRoadTest, ReachingTheDoorForTheFirstTimeTellsAStory) {
  meet(601, 10);
  play("choice_1, fight_out, wait 3, see_awards, btn_return, wait 2");
  ASSERT_EQ(base()["is_passed"].toInt(), 1) << "five heroes who aren't hurt are enough";
  EXPECT_TRUE(isOpen("school_story_talk"));
  play("school_story_talk/skip, until ferrow_small_house");
  EXPECT_TRUE(road().checkIsFirstComplete());
  EXPECT_TRUE(road().checkTeamHasAlive()) << "they have rested";
}

TEST_F(LighthouseRoadTest, AGuideWalksForGoldAndThePartyHurriesAsFarAsTheDoor) {
  walkTo("ferrow_main_wnd.party");
  const int64_t gold = selfPlayer().mana;
  play("guide, common_alert/right, wait 1, common_alert/middle, see_awards");
  EXPECT_EQ(selfPlayer().mana, gold - ferrow::priceOfGuide(0));
  EXPECT_EQ(base()["energy"].toInt(), 50);
  play("set_out, hurry, common_alert/right, wait 1");
  if (isOpen("alert_award")) play("see_awards");
  EXPECT_TRUE(!road().isOnRoad() || road().checkFightFail() || road().getEventID() == 601);
}

TEST_F(LighthouseRoadTest, AGuideWhoTakesOverSellsTheShells) {
  play("given ferrow_passed 2, given ferrow_event 201 5, activity_page 1402, ferrow_main_wnd");
  const Backpack& bag = selfPlayer().getBackpack();
  const int64_t oil = bag.getItemNumByID(ferrow::lampOil);
  play("guide, common_alert/right, wait 1, common_alert/middle, see_awards");
  EXPECT_GE(bag.getItemNumByID(ferrow::lampOil), oil + 40 / 10 + 4);
}

}  // namespace
}  // namespace vyn
