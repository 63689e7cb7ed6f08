#pragma once

#include "game/tasks/missions/goal_columns.h"

// The rewards for logging in, staying online and gaining levels. Rows count from 1.
namespace vyn {

// A row for each day of SevenDayLogin.
struct SevenDayLoginTable : ConfigTable {
  Column<int> giftId{this, "award_gift_id"};
  SevenDayLoginTable() { parse("sign_7day"); }
};
TABLE(SevenDayLoginTable, sevenDayLogin)

// A row for each day of NewSevenDayLogin.
struct ActivitySevenDayTable : ConfigTable {
  Column<std::string> date{this, "date"};  // what the day is called
  Column<int> awardGiftId{this, "award_gift_id"};
  Column<std::string> mainitemPic{this, "mainitem_pic"};
  Column<std::string> mainitempicLabel{this, "mainitempic_label"};
  Column<std::string> adcopywritting1{this, "adcopywritting1"};
  Column<std::string> adcopywritting2{this, "adcopywritting2"};
  Column<std::string> adcopywritting3{this, "adcopywritting3"};
  Column<std::string> url{this, "url"};
  ActivitySevenDayTable() { parse("activity_seven_day"); }
};
TABLE(ActivitySevenDayTable, activitySevenDay)

// A row for each day on which the player comes.
struct DayGiftTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
};
struct ActivitySevenLoginTable : DayGiftTable {
  Column<std::string> giftTip{this, "gift_tip"};
  Column<std::vector<int>> glowItem{this, "glow_item"};
  Column<std::string> giftIcon{this, "gift_icon"};
  ActivitySevenLoginTable() { parse("activity_week"); }
};
TABLE(ActivitySevenLoginTable, activitySevenLogin)
struct ActivityPeaceLoginTable : DayGiftTable {
  ActivityPeaceLoginTable() { parse("activity_peacelogin"); }
};
TABLE(ActivityPeaceLoginTable, activityPeaceLogin)
struct ActivitySpringLoginTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> getGift{this, "gift"};
  Column<int> setEffect{this, "effect"};
  ActivitySpringLoginTable() { parse("activity_springlogin"); }
};
TABLE(ActivitySpringLoginTable, activitySpringLogin)
struct ActivitySelvaneSouvenirLoginTable : DayGiftTable {
  ActivitySelvaneSouvenirLoginTable() { parse("activity_selvane_souvenir_login"); }
};
TABLE(ActivitySelvaneSouvenirLoginTable, activitySelvaneSouvenirLogin)
struct ActivitySelvaneSouvenir2LoginTable : DayGiftTable {
  ActivitySelvaneSouvenir2LoginTable() { parse("activity_selvane_souvenir2"); }
};
TABLE(ActivitySelvaneSouvenir2LoginTable, activitySelvaneSouvenir2Login)
struct ActivityMidAutumnTable : DayGiftTable {
  ActivityMidAutumnTable() { parse("activity_mid_autumn"); }
};
TABLE(ActivityMidAutumnTable, activityMidAutumn)
struct ActivityMonthGiftTable : DayGiftTable {
  ActivityMonthGiftTable() { parse("activity_month_gift"); }
};
TABLE(ActivityMonthGiftTable, activityMonthGift)
struct ActivityWeekNewTable : DayGiftTable {
  Column<int> scrollNum{this, "scroll_num"};
  explicit ActivityWeekNewTable(const std::string& file = "activity_week_new") { parse(file); }
};
TABLE(ActivityWeekNewTable, activityWeekNew)
struct ActivityWeekNewTable2 : ActivityWeekNewTable {
  ActivityWeekNewTable2() : ActivityWeekNewTable("activity_week_new2") {}
};
TABLE(ActivityWeekNewTable2, activityWeekNew2)

struct ActivityLevelUpTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  Column<std::string> desc{this, "des"};
  ActivityLevelUpTable() { parse("activity_levelup"); }
};
TABLE(ActivityLevelUpTable, activityLevelUp)

// Type says what the satchels of the first weeks ask for.
struct ActivityGreenhandGiftTable : ConfigTable {
  enum Type { ForLogin = 1, ForStages = 2, ForCrystals = 3 };
  Column<int> type{this, "type"};
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  explicit ActivityGreenhandGiftTable(const std::string& file = "activity_greenhand_gift") {
    parse(file);
  }
};
TABLE(ActivityGreenhandGiftTable, activityGreenhandGift)
struct ActivityMoegirlsGiftTable : ActivityGreenhandGiftTable {
  ActivityMoegirlsGiftTable() : ActivityGreenhandGiftTable("activity_moegirls_gift") {}
};
TABLE(ActivityMoegirlsGiftTable, activityMoegirlsGift)

// The first days at the academy.
struct OpenServiceTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<int> reward{this, "reward"};
  Column<int> condition{this, "condition"};
  GoalColumns goal{this};
  OpenServiceTable() { parse("activity_openserver"); }
};
TABLE(OpenServiceTable, openService)
struct NewOpenServiceTable : ConfigTable {
  Column<int> day{this, "day"};
  Column<int> _type{this, "type"};
  Column<std::string> desc{this, "desc"};
  Column<int> gift{this, "gift"};
  Column<int> req{this, "req"};
  GoalColumns goal{this};
  NewOpenServiceTable() { parse("activity_openserver_new"); }
};
TABLE(NewOpenServiceTable, newOpenService)
struct NewOpenServiceGiftTable : ConfigTable {
  Column<int> req{this, "req"};
  Column<int> gift{this, "gift"};
  NewOpenServiceGiftTable() { parse("activity_openserver_gift_new"); }
};
TABLE(NewOpenServiceGiftTable, newOpenServiceGift)

struct ActivityNewLevUpTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> gift{this, "gift"};  // to choose from
  Column<std::string> giftDesc{this, "gift_desc"};
  Column<std::string> giftIcon{this, "gift_icon"};
  Column<int> isGlow{this, "is_glow"};
  ActivityNewLevUpTable() { parse("activity_new_levelup"); }
};
TABLE(ActivityNewLevUpTable, activityNewLevUp)

struct ActivityOnlineRewardTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> getGift{this, "gift"};
  Column<int> getOnlineTime{this, "time"};  // seconds since the reward before it
  ActivityOnlineRewardTable() { parse("activity_online"); }
};
TABLE(ActivityOnlineRewardTable, activityOnlineReward)

// What the gifts taken in the first weeks mean for their red marks. The server uses it, too.
void updateFirstWeekMark(Value& details);
void updateSecondWeekMark(Value& details);

}  // namespace vyn
