#pragma once

#include "game/guild/campaign/campaign_rules.h"
#include "game/guild/campaign/campaign_tables.h"
#include "server/answers/guild/guild.h"

// The campaign of the player's guild, which is kept as "guild_campaign":
//
//   chapters   by id, those that are open: {start_time, win_time, best (damage by member), drops}
//   stages     by id, those that were fought on: {lives (by wave and place), hold}
//   store, queues   by item
//   is_behind  while the mates' missed fights are played, without any notices
//
// Members go by their numbers, and the player by `self`.
namespace server::guild_campaign {

constexpr int self = -1;
// Their texts are in content/tables/guild/campaign/message.tsv.
constexpr int stageClosed = 75'401, restTime = 75'402, noFightsLeft = 75'403, stageHeld = 75'404,
              chapterOutOfReach = 75'405, tooManyRewards = 75'406;

inline std::string keyOf(int64_t id) { return std::to_string(id); }
Value recordOfMember(const Value& player, int member);
bool isMember(const Value& player, int member);

// The first step of every answer: refuses without a guild, and lets the mates do what is due.
void catchUp(Value& player, World& world);

// -- Chapters and stages (stages.cpp)

const Value& chapterOf(const Value& player, int chapter);    // nothing while it is closed
bool mayOpenChapter(const Value& player, int chapter);       // the one before was cleared once
void startChapter(Value& player, int chapter, int64_t now);  // starts over if it was open
// Whether the chapter is open and was begun after the player had joined the guild. Its shop is only
// for those who saw it begin.
bool hasSeenStart(const Value& player, int chapter);
Value chapterList(const Value& player);

// The stage of a request; refuses for one that there isn't.
int stageOf(const Value& request);
bool isStageOpen(const Value& player, int stage);
// The monsters' hit points, as a list of waves.
const Value& maxHpOf(int stage);
Value hpOf(const Value& player, int stage);
double sumOf(const Value& lives);
inline bool isStageWon(const Value& player, int stage) { return sumOf(hpOf(player, stage)) <= 0; }
// The first in which somebody lives, else the last.
int waveOf(const Value& lives);
// Takes the monsters' new hit points after a member's fight, and returns what the guild has won.
std::vector<int> takeFight(Value& player, World& world, int stage, int member, const Value& lives,
                           int64_t damage, int64_t time);

// {member, stage, last_fight_time, start_fight_time}; nothing when nobody holds it at that time.
Value holdOf(const Value& player, int stage, int64_t time);
// The last one, also when its time is over. It ends when a member fights or takes the stage.
const Value& lastHoldOf(const Value& player, int stage);
// Also notifies the guild. An empty `hold` frees the stage.
void setHold(Value& player, World& world, int stage, int member, const Value& hold);
int fightsToday(const Value& player, int stage, int member);
void countFight(Value& player, int stage, int member);
bool isRestTime(int64_t time);
// In the form of LOAD_GUILD_MAP_DETAIL.
Value detailOf(const Value& player, int stage, int64_t now);

// -- Rewards (rewards.cpp)

constexpr int secondsBetweenHandOuts = 2 * 3600;
// The item that the member waits for; 0 for none.
int awaitedBy(const Value& player, int member);
void joinQueue(Value& player, int member, int item);
void handOut(Value& player, int64_t time);

// -- Rankings (ranks.cpp)

// Members with their best damage in a chapter, the best first.
std::vector<std::pair<int, int64_t>> rankingOf(const Value& player, int chapter);
// Keeps the player's best fight of a stage, and returns the prize if no server has seen a better.
Value takeRecord(Value& player, int stage, int64_t damage, const Value& partners);

}  // namespace server::guild_campaign
