#pragma once

#include "game/activities/draws/prize_pool.h"
#include "game/state/hero/hero.h"

// The keeper's small house beside the lighthouse, as the player and the server both know it. The
// details of the event hold
//
//   boss_info     damage, free (fights left today); rank, if the server sends it
//   note_info     tasks (the notes on the table), cur_select, left (today), turns (of the page),
//                 written (by note)
//   summon_info   white (which of the white chests stands there) and what was drawn, by chest
namespace vyn::ferrow {

constexpr int lampOil = 50192001;
constexpr int notesOnTable = 3, turnsADay = 3, notesADay = 2;
constexpr int priceOfSkillNotes = 20;  // in lamp oil

// What a chest of FerrowBoxType holds, and with what chance.
PrizePool prizesOf(int chest);
// The item that opens it.
int keyOf(int chest);

// The first wave of a battle, from front to rear; the last one leads them.
struct Enemies {
  std::vector<Ref<Hero>> others;
  Ref<Hero> leader;
};
Enemies initEnemyInfo(int battleID);

}  // namespace vyn::ferrow
