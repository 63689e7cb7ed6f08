#pragma once

#include "base/data/config_table.h"
#include "game/events/common/point_track.h"

namespace vyn {

// The levels of an event's track, with rows from 1 on:
//
//   struct ShellGiftTable : PointTrackTable {
//     ShellGiftTable() : PointTrackTable("shell_gift") {}
//   };
struct PointTrackTable : ConfigTable {
  Column<int> level{this, "level"};
  Column<int> score{this, "score"};
  Column<int> normalGift{this, "normal_gift"};
  Column<int> numNormal{this, "num_normal"};
  Column<int> specialGift{this, "special_gift"};
  Column<int> numSpecial{this, "num_special"};
  Column<int> scorePoint{this, "score_point"};  // from the level before
  explicit PointTrackTable(const char* data) { parse(data); }

  // From the beginning; 0 for a level that isn't there.
  int pointLev(int level) const;
  // Fills in what the table contains.
  PointTrack track(PointTrack track) const;
};

}  // namespace vyn
