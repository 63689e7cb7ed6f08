#pragma once

#include "game/events/common/point_track_table.h"

namespace vyn {

// Who waits in the reef, in the order in which they come: rows from 1 on.
struct BeachBossTable : ConfigTable {
  Column<int> getBossHp{this, "hp"};
  Column<std::string> getBossIcon{this, "icon"};
  Column<int> getPartnerId{this, "partner_id"};  // of the hero table
  Column<bool> getIsSkin{this, "is_skin"};       // looks as `modle` says
  Column<int> getBossModelID{this, "modle"};
  Column<std::vector<int>> rewardItem{this, "reward_item"};
  Column<std::vector<int>> rewardNum{this, "reward_num"};
  Column<int> getScore{this, "score"};  // points for the track
  BeachBossTable() { parse("beach_boss"); }

  int getBossCount() const { return static_cast<int>(size()); }
  int modelOf(int id) const;  // the figure that shows it
};
TABLE(BeachBossTable, beachBoss)

struct BeachGiftTable : PointTrackTable {
  BeachGiftTable() : PointTrackTable("beach_gift") {}
};
TABLE(BeachGiftTable, beachGift)
PointTrack beachTrack();

// The shoals that can lie on the board: the kinds of sixteen fish, row by row.
struct BeachMatchTable : ConfigTable {
  Column<std::vector<int>> getMatchGroup{this, "matchup", {}, separatedBy<';'>};
  BeachMatchTable() { parse("beach_matchup"); }
};
TABLE(BeachMatchTable, beachMatch)

// What the next one costs after `bought` of them. Past the end of the list, the last price stays.
int beachPrice(const std::vector<int>& prices, int bought);
// The first game is free.
int beachGamePrice(int started);

}  // namespace vyn
