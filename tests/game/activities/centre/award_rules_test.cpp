#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/event_calendar_table.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

using AwardRulesTest = ActivityTest;

// Each rule with details that just earn an award, and the change that just takes it away again.
TEST_F(AwardRulesTest, EachRuleHasItsExactThreshold) {
  using A = Activities;
  const struct {
    int activity;
    const char *waiting, *change;
  } cases[] = {
      {7, "{'can_award':'1','is_awarded':'0'}", "{'is_awarded':1}"},
      {A::GrowthFund, "{'is_buy':1,'is_awards':'1|0|0'}", "{'is_awards':'1|1|0'}"},
      {A::GrowthFund, "{'is_buy':0,'is_awards':'0','can_award':1,'is_awarded':0}",
       "{'can_award':0}"},
      {A::Charge, "{'is_awards':'1|0','charge_count':300}", "{'charge_count':299}"},
      {A::SakuraCharge, "{'is_awards':'0','charge_count':9999}", "{'is_awards':''}"},
      {A::ConsumeNew, "{'is_awards':'0','consume_count':100}", "{'consume_count':99}"},
      {A::NEW_CONSUME, "{'is_awards':'0','consume_count':200}", "{'consume_count':199}"},
      {A::ServerCharge, "{'is_charged':1,'is_awards':'0|0','player_num':50}",
       "{'is_awards':'1|0'}"},
      {A::StoneFeedback, "{'is_awards':'0|1','day_count':3}", "{'day_count':4}"},
      {A::SevendayGoal, "{'end_time':1,'can_award':1,'is_awarded':0}", "{'end_time':9e9}"},
      {A::PetBagBigSell, "{'can_award':[0,1],'is_awards':[0,0]}", "{'is_awards':[0,1]}"},
      {A::PetAndGirls, "{'can_award':'1|1','is_awarded':'1|0'}", "{'is_awarded':'1'}"},
      {A::SINGLE_DOG, "{'is_reward':0}", "{'is_reward':1}"},
      {A::GROW_UP, "{'is_awards':'1|0|0'}", "{'is_awards':'1|1|0'}"},
      {A::NEW_DAY_CHARGE, "{'is_awards':'0|0','charge_count':60}", "{'charge_count':59}"},
      {A::ACCUMULATE_CHARGE, "{'is_awards':'0','charge_count':300}", "{'is_awards':'1|0|0|0'}"},
      {A::SmallMonthCard, "{'step':2,'is_awarded':0}", "{'step':1}"},
      {A::NEW_DATE, "{'is_login':0}", "{'is_login':null}"},
      {A::SkinWarmUp2,
       "{'mission_list':{'1':{'is_complete':1},'2':{'is_complete':1}},"
       "'base_info':{'is_awards':[0,0]}}",
       "{'base_info':{'is_awards':[1,0]}}"},
      {A::PARTY,
       "{'day_count':1,'mission_list':[{'is_complete':1,'is_award':0}],'can_award':1,'is_awarded':"
       "0}",
       "{'mission_list':[]}"},
      {A::HeroSelling, "{'day_count':1,'award_count':1,'charge_count':300}", "{'award_count':3}"},
      {A::VarnelTreasure, "{'charge_count':1,'whole_awarded':{'3':0},'whole_charge_count':10000}",
       "{'charge_count':0}"},
      {A::Goddess, "{'whole_awarded':{'4':0},'total_point':150}", "{'total_point':149}"},
      {A::Cultivate,
       "{'hero':1,'day':7,'awards':[1,1,1,1,1,1,1,1,0],'consume7':500,'consume6':999}",
       "{'consume7':499}"},
      {A::Cultivate, "{'hero':1,'day':2,'awards':{'1':1,'2':0}}", "{'day':1}"},
      {A::Selvane, "{'is_buy':1,'is_awarded':[1,0],'day_count':2}", "{'day_count':1}"},
      {A::CollegeConsume, "{'base_info':{'free_times':1}}", "{'base_info':{'free_times':0}}"},
      {A::TwentyFourMission,
       "{'base_info':{'cur_mission':2},'mission_list':[{'is_award':0,'count':2},"
       "{'is_award':0,'count':2}]}",
       "{'base_info':{'cur_mission':1}}"},
      {A::HalvickCard, "{'progress':6,'extra_awarded':[1,0,0,0]}", "{'progress':5}"},
      {A::MonthFundAward, "{'is_buy':1,'is_award':[1,1,0,1]}", "{'is_award':[0,0,1,0]}"},
      {A::SkinCharge, "{'is_awarded':0,'charge':980}", "{'charge':979}"},
      {A::VarnelTreasureNew, "{'is_award':[1,0],'charge_count':980}", "{'charge_count':979}"},
      {A::AliceBox, "{'base_info':{'is_awarded':[5,2,0],'charge_count':300}}",
       "{'base_info':{'is_awarded':[5,3,0],'charge_count':300}}"},
      {A::QuilletTravel,
       "{'is_buy':1,'day_count':2,'self_awarded':[1,0],'self_achieved':[1,1],'whole_awarded':[1]}",
       "{'is_buy':0}"},
      {A::QuilletTravel, "{'whole_awarded':[1,0,0],'whole_charge_count':100}",
       "{'whole_charge_count':99}"}};
  for (const auto& [activity, waiting, change] : cases) {
    ActivityFacts facts{timed(activity, json(waiting)).set("start_time", now() - 15 * day), 20, 0,
                        300, now()};
    EXPECT_TRUE(isAwardWaiting(facts)) << waiting;
    const Value changes = json(change);
    for (const auto& [field, value] : changes.fields())
      facts.record.edit("details").set(field, value);
    if (changes.empty()) facts.record.set("details", Value::record());
    EXPECT_FALSE(isAwardWaiting(facts)) << waiting << " with " << change;
  }
}

TEST_F(AwardRulesTest, ItemsForGamesAreNoLongerGivenOnceTheGamesAreClosed) {
  const ActivitiesTable& table = *tables::activities;
  for (int event : tables::eventCalendar->ids()) {
    if (tables::eventCalendar->closingDays(event) == 0) continue;
    const ActivityFacts lastDay{.record = timed(event, {}, day / 2), .now = now()};
    for (const AwardStep& step : awardStepsOf(lastDay)) {
      if (step.gift() == 0) continue;
      EXPECT_NE(step.gift(), table.dailyGift(event)) << table.name(event);
      EXPECT_NE(step.gift(), table.cardGift(event)) << table.name(event);
    }
  }
}

}  // namespace
}  // namespace vyn
