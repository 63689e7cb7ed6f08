#include "base/text/text.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/missions/mission_tables.h"
#include "game/activities/missions/pendants.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class MissionsTest : public VeteranTest {
 protected:
  void openPage(int activity) {
    play("given event " + std::to_string(activity));
    play("activity_page " + std::to_string(activity));
  }
  void winStages(int count) {
    server::countDeed(player(),
                      {.name = deed::fightWon, .kind = CampaignType::NORMAL, .count = count});
    hear();
  }
  // Any answer brings the changed records.
  void hear() { play("sleep 1m, wait 1"); }
  bool isLit(std::string_view button) { return node(button).as<Button>()->isEnabled(); }
  const Value& details(int activity) { return activityList().details(activity); }
};

TEST_F(MissionsTest, MissionsBringPointsAndPointsAreSpent) {
  openPage(Activities::PointExchange);
  winStages(50);
  EXPECT_EQ(text("status"), "Your points: 20");
  play("get_point_window");
  EXPECT_EQ(text("claims[1]/text"), "Win 10 stages (10/10)");
  EXPECT_FALSE(isLit("claims[1]/claim"));
  EXPECT_EQ(text("claims[3]/text"), "Win 120 stages (50/120)");
  play("claims[5]/claim, until arena, go_home, activity_page 1366");
  const int64_t gold = selfPlayer().mana;
  for (int i = 0; i < 4; ++i) play("awards[1]/claim, see_awards");
  EXPECT_EQ(selfPlayer().mana, gold + 4 * 2000);
  EXPECT_EQ(text("status"), "Your points: 0");
  EXPECT_FALSE(isLit("awards[1]/claim"));
  play("sleep 7d, wait 1");
  EXPECT_EQ(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1366}, {"award_id", 1}}),
            server::eventIsOver);
}

TEST_F(MissionsTest, PointsThatAreLeftBuyOnlyWhatTheyCanPay) {
  openPage(Activities::PointExchange);
  winStages(50);
  play("sleep 8d, wait 1");
  int worth = 0;
  const ActivityPointTable& gifts = *tables::activityPoint;
  for (const Value& mail : player()["mails"]) {
    if (mail["title"].text() != tables::activities->name(Activities::PointExchange)) continue;
    const std::vector<std::string> lines = split(mail["content"].text(), '\n');
    for (int gift : gifts.ids()) {
      worth += gifts.point(gift) * static_cast<int>(std::ranges::count(lines, gifts.name(gift)));
    }
  }
  EXPECT_EQ(worth, 20);
}

TEST_F(MissionsTest, AfterAFightTheMapLiesOverTheWaysToPointsUntilTheEventIsOver) {
  const auto fight = [this](const std::string& begin) {
    play("activity_page 1366, get_point_window, claims[1]/claim, until map_window, wait 1");
    play("stage_1, until map_detail_window, start, wait 1, " + begin + ", fight_out");
    play("until battle_win, wait 3, btn_return, wait 3");
  };
  play("given event 1366");
  fight("list_layer[1], button_battle");
  EXPECT_EQ(whereAmI(), "MainScene, get_point_window, map_window");
  play("go_home, sleep 6d, sleep 23:59, wait 1, go_home");
  fight("button_battle, wait 60");
  EXPECT_EQ(whereAmI(), "MainScene, map_window");
}

TEST_F(MissionsTest, AnErrandOpensWhenTheOneBeforeWasRewarded) {
  openPage(Activities::TwentyFourMission);
  winStages(25);
  server::countDeed(player(), {.name = deed::summoned, .count = 2});
  hear();
  EXPECT_FALSE(isLit("awards[2]/claim")) << "it is done, but not its turn";
  play("awards[1]/claim, see_awards");
  EXPECT_EQ(text("awards[1]/text"), "2. Summon twice");
  play("awards[1]/claim, see_awards");
  EXPECT_EQ(text("status"), "Errands done: 2 of 24");
}

TEST_F(MissionsTest, AGuestsMissionCountsOnHisDayAndBringsAStar) {
  openPage(Activities::PARTY);
  winStages(10);
  play("awards[1]/claim, see_awards, sleep 1d, wait 1");
  EXPECT_EQ(details(Activities::PARTY)["base_info"]["stars"].integer(), 1);
  EXPECT_EQ(text("status"), "Today's guest: Nettie Bloom");
  winStages(5);
  const Value& missions = details(Activities::PARTY)["mission_list"];
  EXPECT_EQ(missions[0]["count"].integer(), 10);
  EXPECT_EQ(missions[2]["count"].integer(), 5);
}

