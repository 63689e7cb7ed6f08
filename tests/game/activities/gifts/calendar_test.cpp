#include "base/names/constants.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/centre/award_list.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/mission_ids.h"
#include "names/Activities.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"
#include "tests/fixtures/veteran_test.h"

// One activity of each kind, played by taps.
namespace vyn {
namespace {

class CalendarTest : public VeteranTest {
 protected:
  void openPage(int activity) {
    play("given event " + std::to_string(activity));
    play("activity_page " + std::to_string(activity));
  }
};

TEST_F(CalendarTest, AFundIsBoughtOnceAndPaysDayByDay) {
  openPage(Activities::Selvane);
  const int64_t crystals = selfPlayer().crystal;
  EXPECT_FALSE(node("awards[2]/claim").as<Button>()->isEnabled());
  play("awards[1]/claim, common_alert/right, wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals - 200);
  play("awards[2]/claim, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 200 + 44);
  EXPECT_EQ(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1314}, {"award_id", 100}}),
            server::notPossible);
  play("sleep 5d, wait 1");
  expectSameBelongings();
}

TEST_F(CalendarTest, AStallSellsOnlyUpToItsLimit) {
  openPage(Activities::SpringFestival);
  const int64_t crystals = selfPlayer().crystal;
  for (int i = 0; i < 3; ++i) play("awards[3]/claim, common_alert/right, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 3 * 42);
  EXPECT_FALSE(isShown("awards[3]/claim"));
}

TEST_F(CalendarTest, APackOfTheStoreCountsAndBringsItsGift) {
  walkTo("month_end_gifts");
  const int64_t crystals = selfPlayer().crystal, charge = selfPlayer().charge;
  play("scroll[1]/btn, common_alert/right, wait 1, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 60);
  EXPECT_EQ(selfPlayer().charge, charge + 60);
  EXPECT_EQ(activityList().details(Activities::END_MONTH)["base_info"]["buy_times"][0].integer(),
            1);
}

TEST_F(CalendarTest, AnnouncedParcelsAreSoldFromTheNextDay) {
  play("given event 1317 1, log_in");
  openWindow("month_end_gifts");
  play("wait 1");
  EXPECT_EQ(text("time_tip_txt"), tr("KITE_NOT_OPEN"));
  EXPECT_FALSE(node("scroll[1]"));
  play("sleep 1d, wait 1");
  EXPECT_TRUE(isShown("down_time"));
  EXPECT_TRUE(isShown("scroll[1]/btn"));
}

TEST_F(CalendarTest, AChoiceBringsTheChosenGift) {
  openPage(Activities::ACCUMULATE_CHARGE);
  server::charge(player(), 300);
  play("see_awards, sleep 1m, see_awards, awards[1]/claim, until gift_choice");
  const int64_t sable = itemCount(50020010);
  play("cell_2, button_1, see_awards");
  EXPECT_EQ(itemCount(50020010), sable + 10);
}

TEST_F(CalendarTest, ABoxUsesUpWhatItCosts) {
  openPage(Activities::AliceBox);
  server::charge(player(), 130);
  play("sleep 1m, see_awards, awards[1]/claim, see_awards, awards[1]/claim, see_awards");
  EXPECT_FALSE(node("awards[1]/claim").as<Button>()->isEnabled());
  EXPECT_EQ(text("status"), tr("ACTIVITY_FOR_BOXES", 10));
}

TEST_F(CalendarTest, AHeroOfTheDayIsChosenByItsCardAndOneMoreOnTheLastEvening) {
  walkTo("hero_pick");
  EXPECT_EQ(text("activities/status"), "Today: The night watch\nBought today: 300 of 980");
  const auto pieces = [](int item) { return itemCount(item); };
  const int64_t sable = pieces(50020010), bram = pieces(50020002);
  EXPECT_FALSE(node("select_btn").as<Button>()->isEnabled()) << "nothing is chosen";
  play("list[1], wait 0.2, list[1], wait 1.2");
  EXPECT_TRUE(isShown("list[1]/card_container")) << "the second tap takes the first one back";
  play("list[1], wait 1.2, list[2], wait 1.2, select_btn, see_awards");
  EXPECT_EQ(pieces(50020010), sable + 3);
  EXPECT_FALSE(isOpen("hero_pick"));
  EXPECT_EQ(errorCodeOf(mid::HERO_SELL_AWARD, {{"gift_id", 90165204}}), server::notPossible)
      << "the gift belongs to another day";

  server::prepare(world(), "last_evening_of_heroes");
  play("sleep 1m, wait 1, @HERO_SELL_ONE_MORE, cell_2, button_1");
  EXPECT_EQ(text("toast/message"), tr("PLEASE_CHOOSE_HERO")) << "Sable was chosen before";
  play("cell_4, button_1, see_awards");
  EXPECT_EQ(pieces(50020002), bram + 3);
  play("wait 1");
  EXPECT_FALSE(node("@HERO_SELL_ONE_MORE"));
}

TEST_F(CalendarTest, CardsOfPaidHeroesThatWereNotChosenComeByMail) {
  constexpr int cards = 50165001, sable = 50020010;
  openPage(Activities::HeroSelling);
  server::charge(player(), 300);
  play("sleep 1d, wait 1");
  const auto& mails = player()["mails"].items();
  const auto mail = std::ranges::find(mails, Value("A Hero a Day"),
                                      [](const Value& each) { return each["title"]; });
  ASSERT_NE(mail, mails.end());
  EXPECT_EQ((*mail)["attach"], Value::list({Value{{"item", cards}, {"num", 2}}}));

  const int64_t pieces = server::itemCount(player(), sable);
  walkTo("backpack");
  play("pick 50165001, make_button, list[2]/choose, common_alert/right, see_awards");
  EXPECT_EQ(server::itemCount(player(), sable), pieces + 3);
}

TEST_F(CalendarTest, TheLastChoiceComesByMailIfItWasForgotten) {
  play("given event 1337, log_in, sleep 1d, wait 1");
  server::prepare(world(), "last_evening_of_heroes");
  play("sleep 8d, wait 1");
  EXPECT_EQ(letters("A Hero a Day"), 1);
}

TEST_F(CalendarTest, TheLittleCardIsMarkedUntilTheDaysCrystalsAreTaken) {
  player().set("week_card_end", world().now() + 3 * OneDaySec);
  play("activity_page 1384");
  EXPECT_TRUE(isShown("@ACTIVITY_TO_MISSIONS"));
  server::countDeed(player(), {.name = deed::missionClaimed, .id = MissionIDs::DAILY::WEEK_CARD});
  play("sleep 1m, wait 1");
  EXPECT_FALSE(node("@ACTIVITY_TO_MISSIONS"));
  play("sleep 1d, wait 1, activity_page 1384");
  EXPECT_TRUE(isShown("@ACTIVITY_TO_MISSIONS"));
}

TEST_F(CalendarTest, ABeanOfTheStoreCountsTowardsTheVipLevel) {
  openPage(Activities::FundNewAgain);
  const int64_t crystals = selfPlayer().crystal, charge = selfPlayer().charge;
  play("awards[1]/claim, common_alert/right, wait 1, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 300);
  EXPECT_EQ(selfPlayer().charge, charge + 300);
}

TEST_F(CalendarTest, EachFurtherSuitCostsLessAndIsSoldOnce) {
  play("given no_skins");
  openPage(Activities::Multiskin);
  const int64_t crystals = selfPlayer().crystal;
  play("awards[1]/claim, common_alert/right, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 1350);
  EXPECT_FALSE(isShown("awards[1]/claim"));
  play("awards[2]/claim, common_alert/right, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 1350 - 1200);
  EXPECT_EQ(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1351}, {"award_id", 1}}),
            server::notPossible);
}

TEST_F(CalendarTest, WelcomeParcelsCountUntilTheirLimit) {
  walkTo("new_push_window");
  const int64_t crystals = selfPlayer().crystal;
  play("scroll[3]/buy_btn, common_alert/right, wait 1, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals + 680);
  EXPECT_EQ(text("scroll[3]/limite_txt"), "1");
  tap("scroll[3]/buy_btn");
  EXPECT_EQ(text("toast/message"), tr("FIREWORK_TEXT_16"));
}

TEST_F(CalendarTest, EveryPageOpensAndSaysWhatToDo) {
  logIn();
  for (const Activity& row : Registered<Activity>::all()) {
    // The centre never opens with this one.
    const bool isLast = row.id == Activities::IdrellSkin;
    if (!row.steps || isLast || !ActivityPage::exists(row.id)) continue;
    if (!activityList().isActivityOpen(row.id)) continue;
    SCOPED_TRACE(row.id);
    play("go_home, activity_page " + std::to_string(row.id));
    EXPECT_EQ(text("name"), tables::activities->name(row.id));
    EXPECT_FALSE(stepsOf(row.id).empty() && row.entries.empty());
    EXPECT_NE(text("time"), tr("ACTIVITY_FINISHED"));
  }
}

}  // namespace
}  // namespace vyn
