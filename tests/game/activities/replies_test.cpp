#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/quizzes/bell_quiz.h"
#include "game/activities/wishes/candles.h"
#include "game/state/player/self_player.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

BellQuiz& quiz() { return model<BellQuiz>(); }

const KeptReply activityReplies[] = {
    {"TheNextQuestion",
     Activities::Quiz,
     {{"question_index", 1}},
     mid::ACTIVITY_ANSWER_QUESTION,
     {{"subject_info", {{"question_index", 2}}}},
     [] { quiz().answerQuestion(1, {}); },
     [] { return quiz().questionIndex(); },
     2},
    {"WhenTheBellRings",
     Activities::Quiz,
     {{"open_time", Value::list({1000})}},
     mid::ACTIVITY_OPEN_SUBJECT,
     {{"open_time", Value::list({5000})}},
     [] { quiz().openSubject({}); },
     [] { return quiz().end(1) - BellQuiz::duration; },
     5000},
    {"CandlesForAWish",
     Activities::NewCandle,
     {{"wish_info", Value::list({Value{{"wish_times", 20}}})}},
     mid::ACTIVITY_NEW_CANDLE_WISH,
     {{"wish_info", {{"wish_times", 23}}}},
     [] { model<Candles>().light(1, 2, {}); },
     [] { return model<Candles>().lit(1); },
     23},
    {"OnesOwnCandles",
     Activities::NewCandle,
     {{"base_info", {{"wish_times", 4}}}},
     mid::ACTIVITY_NEW_CANDLE_WISH,
     Value::record(),
     [] { model<Candles>().light(1, 2, {}); },
     [] { return model<Candles>().details()["base_info"]["wish_times"]; },
     5},
    {"ABoughtFund",
     Activities::GrowthFund,
     {{"is_buy", 0}},
     mid::BUY_FUND,
     Value::record(),
     [] { activityList().buyFund(); },
     [] { return activityList().details(Activities::GrowthFund)["is_buy"]; },
     1}};
INSTANTIATE_TEST_SUITE_P(Activities, ReplyKeptTest, testing::ValuesIn(activityReplies), nameOfKept);

// The same by taps.
struct Tapped {
  const char* name;
  int activity;
  const char* before;
  int mid;
  const char* reply;
  const char* feature;
  std::vector<const char*> taps;
  const char* place;  // in the details
  Value then;
  Value params = {};
};
void PrintTo(const Tapped& row, std::ostream* out) { *out << row.name; }

class TappedActivityTest : public ActivityTest, public testing::WithParamInterface<Tapped> {};

TEST_P(TappedActivityTest, TakesWhatTheReplyMeans) {
  const Tapped& row = GetParam();
  selfPlayer().crystal = 100'000;
  selfPlayer().vip = 15;
  run({timed(row.activity, json(row.before))});
  server.on(mid::SEARCH_PLAYER, json("[{'player_id':300777,'player_name':'Ann','lev':9}]"));
  server.on(row.mid, [&](const Value&) {
    setField(records[0].edit("details"), row.place, row.then);
    return json(row.reply);
  });
  openFeature(row.feature, row.params);
  passTime(0.5);
  for (const char* button : row.taps) {
    tap(button);
    passTime(1.2);
  }
  EXPECT_EQ(toJson(fieldAt(activityList().details(row.activity), row.place)), toJson(row.then));
}