TEST_F(MissionsTest, TrainingNeedsTheHero) {
  openPage(Activities::GirlTraining);
  winStages(5);
  EXPECT_TRUE(isLit("awards[1]/claim"));
  Value& heroes = player().edit("heros");
  for (size_t i = heroes.size(); i-- > 0;) {
    const int id = heroes[i]["table_id"].toInt();
    if (id == 10001007 || id == 11001007) heroes.remove(i);
  }
  EXPECT_EQ(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1330}, {"award_id", 1}}),
            server::notPossible);
  restart();
}

TEST_F(MissionsTest, EnergyOpensSealsAndNoPendantComesTwice) {
  openPage(Activities::Decode);
  winStages(80);
  play("decode_collection");
  for (int i = 0; i < 3; ++i) play("button_1, wait 1");
  EXPECT_EQ(text("decode_collection/note"), "Pendants freed: 3 of 6");
  EXPECT_EQ(sealEnergy(details(Activities::Decode)), 0);
  EXPECT_FALSE(isLit("button_1"));
  const std::vector<std::string> found = details(Activities::Decode)["collect_items"].texts();
  EXPECT_EQ(std::set(found.begin(), found.end()).size(), 3u);
  EXPECT_EQ(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1171}, {"sub_award_id", 1}}),
            server::notPossible);
  play("decode_collection/close, awards[2]/claim, see_awards");
}

TEST_F(MissionsTest, ATicketPaysBackAndSoldTicketsRewardEverybody) {
  play("at 07:00");  // 35 are sold then
  openPage(Activities::QuilletTravel);
  const int64_t crystals = selfPlayer().crystal;
  server::countDeed(player(), {deed::fightWon, CampaignType::NORMAL, 101003});
  hear();
  EXPECT_FALSE(isLit("awards[2]/claim")) << "without a ticket";
  play("awards[1]/claim, common_alert/right, wait 1, awards[1]/claim, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 280 + 44);
  const int64_t gold = selfPlayer().mana;
  play("travel_awards, claims[1]/claim, see_awards, claims[2]/claim");
  EXPECT_EQ(selfPlayer().mana, gold + 30'000);
  EXPECT_FALSE(isLit("claims[1]/claim"));
  EXPECT_EQ(asked(mid::GET_ACTIVITY_REWARD).back()["award_id"].integer(), 1)
      << "the second can't be claimed yet, and only says why";
}

TEST_F(MissionsTest, ATokenHalvesAPriceAndEachDayIsCheaper) {
  openPage(Activities::SPShop);
  const int64_t crystals = selfPlayer().crystal;
  server::takeItem(player(), 50168001, server::itemCount(player(), 50168001));
  restart();
  play("activity_page 1388, discount_shop, goods[1]/buy, bg_check");
  EXPECT_FALSE(isShown("icon_check")) << "without a token";
  play("btn_sure, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 16);
  EXPECT_FALSE(isLit("goods[1]/buy"));

  server::countDeed(player(), {.name = deed::spentEnergy, .count = 120});
  hear();
  play("go_home, activity_page 1388, count_shop_task, claims[1]/claim, see_awards, go_home");
  play("activity_page 1388, discount_shop, goods[2]/buy, bg_check");
  EXPECT_TRUE(isShown("icon_check"));
  play("btn_sure, see_awards");
  EXPECT_EQ(selfPlayer().crystal, crystals - 16 - 20);
  play("sleep 1d, wait 1");
  EXPECT_EQ(text("goods[1]/price"), "14");
}

// An earlier version kept the day itself.
TEST_F(MissionsTest, TheIslesOfAnEarlierSaveGoOnOpeningDayByDay) {
  play("given event 1234 -2, activity_page 1234");
  player().edit("activities").edit("1234").edit("details").set("day_count", 1);
  restart();
  play("activity_page 1234");
  const int third = tables::activityQuilletTravel->getIdByType(1)[2];
  EXPECT_EQ(text("awards[4]/text"), tables::activityQuilletTravel->name(third));
}

}  // namespace
}  // namespace vyn
