#include "game/guild/members/guild_records.h"

#include "game/state/hero/hero.h"

namespace vyn {

void GuildMember::populate(const Value& record) {
  playerID = record["player_id"].integer();
  playerName = record["player_name"].text();
  lev = record["lev"].toInt();
  rank = record["rank"].toInt();
  point = record["point"].toInt();
  lastTime = record["last_time"].integer();
  roleType = record["role_type"].toInt();
  repHero = make<RepHero>();
  repHero->populate(record["rep_partner"]);
}

void Guild::populate(const Value& record) {
  guildID = record["guild_id"].integer();
  createdPlayerID = record["created_player_id"].integer();
  maxMemberNum = record["max_num"].toInt();
  createTime = record["created_time"].integer();
  guildName = record["guild_name"].text();
  guildDesc = record["guild_desc"].text();
  bulletin = record["bulletin"].text();
  members.clear();
  for (const Value& member : record["list"]) {
    members.emplace_back(make<GuildMember>())->populate(member);
  }
}

}  // namespace vyn