const Tapped tappedReplies[] = {
    {"AnAnsweredPaper",
     Activities::TextPaperQuiz,
     "{'base_info':{'quiz_ids':[1,2,3,4,5,6,7,8,9,10],'quiz_count':1,'quiz_ans':[]}}",
     mid::TEXT_PAPER_QUIZ_ANSWER,
     "{'base_info':{'quiz_ids':[1,2,3,4,5,6,7,8,9,10],'quiz_count':2,'quiz_ans':[1]}}",
     "text_paper_quiz",
     {"answer_1"},
     "base_info.quiz_count",
     2},
    {"PointsOfTheFountain",
     Activities::CollegeConsume,
     "{'base_info':{'point':100}}",
     mid::ACTIVITY_CONSUME_EXCHANGE,
     "{'base_info':{'point':97,'buy_limit':[0,1]}}",
     "activity_consume_exchange",
     {"goods[2]/buy"},
     "base_info.point",
     97},
    {"StarsOfTheMoon",
     Activities::SqTurntable,
     "{'lucky_star':50}",
     mid::GET_ACTIVITY_REWARD,
     "{'lucky_star':44}",
     "activity_moon_raffle_shop",
     {"goods[4]/buy", "common_alert/right"},
     "lucky_star",
     44},
    {"HowOftenTheMoonHasSold",
     Activities::SqTurntable,
     "{'lucky_star':50}",
     mid::GET_ACTIVITY_REWARD,
     "{'lucky_star':44}",
     "activity_moon_raffle_shop",
     {"goods[2]/buy", "common_alert/right"},
     "exchange_times",
     "0|1|0|0|0"},
    {"PointsOfTheSun",
     Activities::SunTurntable,
     "{'score':5000}",
     mid::GET_ACTIVITY_REWARD,
     "{}",
     "activity_sq_turntable_shop",
     {"goods[1]/buy"},
     "score",
     4997},
    {"StarsOfTheFlowerClock",
     Activities::SpringDial,
     "{'lucky_star':500}",
     mid::EXCHANGE_ROLL_ITEM,
     "{}",
     "activity_exchange_shop",
     {"goods[1]/buy"},
     "lucky_star",
     498},
    {"TicketsOfTheContract",
     Activities::Contract,
     "{'buy_times':3}",
     mid::ACTIVITY_CONTRACT_BUG_TICKET,
     "{'buy_times':4}",
     "activity_contract_buy_ticket",
     {"ok", "common_alert/right"},
     "buy_times",
     4},
    {"ATurnOfTheMachine",
     Activities::GaCha,
     "{'times':3}",
     mid::GET_ACTIVITY_REWARD,
     "{'awards':[{'table_id':50001002,'item_num':1}]}",
     "activity_gacha_mode",
     {"btn1"},
     "times",
     2,
     {{"table_id", Activities::GaCha}}},
    {"AHeroOfTheDay",
     Activities::HeroSelling,
     "{'day_count':1,'charge_count':300,'award_count':0}",
     mid::HERO_SELL_AWARD,
     "{}",
     "hero_pick",
     {"list[1]", "select_btn"},
     "award_count",
     1},
    {"TheHeroesOfTheLastDay",
     Activities::HeroSelling,
     "{'sub_ids':'90165201|90165202'}",
     mid::GET_ACTIVITY_REWARD,
     "{'info':{'sub_ids':'90165202'}}",
     "hero_selling_award",
     {"cell_1", "button_1"},
     "sub_ids",
     "90165202"},
    {"ATaskOfTheCellar",
     Activities::SPShop,
     "{'progress':99999,'task':[{'is_award':0}]}",
     mid::DISCOUNT_SHOP_GET_TASK,
     "{}",
     "count_shop_task",
     {"claims[1]/claim"},
     "task.1.is_award",
     1},
    {"WhoHasCalled",
     Activities::Recall,
     "{'base_info':{'recall_time':1000,'recalled_player':0}}",
     mid::RECALL_PLAYER_SURE,
     "{}",
     "activity_recall",
     {"pages[3]", "search_btn", "people[1]/sure_btn"},
     "base_info.recalled_player",
     300777}};
INSTANTIATE_TEST_SUITE_P(Activities, TappedActivityTest, testing::ValuesIn(tappedReplies),
                         [](const testing::TestParamInfo<Tapped>& row) { return row.param.name; });

class PlainActivityTest : public ActivityTest {};

TEST_F(PlainActivityTest, AnEndedQuizIsReloadedOnlyOnce) {
  run({timed(Activities::Quiz, {{"question_ids", Value::list({1, 2})},
                                {"question_index", 1},
                                {"open_time", Value::list({now() - BellQuiz::duration + 1})}})});
  server.on(mid::ACTIVITY_OPEN_SUBJECT, {{"open_time", Value::list({now() + 1})}});
  open("subject_quiz", {{"idx", 1}});
  passTime(5);
  EXPECT_EQ(std::ranges::count(server.mids(), mid::ACTIVITY_OPEN_SUBJECT), 1);
}

TEST_F(PlainActivityTest, AMissionThatWasNeverRewardedCanBe) {
  run({timed(Activities::Recall, json("{'mission_info':{'counts':{},'is_awarded':{}}}"))});
  open("activity_recall");
  EXPECT_TRUE(isShown("awards[1]/claim"));
}

