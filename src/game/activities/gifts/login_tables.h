#pragma once

#include "base/data/config_table.h"

// What coming, staying and rising in level bring. Rows count from 1.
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

}  // namespace vyn
