#pragma once

#include "game/activities/centre/event_calendar_table.h"

namespace vyn {

// How activities are shown, and to whom. The server decides which of them run.
struct ActivitiesTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> title{this, "title"};       // the line below the name on its page
  Column<std::string> desc{this, "desc", lines};  // its rules
  Column<std::string> icon{this, "icon"};         // its sign in the list
  Column<std::string> res{this, "res"};           // the picture on its page
  Column<int> gift{this, "gift"};                 // of an activity that has only one
  Column<int> dailyGift{this, "daily_gift"};      // free, each day
  Column<int> cardGift{this, "card_gift"};        // the same for players with a card
  // Given instead of both once the games that need their items have closed.
  Column<std::vector<int>> closingGifts{this, "closing_gifts"};
  Column<int> days{this, "days"};
  Column<int> cutOffTime{this, "cut-off_time"};  // days; below 0 it lasts for ever
  Column<int> isShow{this, "is_show", 1};        // odd: has a page; 1: also has red marks
  Column<int> seque{this, "seque", 1};           // its place in the list, the smallest first
  Column<int> walfareShow{this, "walfare_show"};
  ActivitiesTable() { parse("activity"); }

  // The player's level that opens it. For an event, the calendar says it.
  int levelReq(int64_t id) const {
    return tables::eventCalendar->has(id) ? tables::eventCalendar->level(id) : levelReq_(id);
  }
  std::string tableName(int id) const { return className_(id) == "0" ? "" : className_(id); }

 private:
  Column<int> levelReq_{this, "level_req"};
  Column<std::string> className_{this, "table_class_name"};
};

TABLE(ActivitiesTable, activities)

}  // namespace vyn
