#pragma once

#include "game/battle/rules/battle.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/arenas/fight_records.h"
#include "server/answers/social/friends.h"

// Suns and Moons. The details hold the whole war, as the client's model reads it; both camps go on
// fighting while the player is away (front.cpp).
namespace server::war {

using vyn::WarCampSelectType, vyn::warCamp::cityOf, vyn::warCamp::recordOf;

constexpr FightRecords records{.key = "war_camp"};

// To play: refuses outside the event, before the player has joined a camp, and off the war's days.
Value& warOf(World& world);
int64_t firstDay(const Value& player);
int dayOfWar(const Value& player, int64_t now);  // from 1
int campOf(const Value& details);

Value& teamOf(Value& details, int64_t team);  // refuses for one that isn't there
// What has changed among the heroes and pets of the teams, for a reply.
Value changedMembers(const Value& before, const Value& now);

// A city changes hands. Teams of the other camp that are there go home.
void takeCity(Value& details, int city, int camp, const Value& taker, int64_t now);

// -- Fights

using Fighters = std::vector<vyn::FighterRecord>;
// The soldiers of the other camp, from 1 on: the lower the better.
constexpr int soldiers = 200;
Value soldier(int number);
std::vector<Ref<vyn::Unit>> troopOf(int number);
Fighters fightersOf(const std::vector<Ref<vyn::Unit>>& troop, const Value& details, int camp);

std::vector<int> ableFighters(const Value& player, Value& details, const Value& team);
// Lets a team fight it out. It keeps its wounds, and is gone when nobody is left standing.
vyn::Battle simulateFight(Value& player, Value& details, int64_t team, int campaignType,
                          const Fighters& enemies);
int64_t felled(const vyn::Battle& battle);  // of the enemies
bool isWon(const vyn::Battle& battle);
// What a fight has earned: {damage, score, is_taken}.
Value reward(Value& details, int64_t damage, double score);

}  // namespace server::war
