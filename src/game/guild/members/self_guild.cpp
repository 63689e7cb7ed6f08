#include "game/guild/members/self_guild.h"

#include "base/requests/push.h"
#include "base/time/server_time.h"
#include "game/state/player/self_player.h"
#include "names/FunctionID.h"
#include "names/GuildDataType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(SelfGuild)

static const OnPush loginPart{Push::LoginPart, mid::GET_SELF_GUILD, [](const Value& reply) {
                                model<SelfGuild>().onLoadSelfGuild(reply);
                              }};

void SelfGuild::onRegister() {
  // Sent to an officer when somebody has applied, and to an applicant when a guild has answered.
  registerEvent(event::GUILD_APPLY_NOTICE, [this](const Event&) {
    applicantsWait_ = guild_id != 0;  // unless the reply has their number
    reloadQuietly();
  });
  registerEvent(event::CLOSE_GUILD_CHAT, [this](const Event&) { onRoomClosed(); });
}

void SelfGuild::loadSelfGuild(Done done) {
  if (!selfPlayer().isFuncOpen(FunctionID::ID_GUILD)) return;
  ask(mid::GET_SELF_GUILD).onOk([this](const Value& reply) { applySelfGuild(reply); }).then(done);
}

void SelfGuild::onLoadSelfGuild(const Value& reply) {
  applySelfGuild(reply);
  if (guild_id != 0) join_time = reply["self_info"]["join_time"].integer();
}

void SelfGuild::loadTeam(Done done) {
  ask(mid::LOAD_TEAM_BY_ID).onOk([this](const Value& reply) { applyTeamInfo(reply); }).then(done);
}

void SelfGuild::getData(Done done) {
  ask(mid::GET_DATA_TEAM)
      .onOk([this](const Value& reply) {
        guild_data = reply["guild_log"].items();
        std::erase_if(guild_data, [](const Value& entry) {
          return entry["type"].toInt() == GuildDataType::Treat;
        });
        std::ranges::stable_sort(guild_data, std::greater(),
                                 [](const Value& entry) { return entry["time"].integer(); });
      })
      .then(done);
}

void SelfGuild::loadOtherGuild(Done done, const Value& params) {
  ask(mid::GET_SELF_GUILD, params)
      .onOk([this](const Value& reply) {
        other.guild_id = 0;
        if (!reply.has("member_nums")) return;
        const Value& guild = reply["guild_info"];
        other = {.guild_id = guild["guild_id"].integer(),
                 .guild_leader = guild["guild_leader"].integer(),
                 .huoyue = guild["huoyue"].integer(),
                 .guild_name = guild["name"].text(),
                 .guild_icon = guild["icon"].text(),
                 .guild_icon_frame = guild["icon_frame"].text(),
                 .guild_des = guild["des"].text(),
                 .guild_leader_name = guild["guild_leader_name"].text(),
                 .apply_type = guild["apply_type"].toInt(),
                 .min_lev = guild["min_allow_level"].toInt(),
                 .member_nums = reply["member_nums"].toInt()};
      })
      .then(done);
}

void SelfGuild::getGuildInfo(const Value& params, Done done) {
  ask(mid::GET_GUILD_INFO, params).then(done);
}

void SelfGuild::loadAllTeam(Done done) {
  ask(mid::LOAD_ALL_TEAMS)
      .onOk([this](const Value& reply) { allTeams = reply["guild_infos"].items(); })
      .then(done);
}

void SelfGuild::getGuildRank(Done done) { ask(mid::GUILD_RANK).then(done); }

void SelfGuild::createTeam(const Value& params, Done done) {
  ask(mid::CREATE_TEAM, params)
      .onOk([this](const Value&) { join_time = serverTime().getServerTime(); })
      .then({*this, [done](int code, const Value& reply) {
               dispatchEvent(event::DRINK_NOTIF);
               done(code, reply);
             }});
}

void SelfGuild::applyTeam(const Value& params, Done done) {
  ask(mid::APPLY_TEAM, params).then({*this, [this, done](int code, const Value& reply) {
                                       done(code, reply);
                                       join_time = serverTime().getServerTime();
                                     }});
}

void SelfGuild::cancelApply(const Value& params, Done done) {
  ask(mid::CANCEL_APPLY_TEAM, params).then(done);
}

void SelfGuild::loadApplyList(Done done) {
  ask(mid::PLAYER_LOAD_APPLY_LIST_TEAM)
      .onOk([this](const Value& reply) { applyTeams = reply.items(); })
      .then(done);
}

void SelfGuild::acceptInviteToGuild(const Value& params, Done done) {
  ask(mid::ACCEPT_INVITE_TO_GUILD, params)
      .onOk([this](const Value&) { join_time = serverTime().getServerTime(); })
      .then(done);
}

void SelfGuild::quitTeam(Done done) {
  ask(mid::LEAVE_TEAM)
      .onOk([this](const Value&) {
        guild_id = 0;
        dispatchEvent(event::DRINK_NOTIF);
      })
      .then(done);
}

