#pragma once

#include <optional>

#include "engine/core/value.h"
#include "game/campus/dormitory/dorm_tables.h"

// A house of a dormitory, and what its comfort brings those who live there.
namespace vyn {

struct HouseRecord {
  int64_t house_id = 0;
  int table_id = 0;
  int floor = 0, pos = 0;  // both from 1
  std::string house_name;  // empty until the owner gives it one
  bool is_hide = false;    // from visitors
  engine::Value partner_infos;
  std::optional<int> expand_lev;
  int64_t expand_start_time = 0;  // while it is being expanded
  int64_t praise_num = 0;
  bool is_has_praise = false;   // by the player
  int64_t last_enter_time = 0;  // when its residents were last changed

  static HouseRecord from(const engine::Value& record);
  int kind() const;  // DormType
  int expansions() const { return expand_lev.value_or(0); }
  const std::string& shownName() const;
  AreaSize size() const;  // with its expansions
  int heroNumLimit() const;
  bool isCanExpand() const;
  int64_t expansionEnd() const;
  // Seconds until other heroes may move in.
  int64_t coolTime(int64_t now) const;
};

constexpr int maxHouseNameLength = 6;      // as getTextLen() counts
constexpr int maxHouseCommentLength = 30;  // as getTextLenNewTTF() does

constexpr int roomsPerFloor = 6;
constexpr int roomsOnFloor(int floor) { return floor == 1 ? roomsPerFloor - 1 : roomsPerFloor; }
// How many floors the building of these houses shows: above a full one there is always another.
struct Floors {
  int count = 1;
  bool hasGrown = false;  // by that empty floor
};
Floors floorsOf(const std::vector<HouseRecord>& houses);
const HouseRecord* houseAt(const std::vector<HouseRecord>& houses, int floor, int pos);

// For each level of a house, the growth that it brings and the comfort that it needs.
struct HouseLevels {
  std::vector<std::string> attrs;
  std::vector<int> comforts;
};
// A villa's expansions add levels.
HouseLevels getHouseAttrsAndComforts(int houseTableId, int expandLev = 0);
// Empty below the first level.
std::vector<double> getHouseCurrentAttrs(int houseTableId, int comfort, int expandLev = 0);
// The last position, from 1, whose number isn't above the bound.
std::optional<int> linearSearch(const std::vector<int>& numbers, int bound);
// Empty for a level that isn't there.
std::vector<double> getAttrsGrowByLev(const std::vector<std::string>& attrs, int level);

// The level that a house reaches with this much comfort.
struct ComfortLevel {
  ComfortLevel(const HouseRecord& house, int comfort);
  int face = 0;                 // which one smiles for it
  bool needsExpansion = false;  // the comfort would be enough for more
  std::optional<int> nextComfort;
  std::vector<double> growth, nextGrowth;  // per cent, by AttributeType from 1
};
std::string comfortFace(int face);

// The experience that an hour in the lounge brings.
double loungeExp(int comfort);
// How much building material a room's key is given up for; 0 for any other item.
int materialForKey(int key);
// The crystals that end an expansion now.
int64_t skipExpansionPrice(int64_t secondsLeft);

}  // namespace vyn
