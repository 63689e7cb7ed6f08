#include "game/activities/announce/notice_board.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_records.h"
#include "game/home/main_scene.h"
#include "names/SystemBroadcast.h"
#include "names/event.h"
#include "tests/game/activities/centre/activity_test.h"

namespace vyn {
namespace {

using ActivityListTest = ActivityTest;

std::vector<int> listedIDs() {
  std::vector<int> ids;
  for (const Value& record : activityList().getActivitiesList()) ids.push_back(activityOf(record));
  return ids;
}

TEST_F(ActivityListTest, RunningActivitiesComeFirstAndAReloadKeepsTheOrder) {
  run({timed(Activities::Charge, {}, 0), timed(7), permanent(Activities::GrowthFund), timed(9),
       timed(Activities::New_Date), timed(Activities::GROW_UP, {}, -5),
       timed(Activities::Consume)});
  std::vector<int> order{Activities::GROW_UP,    Activities::New_Date, 9, 7, Activities::Consume,
                         Activities::GrowthFund, Activities::Charge};
  EXPECT_EQ(listedIDs(), order);

  records = {timed(7, {{"count", 2}}, -5), timed(8)};
  activityList().loadSingleActivity(7);
  activityList().loadSingleActivity(8);
  passTime(0.1);
  order.push_back(8);
  EXPECT_EQ(listedIDs(), order);
  EXPECT_EQ(activityList().details(7)["count"].integer(), 2);

  server.on(mid::ACTIVITIES, Value::record());
  run({});
  EXPECT_EQ(listedIDs(), order) << "a reply without a list loses nothing";
}

// Some events send their state only in their own replies.
TEST_F(ActivityListTest, DetailsThatARecordLacksSurviveAReload) {
  const auto pointsAfter = [this](const Value& record) {
    run({record});
    return toJson(activityList().details(7));
  };
  run({timed(7, {{"days", 1}, {"race", 5}})});
  activityList().mergeDetails(7, {{"fruit.point", 3}, {"race", 6}});
  EXPECT_EQ(pointsAfter(timed(7, {{"days", 2}})), toJson({{"days", 2}, {"fruit", {{"point", 3}}}}));
  EXPECT_EQ(pointsAfter(timed(7, {{"fruit", 4}})), toJson({{"fruit", 4}}));
  EXPECT_EQ(pointsAfter(timed(7)), toJson(Value()));
  activityList().mergeDetails(7, {{"fruit.point", 3}});
  EXPECT_EQ(pointsAfter(timed(7).set("start_time", now())), toJson(Value()))
      << "points of an earlier round are forgotten";
}

TEST_F(ActivityListTest, OtherFeaturesCanAskWhatIsOpen) {
  ActivityList& list = activityList();
  run({timed(Activities::Consume), timed(Activities::HalfPriceSkill).set("is_open", 0),
       timed(Activities::MagicShop, {}, 0),
       timed(Activities::FirstRechargeNew, json("{'is_awarded':0,'can_award':0}")),
       timed(Activities::FirstStoreAward, json("{'is_awarded':0,'charge':980}")),
       timed(Activities::Recall, {{"base_info", {{"recall_time", now() - 10}}}})});
  EXPECT_TRUE(list.isHalfPriceOpen());
  EXPECT_FALSE(list.isMagicShopActivityOpen());
  EXPECT_EQ(list.isFirstChargeShow(), Activities::FirstStoreAward);
  EXPECT_TRUE(list.hasFirstChargePoint());
  EXPECT_TRUE(list.isActivityOpen(Activities::Consume));
  selfPlayer().lev = 7;
  EXPECT_FALSE(list.isActivityOpen(Activities::Consume));
}

TEST_F(ActivityListTest, AFailedQuietReloadShowsNoMessage) {
  server.on(mid::LOAD_SINGLE_ACTIVITY, {{"error_code", server::notPossible}});
  activityList().reloadQuietly(Activities::Charge);
  passTime(0.2);
  EXPECT_FALSE(isOpen("toast"));
}

TEST_F(ActivityListTest, MarksAreClearedOneByOneAndStayCleared) {
  const int id = Activities::Charge;
  run({timed(id, json("{'is_awards':'0|0','charge_count':60}")).set("start_time", now())});
  EXPECT_EQ(stateOf(id), 7);
  activityMarks().clearRedMarkState(id, ActivityMarks::Opened);
  EXPECT_EQ(stateOf(id), 1);
  run(records);
  EXPECT_EQ(stateOf(id), 1);
  EXPECT_TRUE(activityMarks().isRedMark());
  activityMarks().clearRedMarkState(id, ActivityMarks::AwardTaken);
  EXPECT_EQ(stateOf(id), 0);
  EXPECT_FALSE(db::record<ActivitiesIds>().isActivityExist(selfPlayer().playerID + 1, id));
}

TEST_F(ActivityListTest, HiddenActivitiesHaveNoRedMark) {
  selfPlayer().lev = 7;
  run({timed(Activities::Consume), timed(Activities::Charge, {}, 0), timed(7),
       permanent(Activities::GrowthFund, {{"is_awards", "1|1"}}), timed(Activities::MysteryGift),
       timed(Activities::OnlineReward).set("is_open", 0)});
  EXPECT_FALSE(activityMarks().isRedMark());
}

TEST_F(ActivityListTest, TheVipGiftIsMarkedUntilItIsOpened) {
  const int id = Activities::VipWeekGift;
  auto rise = [](int from) {
    dispatchEvent(event::VIP_LEVEL_CHANGE, {{"params", {{"vip", from}}}});
  };
  db::record<ActivitiesIds>().setActivitiesIds(selfPlayer().playerID, id);
  run({timed(id, Value::record())});
  rise(5);
  EXPECT_EQ(stateOf(id), 0);
  rise(4);
  EXPECT_EQ(stateOf(id), 1);

  ModelManager::get().reset();
  logIn();
  run(records);
  EXPECT_EQ(stateOf(id), 1) << "also in the next run";
  activityMarks().clearRedMarkState(id, ActivityMarks::Opened);
  run(records);
  EXPECT_EQ(stateOf(id), 0);
}

TEST_F(ActivityListTest, ANewLevelGiftIsMarkedOnce) {
  const int id = Activities::LevelChargeGift;
  db::record<ActivitiesIds>().setActivitiesIds(selfPlayer().playerID, id);
  run({timed(id, json("{'award_infos':{'2':{'open_time':0}}}"))});
  EXPECT_EQ(stateOf(id), 0);
  run({timed(id, json("{'award_infos':{'2':{'open_time':500}}}"))});
  EXPECT_TRUE(activityMarks().isHasNewRedpoint(id));
  activityMarks().clearRedMarkState(id, ActivityMarks::Opened);
  activityMarks().refreshRedMark();
  EXPECT_EQ(stateOf(id), 0);
}

TEST_F(ActivityListTest, TheOnlineRewardLightsWhenItsSecondsHavePassed) {
  const int id = Activities::OnlineReward;
  db::record<ActivitiesIds>().setActivitiesIds(selfPlayer().playerID, id);
  run({permanent(id, {{"gift_times", 1}, {"award_time", now() - 210}})});
  sleep(60);
  activityMarks().refreshRedMark();
  sleep(29);
  EXPECT_FALSE(activityMarks().isRedMark());
  sleep(2);
  EXPECT_TRUE(activityMarks().isRedMark());
  EXPECT_EQ(stateOf(id), 1);
  run({permanent(id, json("{'gift_times':4,'award_time':0,'server_time':99999}"))});
  EXPECT_EQ(stateOf(id), 0) << "all gifts are claimed";
}

TEST_F(ActivityListTest, ANewNoticeIsMarkedAfterAReadOneIsRemoved) {
  NoticeBoard& board = model<NoticeBoard>();
  server.on(mid::GET_BOARD_INFO, json("{'contents':[{'notice_id':1,'table_id':11}]}"));
  run({});
  EXPECT_TRUE(activityMarks().isRedMark());
  board.setRead(board.getBoardInfoList()[0]);
  activityMarks().refreshRedMark();
  EXPECT_FALSE(activityMarks().isRedMark());

  server.on(mid::GET_BOARD_INFO, json("{'contents':[{'notice_id':2,'table_id':12}]}"));
  run({});
  EXPECT_TRUE(activityMarks().getBoardRedMark());
  EXPECT_TRUE(db::record<BoardRedMark>().getAllNoticeIDs(selfPlayer().playerID).empty());
}

TEST_F(ActivityListTest, BroadcastsCrossTheTopBar) {
  director().replaceScene(make<MainScene>());
  passTime(0.6);
  auto shownPush = [this](int name, const Value& push) {
    dispatchEvent(name, {{"params", push}});
    passTime(0.1);
    std::string words;
    std::function<void(Node&)> gather = [&](Node& part) {
      if (auto* label = dynamic_cast<Label*>(&part); label && part.isShown())
        words += label->text();
      for (const Ref<Node>& child : part.children()) gather(*child);
    };
    gather(*node("main_scene_top/broadcast"));
    passTime(8);
    return words;
  };
  auto shown = [&](int name, const Value& msg) { return shownPush(name, {{"msg", msg}}); };
  auto of = [&](int activity, const char* fields) {
    return shown(event::ACTIVITY_BROADCAST, json(fields).set("activity_id", activity));
  };
  EXPECT_EQ(of(Activities::Valentine,
               "{'gift_index':'2','from_region':1,'from_name':'Ann',"
               "'to_region':2,'to_name':'Bo'}"),
            "From region 1, Ann sends chocolates to region 2's Bo!");
  EXPECT_EQ(of(Activities::SqTurntable, "{'player_name':'Ann','id':50020007}"),
            "The wheel has brought Ann pieces of Kestrel!");
  EXPECT_EQ(of(Activities::LUCKY_BAG, "{'region':3,'player_name':'Ann'}"),
            "In region 3, Ann has found Sable's piece in a lucky bag!");
  EXPECT_EQ(of(Activities::SakuraSell, "{'region_id':3,'player_name':'Ann','id':90182013}"),
            "In region 3, Ann got this at the Blossom Stall: Flower bed!");
  EXPECT_EQ(of(Activities::Valentine, "{'gift_index':9}"), "");
  EXPECT_EQ(of(7, "{}"), "");
  EXPECT_NE(
      shown(event::ACTIVITY_BROADCAST,
            {{"msg_type", SystemBroadcast::DORM_EXPAND}, {"player_name", "Ann"}, {"region_id", 3}})
          .find("Ann"),
      std::string::npos);
  const Value fairNews = json("{'player_name':'Ann','id':50001013}");
  EXPECT_EQ(shown(event::ACTIVITY_BRANNOC_BROADCAST, fairNews),
            "Ann has won Sweep ticket at the Wandering Fair!");
  EXPECT_EQ(shownPush(event::ACTIVITY_BRANNOC_BROADCAST, fairNews),
            shown(event::ACTIVITY_BRANNOC_BROADCAST, fairNews));
}

}  // namespace
}  // namespace vyn
