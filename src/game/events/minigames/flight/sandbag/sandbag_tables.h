#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What flies through the dormitory: pillows to dodge (type 1), and to catch (type 2).
struct ThrowSandbagTable : ConfigTable {
  enum Type { ToDodge = 1, ToCatch };
  Column<int> type{this, "type"};
  Column<int> partnerID{this, "partner_id"};  // who throws it
  Column<std::string> name{this, "name"};
  Column<int> model{this, "model"};  // numbers its picture
  Column<int> itemID{this, "item_id"};
  Column<int> num{this, "num"};
  Column<int> collider{this, "collider"};        // its radius
  Column<int> group{this, "group"};              // the throws that it belongs to
  Column<int> wij{this, "wij"};                  // the points that it brings
  Column<int> probability{this, "probability"};  // its weight among those of its group
  Column<int> speed{this, "speed"};              // units a second
  ThrowSandbagTable() { parse("dodge_ball"); }
};
TABLE(ThrowSandbagTable, throwSandbag)

// Throws: how many pillows at once, and of which group.
struct ThrowSandbagGroupTable : ConfigTable {
  Column<int> num{this, "num"};
  Column<int> group{this, "group"};
  Column<int> wij{this, "wij"};  // seconds into the game before it can come
  Column<int> probability{this, "probability"};
  Column<int> speed{this, "speed"};  // percent of the pillows' own
  ThrowSandbagGroupTable() { parse("dodge_group"); }
};
TABLE(ThrowSandbagGroupTable, throwSandbagGroup)

// What a caught feather does.
struct ThrowSandbagBuffTable : ConfigTable {
  enum Effect { SlowPillows = 1, Shield, DoublePoints };
  Column<std::string> name{this, "name"};
  Column<int> wij{this, "wij"};      // its weight
  Column<int> speed{this, "speed"};  // percent of the pillows' own, while it lasts
  Column<int> effect{this, "effect"};
  Column<int> time{this, "time"};  // seconds
  ThrowSandbagBuffTable() { parse("dodge_buff"); }
};
TABLE(ThrowSandbagBuffTable, throwSandbagBuff)

// The special events, which take turns day by day.
struct ThrowSandbagActivityTable : ConfigTable {
  enum Type { MoreGifts = 1, MoreFeathers, MorePoints };
  Column<int> type{this, "activity_type"};
  Column<int> prob{this, "prop_up"};          // percent more points
  Column<int> effectNum{this, "effect_num"};  // this many more gifts or feathers
  Column<std::string> pic{this, "pic"};
  Column<std::string> subTitle{this, "sub_title"};
  ThrowSandbagActivityTable() { parse("dodge_activity", "act_id"); }
};
TABLE(ThrowSandbagActivityTable, throwSandbagActivity)

}  // namespace vyn
