#include "base/time/period.h"
#include "base/widgets/cell_list.h"
#include "base/windows/features.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_records.h"
#include "game/activities/centre/activity_time.h"
#include "game/activities/centre/welfare.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/game/activities/centre/activity_test.h"
#include "walks/deterministic_runs.h"

namespace vyn {
namespace {

class ActivitiesWindowTest : public ActivityTest {
 protected:
  bool isListed(int id) {
    const std::string& name = tables::activities->name(id);
    for (size_t i = 0; const Ref<LayoutHost> shown = cell(i); ++i) {
      if (shown->label("name")->text() == name) return true;
    }
    return false;
  }
  Ref<LayoutHost> cell(size_t index) {
    return node("right_list_container").as<CellList>()->cell(index);
  }
  std::string pageName() {
    const Ref<Node> page = node("left_container")->childByName("page");
    return page ? page.as<LayoutHost>()->label("name")->text() : "";
  }
};

TEST_F(ActivitiesWindowTest, ListsActivitiesUntilADayAfterTheirEnd) {
  ActivitiesIds& seen = db::record<ActivitiesIds>();
  seen.setActivitiesIds(selfPlayer().playerID, Activities::Consume);
  run({timed(Activities::Charge, {}, 60 - day), timed(Activities::Consume, {}, -day), timed(7),
       permanent(Activities::GrowthFund, {{"is_awards", "1|1"}}), timed(Activities::MysteryGift),
       timed(Activities::OnlineReward).set("days", 0)});
  open("activities");
  for (const Value& record : records) {
    EXPECT_EQ(isListed(record["table_id"].toInt()), record == records[0]) << toJson(record);
  }
  EXPECT_TRUE(cell(0)->node("icon_2")->visible());
  EXPECT_FALSE(seen.isActivityExist(selfPlayer().playerID, Activities::Consume));
}

TEST_F(ActivitiesWindowTest, AnEndShowsWithoutReopening) {
  run({timed(Activities::Charge, {}, 5)});
  open("activities");
  EXPECT_FALSE(cell(0)->node("icon_2")->visible());
  passTime(7);
  EXPECT_TRUE(cell(0)->node("icon_2")->visible());

  run({timed(Activities::Charge)});
  passTime(1.1);
  EXPECT_FALSE(cell(0)->node("icon_2")->visible()) << "the next round has only begun";
}

TEST_F(ActivitiesWindowTest, AnEndIsToldOnce) {
  run({timed(Activities::Charge, {}, 5)});
  open("activities");
  passTime(7);
  EXPECT_EQ(text("toast/message"), "This event has ended.");
  passTime(3);
  run({});
  passTime(0.1);
  EXPECT_FALSE(isOpen("toast"));
}

TEST_F(ActivitiesWindowTest, TheChosenActivityStaysChosenThroughARebuild) {
  run({timed(Activities::Charge), timed(Activities::Consume)});
  open("activities", {{"default_table_id", Activities::Consume}});
  EXPECT_EQ(pageName(), "Market days");
  EXPECT_FALSE(cell(1)->node("red_point")->visible());
  EXPECT_TRUE(cell(0)->node("red_point")->visible());

  run({records[0], records[1], permanent(Activities::OnlineReward)});
  EXPECT_EQ(pageName(), "Market days");
  EXPECT_TRUE(cell(2)->node("bg_click")->visible());
  EXPECT_FALSE(cell(1)->node("bg_click")->visible());
  run({records[0]});
  EXPECT_EQ(pageName(), "Crystal week");
}

TEST_F(ActivitiesWindowTest, ItsPagesEndWithIt) {
  run({timed(Activities::Charge)});
  open("activities");
  const Weak<Node> place = node("left_container");
  closeWindow("activities", {.immediately = true});
  passTime(0.1);
  EXPECT_FALSE(place.alive());
}

TEST_F(ActivitiesWindowTest, OpensWithNothingToShow) {
  run({timed(Activities::Charge)});
  open("activities", {{"default_table_id", Activities::Consume}});
  EXPECT_EQ(pageName(), "");
  passTime(0.4);
  tap("board_btn");
  EXPECT_EQ(text("toast/message"), "There are no notices.");
}

TEST_F(ActivitiesWindowTest, TimesAreShownInThePlayersTimeZone) {
  const auto told = [](int64_t start, int64_t end) {
    return ActivityTime{start, end}.createTimeTxt();
  };
  constexpr int64_t turn = 1704862800;  // of the game's day: 2024-01-10 05:00 UTC
  serverTime().resetServerTime(turn - 3600);
  useZone("UTC");
  EXPECT_EQ(told(0, turn), "Ends at 05:00:00");
  EXPECT_EQ(told(0, turn + day), "Ends tomorrow, 05:00:00");
  EXPECT_EQ(told(turn + day, turn + 9 * day), "Tomorrow, 05:00:00");
  EXPECT_EQ(told(turn + 2 * day, turn + 9 * day), "Days to go: 2");
  EXPECT_TRUE((ActivityTime{0, turn - 3600}.isFinished()));
  useZone("America/Los_Angeles");  // there it is eight in the evening
  EXPECT_EQ(told(0, turn), "Ends at 21:00:00");
  EXPECT_EQ(told(0, turn + day), "Ends tomorrow, 21:00:00");
  useZone("Australia/Sydney");  // and there three in the afternoon
  EXPECT_EQ(told(0, turn), "Ends at 16:00:00");
  EXPECT_EQ(told(0, turn + 2 * day), "Days left: 2");
}

TEST_F(ActivitiesWindowTest, AnEntryOpensItsFeatureWithTheRecord) {
  Value got;
  const Registered<Feature> garden{
      {.name = "test_garden", .open = [&](const Value& params, const Value&) { got = params; }}};
  const Registered<Activity> entry{
      {.id = Activities::Charge, .entries = {{.text = "FUND_BUY", .feature = "test_garden"}}}};
  run({timed(Activities::Charge, {{"charge_count", 5}})});
  open("activities");
  passTime(0.4);
  tap("test_garden");
  EXPECT_EQ(got["details"]["charge_count"].integer(), 5);
  activityList().setDetail(Activities::Charge, "charge_count", 9);
  got["callback"]();
  EXPECT_EQ(text("status"), "Bought so far: 9");
}

TEST_F(ActivitiesWindowTest, BeforeAndAfterAnEventOnlyInfoOpens) {
  const Registered<Activity> entries{
      {.id = Activities::Charge,
       .entries = {{.text = "FUND_BUY", .feature = "vip_recharge"},
                   {.text = "RULE",
                    .feature = "new_text_rule",
                    .isInfoOnly = true,
                    .params = {{"title_name", "RANK"}, {"rule", "SUMMER_POND_RULE"}}}}}};
  Value announced = timed(Activities::Charge);
  announced.set("start_time", now() + day).set("end_time", now() + 8 * day);
  const Value ended = timed(Activities::Charge, {}, -60);
  for (const Value& record : {announced, ended}) {
    run({record});
    open("activities");
    passTime(0.4);
    if (record == ended) {
      EXPECT_FALSE(findPlace("activities/vip_recharge"));
    } else {
      tap("activities/vip_recharge");
      EXPECT_FALSE(isOpen("vip_recharge"));
      EXPECT_EQ(text("toast/message"), Period::of(record).refusal());
      passTime(3);
    }
    tap("new_text_rule");
    EXPECT_TRUE(isOpen("new_text_rule"));
    closeWindow("new_text_rule", {.immediately = true});
    closeWindow("activities", {.immediately = true});
  }
}

TEST_F(ActivitiesWindowTest, TheGuideGoesOnThroughRebuildsToItsEnd) {
  StoryData& story = StoryData::get();
  story.setGuideID(GuideStoryType::ACTIVITY_FIVE, true);
  run({timed(Activities::Charge)});
  open("activities");
  for (int step : {GuideStoryType::ACTIVITY_FIVE, GuideStoryType::ACTIVITY_SIX,
                   GuideStoryType::ACTIVITY_SEVEN}) {
    activityList().onUpdateActivitiesState();
    passTime(0.6);
    ASSERT_EQ(story.getGuideID(), step) << "a rebuild skips nothing";
    closeWindow("guide_only_dialog");
    passTime(0.6);
  }
  tap("return_btn");
  EXPECT_EQ(story.getGuideID(), GuideStoryType::GUIDE_FIGHT_4_START);

  story.setGuideID(GuideStoryType::ACTIVITY_FOUR, true);
  open("activities");
  EXPECT_EQ(story.getGuideID(), GuideStoryType::ACTIVITY_END) << "nothing to point at";
}

// -- Against the real server

using ActivityCentreTest = VeteranTest;

TEST_F(ActivityCentreTest, AwardsAreEarnedAndTakenOnce) {
  walkTo("activities.charge");
  const int64_t crystals = player()["crystal"].integer();
  play("awards[2]/claim, see_awards");
  EXPECT_EQ(player()["crystal"].integer(), crystals + 30);
  EXPECT_FALSE(isShown("awards[2]/claim"));
  EXPECT_EQ(activityMarks().getRedMarkMap(Activities::Charge).state, 0);
  for (int step : {2, 3, 99}) {
    const Value reply = world().ask(mid::GET_ACTIVITY_REWARD,
                                    asked(mid::GET_ACTIVITY_REWARD)[0].set("award_id", step));
    EXPECT_EQ(reply["error_code"].integer(), server::notPossible) << step;
  }

  server::charge(player(), 700);
  activityList().onUpdateActivitiesState();
  play("see_awards, awards[3]/claim, see_awards");
  EXPECT_EQ(text("status"), "Bought so far: 1,060");
  play("sleep 7d, wait 1");
  EXPECT_EQ(text("status"), "Bought so far: 0");
}

TEST_F(ActivityCentreTest, TheNextOnlineRewardBecomesDueWhileItIsWatched) {
  walkTo("activities.online");
  play("wait 61, awards[1]/claim, see_awards");
  EXPECT_EQ(text("awards[2]/wait"), "4m59s");
  play("sleep 1d, wait 1");
  EXPECT_TRUE(isShown("awards[1]/claim")) << "a new day begins with the first";
}

TEST_F(ActivityCentreTest, TheFundPaysOnlyItsBuyers) {
  walkTo("activities.fund");
  const int64_t crystals = player()["crystal"].integer();
  EXPECT_FALSE(node("awards[1]/claim").as<Button>()->isEnabled());
  play("@FUND_BUY, common_alert/right, awards[1]/claim, see_awards");
  EXPECT_EQ(player()["crystal"].integer(), crystals - 1000 + 300);
  EXPECT_FALSE(node("@FUND_BUY"));
}

TEST_F(ActivityCentreTest, TheFirstWeekGoesOnDayByDayAndTheParcelComesTomorrow) {
  walkTo("walfare_activities");
  play("awards[3]/claim, see_awards, \"Tomorrow's parcel\"");
  EXPECT_FALSE(model<Welfare>().walfareRedMark());
  play("sleep 1d, wait 1");
  EXPECT_TRUE(model<Welfare>().isMarked(Activities::MysteryGift));
  play(
      "awards[1]/claim, see_awards, \"First week\", awards[4]/claim, "
      "see_awards");
  EXPECT_FALSE(model<Welfare>().walfareRedMark());
}

TEST_F(ActivityCentreTest, ReadNoticesStayRead) {
  walkTo("activities.board");
  EXPECT_TRUE(activityMarks().getBoardRedMark());
  tap("board_item_container[2]/container");
  EXPECT_FALSE(activityMarks().getBoardRedMark());
  restart();
  walkTo("activities");
  EXPECT_FALSE(activityMarks().getBoardRedMark());
}

}  // namespace
}  // namespace vyn
