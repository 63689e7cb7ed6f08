#pragma once

#include <optional>

#include "base/data/config_table.h"

// The occult, which the tables call "creats". Its dialogues are files like those of
// SchoolStoryTalkTable.
namespace vyn {

// The places on the chapters' maps, and the paths between them.
struct CreatsCampaignTable : ConfigTable {
  using Ids = std::vector<int>;
  Column<int> chapterId{this, "chapter_id"};
  Column<int> campaignType{this, "campaign_type", 1};  // of OccultRoomType
  Column<std::string> campaignName{this, "campaign_name"}, campaignDes{this, "campaign_des"};
  Column<int> isStartPoint{this, "is_start_point"};
  Column<Ids> unlockId{this, "unlock_id"};
  Column<Ids> getFightIds{this, "fight_ids"};         // rows of the battle table
  Column<int> specialReward{this, "special_reward"};  // a gift
  Column<int> eventId{this, "event_id"};              // of OccultEventType
  Column<std::string> eventDes{this, "event_des"}, logDes{this, "log_des"};
  Column<int> x{this, "x"}, y{this, "y"};
  Column<std::string> icon{this, "icon"}, icon1{this, "icon1"};  // before and after it is passed
  Column<int> model{this, "model"};                              // of its guard
  Column<std::string> creatDialogue{this, "creat_dialogue"}, creatTips{this, "creat_tips"};
  CreatsCampaignTable();

  Ids getCampaignIds(int chapter, int type) const;
  // Positions count from 1. All of these return 0 or "" where there is none.
  int getFightId(int id, int index) const { return nth(getFightIds(id), index); }
  // One step nearer to a start point, on a shortest path.
  int getParentCampaignId(int id) const { return lookUp(parents_, id); }
  std::string getStartDialogTable(int chapter) const;
  std::string getDialogTable(int chapter, int type, int eventID) const;
  std::string getCreatTips(int chapter, int type, int eventID) const;

  // It leads nowhere: the map ends when it is passed.
  bool isGoal(int id) const { return unlockId(id).empty(); }

 private:
  int campaignOfEvent(int chapter, int type, int eventID) const;

  Index<int> ofChapter_{&chapterId}, byStart_{&isStartPoint};
  std::map<int, int> parents_;
};
TABLE(CreatsCampaignTable, creatsCampaign)

struct CreatsChapterSelectTable : ConfigTable {
  using Ids = std::vector<int>;
  Column<int> chapterModel{this, "chapter_model"}, tableID{this, "table_id"};  // of its master
  Column<std::string> chapterName{this, "chapter_name"}, chapterDes{this, "chapter_des"};
  Column<int> openLevel{this, "open_level"};
  Column<Ids> chapterBuff{this, "chapter_buff"};  // for members who fight alone
  // What its whole map brings.
  Column<int> mana{this, "mana"};
  Column<Ids> item{this, "item"}, itemNum{this, "item_num"};
  Column<std::string> chapterMap{this, "chapter_map"}, chapterLine{this, "chapter_line"};
  Column<std::string> campaignMap{this, "campaign_map"}, cooperateMap{this, "cooperate_map"};
  Column<Ids> itemDisplay{this, "item_display"};
  // While one of these missions is under way, it also brings the item in the same position.
  Column<Ids> awakenMissionId{this, "awaken_mission_ids"};
  Column<Ids> awakenItem{this, "awaken_items"}, awakenNum{this, "awaken_nums"};
  CreatsChapterSelectTable() { parse("creats_chapter_select", "chapter_id"); }

  int chapterCount() const { return static_cast<int>(size()); }
  int getChapterByMissionId(int missionID) const;  // 0 for none
};
TABLE(CreatsChapterSelectTable, creatsChapterSelect)

// The lines of a map's log. `content` takes a player's name and a place's.
struct CreatsDiaryTable : ConfigTable {
  enum Line { Won = 1, Lost, WonTogether, LostTogether, Passed };
  Column<int> logType{this, "log_type"};  // 1 for good news
  Column<std::string> logDes{this, "log_des"}, content{this, "content"};
  CreatsDiaryTable() { parse("creats_diary"); }
};
TABLE(CreatsDiaryTable, creatsDiary)

// By OccultEventType: an event's name, and what it does.
struct CreatsEventTable : ConfigTable {
  Column<std::string> eventDesc{this, "event_desc"}, eventContent{this, "event_content"};
  CreatsEventTable() { parse("creats_event"); }
};
TABLE(CreatsEventTable, creatsEvent)

}  // namespace vyn