void SelfGuild::dissolutionTeam(Done done) {
  ask(mid::DISSOLUTION_TEAM)
      .onOk([this](const Value&) {
        guild_id = selfPlayer().guildID = 0;
        dispatchEvent(event::DRINK_NOTIF);
        dispatchEvent(event::CLOSE_GUILD_CHAT);
      })
      .then(done);
}

void SelfGuild::loadAllApply(Done done) { askForApplicants(mid::LOAD_APPLY_LIST_TEAM, {}, done); }

void SelfGuild::acceptApply(const Value& params, Done done) {
  askForApplicants(mid::ACCEPT_APPLY_TEAM, params, done);
}

void SelfGuild::refuseApply(const Value& params, Done done) {
  askForApplicants(mid::REFUSE_APPLY_TEAM, params, done);
}

void SelfGuild::askForApplicants(int request, const Value& params, Done done) {
  ask(request, params)
      .onOk([this](const Value& reply) {
        apply_players = reply.items();
        applicantsWait_ = !apply_players.empty();
        dispatchEvent(event::DRINK_NOTIF);
      })
      .then(done);
}

void SelfGuild::inviteToGuild(const Value& params, Done done) {
  ask(mid::INVITE_TO_GUILD, params).then(done);
}

void SelfGuild::kickTeam(const Value& params, Done done) {
  ask(mid::KICK_TEAM, params)
      .onOk([this](const Value& reply) {
        members = reply.items();
        member_nums = std::max(member_nums - 1, 0);
      })
      .then(done);
}

void SelfGuild::setJob(const Value& params, Done done) {
  ask(mid::APPOINT_JOB_TEAM, params).then(done);
}

void SelfGuild::sendMessage(const Value& params, Done done) {
  ask(mid::MESSAGE_TEAM, params).then(done);
}

void SelfGuild::settingTeam(const Value& params, Done done) {
  ask(mid::SETTING_TEAM, params)
      .onOk([this, params](const Value&) {
        guild_icon = params["icon"].text();
        guild_icon_frame = params["icon_frame"].text();
        min_lev = params["min_allow_level"].toInt();
        apply_type = params["apply_type"].toInt();
        guild_name = params["name"].text();
      })
      .then(done.onlyOk());
}

void SelfGuild::updateDes(const Value& params, Done done) {
  ask(mid::UPDATE_DES_TEAM, params)
      .onOk([this, params](const Value&) { guild_des = params["des"].text(); })
      .then(done.onlyOk());
}

void SelfGuild::applySelfGuild(const Value& reply) {
  const Value &guild = reply["guild_info"], &self = reply["self_info"];
  applyGuild(guild);
  if (guild_id == 0) return;
  guild_leader_name = guild["guild_leader_name"].text();
  member_nums = reply["member_nums"].toInt();
  job = self["job"].toInt();
  today_huoyue = self["today_huoyue"].integer();
  self_all_huoyue = self["huoyue_num"].integer();
  applicantsWait_ = reply["apply_num"].integer(applicantsWait_) > 0;
  notifyChat();
}

void SelfGuild::applyHuoyue(const Value& told) {
  update(huoyue, told);
  changed();
}

void SelfGuild::applyTeamInfo(const Value& guild) {
  applyGuild(guild);
  members = guild["members"];  // none without a guild, or old mates would still be visited
  if (guild_id == 0) return;
  const auto self = std::ranges::find(members, selfPlayer().playerID,
                                      [](const Value& one) { return one["player_id"].integer(); });
  if (self != members.end()) job = (*self)["job"].toInt();
  notifyChat();
}

// The fields that both replies share.
void SelfGuild::applyGuild(const Value& guild) {
  const bool hadGuild = std::exchange(guild_id, guild["guild_id"].integer()) != 0;
  if (guild_id == 0) {
    if (!hadGuild) return;
    // The message that closed the chat room was missed.
    dispatchEvent(event::DRINK_NOTIF);
    return dispatchEvent(event::CLOSE_GUILD_CHAT);
  }
  guild_name = guild["name"].text();
  guild_icon = guild["icon"].text();
  guild_icon_frame = guild["icon_frame"].text();
  guild_des = guild["des"].text();
  apply_type = guild["apply_type"].toInt();
  min_lev = guild["min_allow_level"].toInt();
  huoyue = guild["huoyue"].integer();
}

void SelfGuild::reloadQuietly() {
  ask(mid::GET_SELF_GUILD).quiet().noRetryPrompt().onOk([this](const Value& reply) {
    onLoadSelfGuild(reply);
    dispatchEvent(event::DRINK_NOTIF);
  });
}

// The server closes the room to those who no longer belong to the guild.
void SelfGuild::onRoomClosed() {
  old_id = selfPlayer().guildID = 0;
  if (std::exchange(guild_id, 0) == 0) return;
  dispatchEvent(event::DRINK_NOTIF);
  reloadQuietly();  // a reply that is still on its way may contain the guild again
}

void SelfGuild::notifyChat() {
  if (std::exchange(old_id, guild_id) == guild_id) return;
  selfPlayer().guildID = guild_id;
  dispatchEvent(event::ROOMID_UPDATE, {{"params", {{"roomID", guild_id}}}});
}

}  // namespace vyn
