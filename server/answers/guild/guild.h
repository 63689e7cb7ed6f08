#pragma once

#include "game/guild/members/guild_rules.h"
#include "server/answers/social/friends.h"

// The player's guild and the made-up ones around it. Its other members, the mates, go by their
// numbers as neighbour() knows them, and a made-up guild by that of otherGuild(). ownGuild() has
// the guild's settings; the player's own job is "guild_job", and since when, "guild_join_time".
namespace server {

// Their texts are in content/tables/guild/members/message.tsv.
constexpr int notInGuild = 75'301, jobForbids = 75'302, guildIsFull = 75'304;

bool isInGuild(const Value& player);
// Refuse a player who isn't a member, an officer or the leader.
void requireGuild(const Value& player);
void requireOfficer(const Value& player);
void requireLeader(const Value& player);

// -- People

std::vector<int> matesOf(const Value& player);  // none without a guild
// Without those who have stayed away for weeks.
std::vector<int> activeMatesOf(const Value& player, int64_t now);
// The leader first. Without those who have joined this player's guild, or have asked to.
std::vector<int> matesOfGuild(int number, const Value& player = {});
Value guildOfPerson(const Value& player, int number);  // empty for one who has none
// A mate's team as records, {heros, pet}. The second one, 1, has the three heroes that are left.
Value teamOfMate(int number, int team = 0);
std::vector<Ref<Unit>> unitsOfMate(int number, int team = 0);  // the same for simulateFight()
Value petOfMate(int number);

// -- Guilds

// The made-up guilds that can be joined have the numbers below this.
constexpr int guildsInRegion = 9;
// As lists show a guild: guild_id, name, icon, des, guild_leader_name, member_num and the rest.
Value guildCard(int number, const Value& player = {});
Value ownGuildCard(const Value& player);
std::optional<int> numberOfGuild(const Value& guildID);

// The guild's activity points, "guild_huoyue". Adding stops at their ceiling; spending refuses.
void addHuoyue(Value& player, int64_t points);
void spendHuoyue(Value& player, int64_t points);

void addGuildLog(Value& player, int type, const Value& playerName, int64_t now);
// A system message in the guild's chat.
void broadcastInGuild(World& world, const std::string& text);

// -- Coming and going

// The player becomes a member of a guild with this card and these mates, whose first one leads it.
void enterGuild(Value& player, const Value& card, const std::vector<int>& mates, int64_t now);
void admitMate(Value& player, int number, int64_t now);
// For every way of leaving. Also closes the guild's chat room to the player.
void leaveGuild(Value& player, World& world);
// Runs just before that, for a feature to forget what belonged to the guild.
struct OnLeavingGuild {
  void (*forget)(Value& player, World& world);
};

}  // namespace server
