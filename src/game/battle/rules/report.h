#pragma once

#include "game/battle/rules/battle.h"

// A fight as it is sent, kept and shown again:
//
//   {"star": 3, "fighter": {"A|1": {"hero": {...}, "summon_type": 0, "harms": 812.5,
//                                   "bear_harms": 140, "die_count": -1}, "B|1": ...}}
//
// The first fighter's report also holds "replay": the fight's setup and the player's inputs, from
// which it is played again exactly.
namespace vyn {

// Of side A, of side B in the last wave played, and of the school. toJson() turns it into text.
engine::Value writeReport(const Battle& battle);

// The setup that shows a report again; nothing for one that is too damaged.
//
// A report that doesn't record how it was fought is fought again by its heroes, under the rules of
// `campaignType`. Heroes who never fell in it can't fall now.
std::optional<BattleSetup> replayOf(const engine::Value& report, int campaignType);

// A key's side (TeamType, 0 for the school's "C") and its slot, counted from 1.
struct FighterKey {
  int teamType = 0, slot = 0;
};
std::optional<FighterKey> readFighterKey(std::string_view key);

// The hero ids of those who have killed their own double on a side, separated by "|".
std::string getKilledBySameHeroFormationStr(const Battle& battle, int teamType);

}  // namespace vyn
