#pragma once

#include "engine/core/value.h"

// The rules of the guild's campaign, for its windows and for the server.
namespace vyn {

// One member at a time holds a stage: first to choose a team, then to fight.
struct GuildFightStage {
  enum { Preparing = 1, Fighting = 2 };
};
// For how many seconds each lasts; 0 for what is neither.
constexpr int holdSeconds(int stage) {
  return stage == GuildFightStage::Preparing ? 60 : stage == GuildFightStage::Fighting ? 180 : 0;
}
// What is left of it, for a record with stage, last_fight_time and start_fight_time. 0 or less when
// it has run out.
int64_t holdSecondsLeft(const engine::Value& hold, int64_t now);

constexpr int dailyGuildStageFights = 2;  // for each member
constexpr int weeklyGuildRewards = 4;

// Nobody fights in these seconds of the game's day.
bool isGuildRestTime(int secondOfDay);

// The percent of team coins that a place in a chapter's damage ranking adds.
int bonusOfDamageRank(int rank);

}  // namespace vyn