TEST_F(PlainActivityTest, ATravelAwardWithoutAFlagCountsAsClaimed) {
  run({timed(Activities::QuilletTravel,
             {{"whole_charge_count", 999}, {"whole_awarded", Value::list({0})}})});
  openFeature("travel_awards");
  passTime(1);
  EXPECT_EQ(text("claims[1]/claim"), tr("ACTIVITY_QUILLET_TRAVEL_TEXT_5"));
  EXPECT_EQ(text("claims[2]/claim"), tr("ACTIVITY_QUILLET_TRAVEL_TEXT_7"));
}

// The isles and the awards for all both count from 1.
TEST_F(PlainActivityTest, AnAwardOfThePageIsClaimedThoughAnotherWindowHasItsNumber) {
  run({timed(Activities::QuilletTravel,
             json("{'is_buy':1,'self_achieved':[1],'self_awarded':[0]}"))});
  server.on(mid::GET_ACTIVITY_REWARD, {{"awards", Value::list()}});
  open("activities", {{"default_table_id", Activities::QuilletTravel}});
  passTime(1);
  tap("awards[1]/claim");
  passTime(0.5);
  const Value told = server.lastParams(mid::GET_ACTIVITY_REWARD);
  EXPECT_EQ(told["award_id"].toInt(), 1);
  EXPECT_EQ(told["sub_award_id"].toInt(), 1);
}

TEST_F(PlainActivityTest, TheStartTimeSaysWhichDayItIs) {
  run({timed(Activities::PARTY, json("{'mission_list':[{'is_complete':1,'is_award':0}]}")),
       timed(Activities::QuilletTravel,
             json("{'is_buy':1,'self_achieved':[1],'self_awarded':[0]}"))});
  for (int activity : {Activities::PARTY, Activities::QuilletTravel}) {
    EXPECT_TRUE(stateOf(activity) & ActivityMarks::GET_AWARD_STATE) << activity;
  }
}

TEST_F(PlainActivityTest, APageShowsNoValuesThatTheServerHasntSent) {
  selfPlayer().lev = 90;
  for (int activity : {Activities::Charge, Activities::TwentyFourMission, Activities::GreenHand,
                       Activities::ServerCharge, Activities::Quiz, Activities::TextPaperQuiz,
                       Activities::WarCamp, Activities::CvLink}) {
    run({timed(activity)});
    open("activities", {{"default_table_id", activity}});
    EXPECT_EQ(text("status"), "") << activity;
    if (node("awards[1]")) EXPECT_FALSE(isShown("awards[1]/gauge")) << activity;
    WindowManager::get().closeAllWindows();
    passTime(0.5);
  }
  run({timed(Activities::PARTY, json("{'mission_list':[{'is_complete':0,'is_award':0}]}"))});
  EXPECT_FALSE(awardStepsOf(ActivityFacts::of(activityList().getActivityInfo(Activities::PARTY)))
                   .front()
                   .progress);
}

TEST_F(PlainActivityTest, AWheelTurnsToThePrizeThatHasCome) {
  run({timed(Activities::SunTurntable, {{"times", 1}})});
  server.on(mid::GET_ACTIVITY_REWARD, json("{'awards':[{'table_id':50001013,'item_num':1}]}"));
  openFeature("turntable", {{"table_id", Activities::SunTurntable}});
  passTime(1);
  tap("turn_one");
  passTime(4.7);
  EXPECT_NEAR(std::fmod(node("disc")->rotation(), 360), 270, 0.1);
}

TEST_F(PlainActivityTest, TheServerDecidesHowManyDrawsThereAre) {
  run({timed(Activities::HeroChest)});
  server.on(mid::GET_ACTIVITY_REWARD, json("{'awards':[{'table_id':50001002,'item_num':1}]}"));
  openFeature("event_draw", {{"table_id", Activities::HeroChest}});
  passTime(1);
  EXPECT_EQ(text("note"), "");
  for (int draws : {1, 2}) {
    tap("event_draw/button_1");
    passTime(4);
    EXPECT_EQ(std::ranges::count(server.mids(), mid::GET_ACTIVITY_REWARD), draws);
    closeWindow("draw_result");
    passTime(1);
  }
}

}  // namespace
}  // namespace vyn
