#pragma once

#include <optional>

#include "base/data/bands.h"

// The tables of the region arena, its casual matches and its playoffs.
namespace vyn {

// What a level brings: coins and items each day, and gold at the season's end.
struct RegionArenaAwardTable : ConfigTable {
  Column<int> getLevel{this, "level"};
  Column<int> getRegionCoin{this, "region_arena_coin"};
  Column<int> getRegionMana{this, "season_mana"};
  Column<std::vector<int>> getRegionItem{this, "daily_item"};
  Column<std::vector<int>> getRegionItemNum{this, "daily_item_num"};
  RegionArenaAwardTable() { parse("region_arena_reward"); }

  int idOfLevel(int level) const;  // 0 without a row
};
TABLE(RegionArenaAwardTable, regionArenaAward)

struct RegionArenaLevelTable : ConfigTable {
  Column<int> getStar{this, "star"};  // the most that still belong to it
  Column<int> getlevel{this, "level"};
  Column<int> getlevelStar{this, "level_star"};  // how many its badge has room for
  Column<std::string> getName{this, "name"};
  RegionArenaLevelTable() { parse("region_arena_level"); }

  // Stars beyond the last row belong to that row.
  int idOfStars(int stars) const;
  int getPlayerArenaLevel(int stars) const;
  std::vector<int> getLevelStarType() const;

 private:
  Bands bands_{&getStar};
};
TABLE(RegionArenaLevelTable, regionArenaLevel)

// What a band of ranks gets at the season's end.
struct RegionArenaNewAwardTable : ConfigTable {
  Column<int> getRank{this, "rank"};
  Column<int> getRegionCoin{this, "region_arena_coin"};
  Column<int> getRegionMana{this, "season_mana"};
  Column<int> getFrameId{this, "frame_id"};
  Column<int> getSkinId{this, "skin_id"};
  Column<std::vector<int>> getRegionItem{this, "daily_item"};
  Column<std::vector<int>> getRegionItemNum{this, "daily_item_num"};
  Bands bands{&getRank};
  RegionArenaNewAwardTable() { parse("region_arena_reward_new"); }
};
TABLE(RegionArenaNewAwardTable, regionArenaNewAward)

// The prizes that the rules put on show.
struct RegionArenaNoticeTable : ConfigTable {
  Column<int> getNoticeItem{this, "notice_item"};
  Column<std::string> getNoticeDesc{this, "notice_desc"};
  RegionArenaNoticeTable() { parse("region_arena_notice"); }

  std::optional<int> getNoticeItemByOrder(int order) const;
  std::optional<std::string> getNoticeDescByOrder(int order) const;

 private:
  Column<int> order_{this, "order"};
  Index<int> ofOrder_{&order_};
};
TABLE(RegionArenaNoticeTable, regionArenaNotice)

// What a band of casual ranks gets at the season's end.
struct RegionCasualGiftTable : ConfigTable {
  Column<int> getRank{this, "rank"};
  Column<int> getMana{this, "mana"};
  Column<int> getCrystal{this, "crystal"};
  Bands bands{&getRank};
  RegionCasualGiftTable() { parse("relax_match_gift"); }

  int getMaxID() const { return static_cast<int>(ids().size()); }
};
TABLE(RegionCasualGiftTable, regionCasualGift)

// The boosts that crown coins buy.
struct RegionExchangeTable : ConfigTable {
  enum { Summon = 1, AddStar, Awaken, Kinds = Awaken };
  Column<std::string> getName{this, "name"};
  Column<std::string> getIcon{this, "icon"};
  Column<std::vector<int>> getCost{this, "cost"};  // of the season's first, second and so on
  RegionExchangeTable() { parse("region_exchange"); }

  std::optional<int> nextCost(int id, int bought) const;  // nothing when all are bought
};
TABLE(RegionExchangeTable, regionExchange)

struct RegionMissionTable : ConfigTable {
  enum Request { Fights = 1, Wins, WinsInARow, CasualMatches, CasualWins };
  Column<std::string> desc{this, "desc"};
  Column<std::string> icon{this, "icon"};
  Column<int> taskReq{this, "task_req"};
  Column<int> taskNum{this, "task_num"};
  Column<int> kingCoin{this, "king_coin"};
  Column<int> weight{this, "weight"};
  RegionMissionTable() { parse("region_mission"); }
};
TABLE(RegionMissionTable, regionMission)

// What a band of places in the playoffs brings.
struct NewRegionAwardTable : ConfigTable {
  Column<int> getRank{this, "rank"};
  // The points and the stars of the player's head start in the next season.
  Column<int> getScore{this, "score"};
  Column<int> getScore2{this, "score2"};
  Column<int> getCrystal{this, "crystal"};
  // Crown coins for the player, and for each of the player's supporters.
  Column<int> getToken{this, "token"};
  Column<int> getToken2{this, "token2"};
  Bands bands{&getRank};
  NewRegionAwardTable() { parse("new_arena_award"); }
};
TABLE(NewRegionAwardTable, newRegionAward)

// When each stage of the first season's playoffs is fought, on the server's calendar.
struct PlayoffTimeTable : ConfigTable {
  Column<int> year{this, "year"};
  Column<int> month{this, "month"};
  Column<int> day{this, "day"};
  Column<int> hour{this, "hour"};
  Column<int> minute{this, "minute"};
  Column<std::string> project{this, "project"};  // the stage's name
  PlayoffTimeTable() { parse("playoff_time", "stage"); }

  int64_t time(int stage) const;  // in seconds since 1970
};
TABLE(PlayoffTimeTable, playoffTime)

}  // namespace vyn
