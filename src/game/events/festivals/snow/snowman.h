#pragma once

#include "game/activities/draws/prize_pool.h"
#include "game/state/hero/activity_hero.h"
#include "game/state/hero/hero.h"

// The rules of the Snowman's Winter, for client and server. They read the event's details:
// base_info (effect_id), snowman_info (his record), arena_info (points, wins, rivals and the
// defence), unlock_effects and gacha (turns, and what was drawn).
namespace vyn::snowman {

constexpr int tableID = 80'177'001, highestLevel = 100;

// With the effect that he wears. Nothing until there are details.
Ref<ActivityHero> of(const Value& details);
Value sideOf(const Value& rival);  // the details that of() reads, for a rival of the arena
// The best colour that this level allows.
int colorAt(int level);
// The lumps of coal that still fit at a position.
int roomFor(const ActivityHero& snowman, int position);
// How far a requirement of an effect is met.
int64_t progressOf(const Value& details, int effect);

// Makes these heroes as strong as the snowman they fight beside. It changes them, so pass copies.
void formatNewHeros(const std::vector<Ref<Hero>>& heroes, int level, int color);

// -- The globe machine

int coin();                // that turns it once
bool isGlobe(int itemID);  // a little friend in glass, as sets are made of
// Of the whole machine, or of its rare globes alone.
PrizePool globes(bool areOnlyRare = false);

}  // namespace vyn::snowman
