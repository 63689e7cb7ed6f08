#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/events/festivals/all_night/all_night.h"
#include "names/event.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

AllNight& night() { return model<AllNight>(); }
Value flags(std::initializer_list<Value> flags) { return Value::list(flags); }

const Value lanterns{{"pool_info", {{"base_info", {{"pool_id", 1}}}, {"drop_info", {{"1", 1}}}}},
                     {"gacha_info", {{"award_times", 20}}}};
const Value guests{
    {"boss_info", {{"rank", 5}, {"self_damage", 700'000}, {"person_awarded", flags({0, 0, 0})}}}};
const Value town{
    {"map",
     {{"base_info", {{"first_enter", 1}, {"total_star", 6}, {"star_award", flags({0, 0})}}},
      {"campaign_list", {{"1001", {{"star", 3}}}}}}}};

Value guestsHurt() { return night().bossInfo()["self_damage"]; }

const KeptReply nightReplies[] = {
    {"ItsFruitAndStage",
     Activities::AllNight,
     Value::record(),
     mid::POLAR_NIGHT_INFO,
     {{"fruit", 4}, {"AllNight_slot", 1}, {"stage", 3}},
     [] { night().AllNightInfo(); },
     [] {
       return flags({night().fruit(), night().AllNightSlot(), night().stage()});
     },
     flags({4, 1, 3})},
    {"ItsBeginning",
     Activities::AllNight,
     Value::record(),
     mid::POLAR_NIGHT_INFO,
     {{"start_time", 0}},
     [] { night().AllNightInfo(); },
     [] { return night().dayCount() > 1000; },
     true},
    {"ItsMachines",
     Activities::AllNight,
     Value::record(),
     mid::POLAR_NIGHT_INFO,
     {{"pool_info", {{"base_info", {{"pool_id", 2}}}}}, {"gacha_info", {{"award_times", 20}}}},
     [] { night().AllNightInfo(); },
     [] {
       return flags({night().pool(), night().drawsForBox()});
     },
     flags({2, 20})},
    {"ItsGuest", Activities::AllNight, Value::record(), mid::POLAR_NIGHT_INFO, guests,
     [] { night().AllNightInfo(); }, guestsHurt, 700'000},
    {"ItsPlaces", Activities::AllNight, Value::record(), mid::POLAR_NIGHT_CAMPAIGH_INFO,
     town["map"], [] { night().loadMap(); }, [] { return night().starsOf(1001); }, 3},
    {"TheFirstLookAtTheMap", Activities::AllNight, town, mid::POLAR_NIGHT_FIRST_ENTER,
     Value::record(), [] { night().firstEnterMap(); },
     [] { return night().mapInfo()["base_info"]["first_enter"]; }, 0},
    {"ATakenBagOfStars",
     Activities::AllNight,
     town,
     mid::POLAR_NIGHT_STAR_AWARDS,
     {{"base_info", {{"star_award", flags({1, 0})}}}},
     [] { night().getMapAward(1, 1); },
     [] { return night().mapInfo()["base_info"]["star_award"]; },
     flags({1, 0})},
    {"WhatTheLightMachineHasGiven",
     Activities::AllNight,
     lanterns,
     mid::POLAR_NIGHT_LIGHT_GACHA_DRAW,
     {{"drop_info", {{"1", 1}, {"2", 1}}}},
     [] { night().lightGachaDraw(1); },
     [] { return night().details()["pool_info"]["drop_info"].size(); },
     2},
    {"TheNextLantern",
     Activities::AllNight,
     lanterns,
     mid::POLAR_NIGHT_LIGHT_GACHA_NEXT_POOL,
     {{"base_info", {{"pool_id", 2}}}, {"drop_info", Value::record()}},
     [] { night().lightGachaNextPool(); },
     [] {
       return flags({night().pool(), night().details()["pool_info"]["drop_info"].size()});
     },
     flags({2, 0})},
    {"TurnsOfTheDarkMachine",
     Activities::AllNight,
     lanterns,
     mid::POLAR_NIGHT_DARK_GACHA_DRAW,
     {{"award_times", 30}},
     [] { night().darkGachaDraw(10, 1); },
     [] { return night().drawsForBox(); },
     30},
    {"AnEmptiedChest",
     Activities::AllNight,
     lanterns,
     mid::POLAR_NIGHT_DARK_GACHA_GET_EXTRA,
     {{"award_times", 0}},
     [] { night().darkGachaGetExtra(1); },
     [] { return night().drawsForBox(); },
     0},
    {"AThankYouOfTheGuests",
     Activities::AllNight,
     guests,
     mid::POLAR_NIGHT_BOSS_GET_AWARD,
     {{"awards", Value::list()}},
     [] { night().getBossAward(2); },
     [] { return night().bossInfo()["person_awarded"]; },
     flags({0, 1, 0})},
    {"AHurtGuest",
     Activities::AllNight,
     guests,
     mid::POLAR_NIGHT_BOSS_FIGHT_RESULT,
     {{"self_rank", 4}, {"self_damage", 900'000}},
     [] {
       night().bossFightResult({{"damage", 200'000}}, {});
     },
     guestsHurt,
     900'000}};
INSTANTIATE_TEST_SUITE_P(WhiteNight, ReplyKeptTest, testing::ValuesIn(nightReplies), nameOfKept);

class NightRepliesTest : public ActivityTest {};

TEST_F(NightRepliesTest, TheGuestsAreVisitedWithoutTheMap) {
  run({timed(Activities::AllNight, Value::record())});
  server.on(mid::POLAR_NIGHT_INFO, guests);
  openFeature("all_night_boss");
  passTime(1);
  EXPECT_TRUE(isOpen("all_night_boss"));
}

TEST_F(NightRepliesTest, TheNumberOfCoinsLeftIsShownOnceItIsKnown) {
  selfPlayer().crystal = 10'000;
  run({timed(Activities::AllNight, lanterns)});
  open("all_night_dark_gacha_alert");
  const std::string about = tr("ACTIVITY_POLAR_NIGHT_GACHA_TEXT8");
  EXPECT_EQ(text("txt_tip"), about);
  activityList().setDetail(Activities::AllNight, "gacha_info.bought", 3);
  passTime(0.1);
  EXPECT_EQ(text("txt_tip"), about + " It has 7 left today.");
}

TEST_F(NightRepliesTest, WithoutTheMapFruitOpensNothing) {
  selfPlayer().lev = 100;
  run({timed(Activities::AllNight, {{"fruit", 99}, {"AllNight_slot", 1}})});
  open("activities");
  passTime(0.4);
  EXPECT_TRUE(node("all_night_map"));
  EXPECT_FALSE(node("all_night_next_place"));
}

TEST_F(NightRepliesTest, AnOpenMachineReloadsWhatIsOutdated) {
  run({timed(Activities::AllNight, Value::record())});
  server.on(mid::POLAR_NIGHT_INFO, {{"gacha_info", {{"award_times", 3}}}});
  night().enterDarkGacha();
  passTime(0.5);
  EXPECT_NE(text("txt_gift").find("3/20"), std::string::npos) << text("txt_gift");
  server.on(mid::POLAR_NIGHT_INFO, {{"gacha_info", {{"award_times", 23}}}});
  dispatchEvent(event::OUTDATED);
  passTime(0.5);
  EXPECT_NE(text("txt_gift").find("23/20"), std::string::npos) << "the next chest has begun";
}

TEST_F(NightRepliesTest, APlaceThatWasOpenedEarlyIsOnTheMap) {
  run({timed(Activities::AllNight, town)});
  server.on(mid::AllNight_UNLOCK_CAMPAIGN, Value::record());
  server.on(mid::POLAR_NIGHT_INFO, {{"fruit", 0}, {"AllNight_slot", 0}});
  server.on(mid::POLAR_NIGHT_CAMPAIGH_INFO,
            {{"campaign_list", {{"1001", {{"star", 3}}}, {"1002", {{"star", 0}}}}}});
  night().unlockCampaign(1002);
  passTime(1);
  EXPECT_TRUE(night().isStageOpen(1002));
}

}  // namespace
}  // namespace vyn
