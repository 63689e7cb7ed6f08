#pragma once

#include "server/answers/guild/war/path.h"

// The war of the player's guild, which follows the calendar by the server's clock. All of it is in
// the player's "guild_war", and goes when the player changes guilds:
//
//   step_id, days_later, season                the current step of the calendar
//   start, end, round_start                    of that step and its round
//   is_enroll, notice, results                 the guild's; results as `round_win_info`
//   troop, last_team, buff                     the player's own
//   match   {key, enemy, is_blue, is_marching, is_fighting, paths}, until the next one is made
namespace server::war {

// Their texts are in content/tables/guild/war/message.tsv.
constexpr int enrolmentClosed = 75'501, alreadyEnrolled = 75'502, teamsHaveMarched = 75'503,
              memberTooLow = 75'504, memberIsBusy = 75'505, noSuchTeam = 75'506;

// Refuses a player without a guild.
Value& warOf(Value& player);
int stepOf(const Value& war);  // of GuildWarStep
// From the march until the account, the teams of an enrolled guild stay as they are.
bool isUnderWay(const Value& war);

void enrol(Value& player);
// Until the march: puts the player's teams on their paths as they are now.
void enlist(Value& player);
std::vector<Ref<Unit>> membersOf(Value& player, const Value& team);

// Everybody who has sent a team, the best first: the person's record with guild_id, team_num,
// hero_num, force, kill_num, alive_num and guild_war_coin.
Value::List fightersOf(const Value& player);

}  // namespace server::war
