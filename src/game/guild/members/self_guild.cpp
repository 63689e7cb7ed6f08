#include "game/guild/members/self_guild.h"

#include "base/requests/push.h"
#include "game/state/player/self_player.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(SelfGuild)

static const OnPush loginPart{Push::LoginPart, mid::GET_SELF_GUILD, [](const Value& reply) {
                                model<SelfGuild>().onLoadSelfGuild(reply);
                              }};

void SelfGuild::onRegister() {
  registerEvent(event::LOAD_SELF_GUILD, [this](const Event& event) { takeTeam(event.params()); });
}

void SelfGuild::loadSelfGuild(Done done) {
  if (!selfPlayer().isFuncOpen(FunctionID::ID_GUILD)) return;
  ask(mid::GET_SELF_GUILD).onOk([this](const Value& reply) { takeSelfGuild(reply); }).then(done);
}

void SelfGuild::onLoadSelfGuild(const Value& reply) {
  takeSelfGuild(reply);
  if (guild_id != 0) join_time = reply["self_info"]["join_time"].integer();
}

void SelfGuild::loadTeam(Done done) { ask(mid::LOAD_TEAM_BY_ID).then(done); }

void SelfGuild::quitTeam(Done done) {
  ask(mid::LEAVE_TEAM)
      .onOk([this](const Value&) {
        guild_id = 0;
        dispatchEvent(event::DRINK_NOTIF);
      })
      .then(done);
}

void SelfGuild::takeSelfGuild(const Value& reply) {
  const Value &guild = reply["guild_info"], &self = reply["self_info"];
  takeGuild(guild);
  if (guild_id == 0) return;
  guild_leader_name = guild["guild_leader_name"].text();
  member_nums = reply["member_nums"].toInt();
  job = self["job"].toInt();
  today_huoyue = self["today_huoyue"].integer();
  self_all_huoyue = self["huoyue_num"].integer();
  notifyChat();
}

void SelfGuild::takeTeam(const Value& guild) {
  takeGuild(guild);
  if (guild_id == 0) return;
  members = guild["members"];
  for (const Value& member : members) {
    if (member["player_id"].integer() == selfPlayer().playerID) take(job, member["job"]);
  }
  notifyChat();
}

// What both replies tell in the same words.
void SelfGuild::takeGuild(const Value& guild) {
  guild_id = guild["guild_id"].integer();
  if (guild_id == 0) return;
  guild_name = guild["name"].text();
  guild_icon = guild["icon"].text();
  guild_icon_frame = guild["icon_frame"].text();
  guild_des = guild["des"].text();
  apply_type = guild["apply_type"].toInt();
  min_lev = guild["min_allow_level"].toInt();
  huoyue = guild["huoyue"].integer();
}

void SelfGuild::notifyChat() {
  if (std::exchange(old_id, guild_id) == guild_id) return;
  dispatchEvent(event::ROOMID_UPDATE, {{"params", {{"roomID", guild_id}}}});
}

}  // namespace vyn
