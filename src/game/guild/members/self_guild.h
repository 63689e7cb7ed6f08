#pragma once

#include "base/models/model.h"
#include "game/guild/members/guild_rules.h"

namespace vyn {

// The player's own guild, which the wire calls a team. Screens read these members by name. They
// stay as they were when the player leaves; only guild_id says whether there is a guild.
// DRINK_NOTIF is sent when one was joined or lost, and when a red mark may have changed.
//
// Lending, tea, the campaign and the war have models of their own.
class SelfGuild : public BaseModel {
 public:
  void onRegister() override;

  // The guild and the player's place in it. Does nothing until guilds have opened to the player.
  void loadSelfGuild(Done done);
  void onLoadSelfGuild(const Value& reply);
  // What a feature has spent or earned. What members do elsewhere is known with the next load.
  void applyHuoyue(const Value& told);
  // The guild with all its members.
  void loadTeam(Done done);
  // The guild's log, into guild_data.
  void getData(Done done);

  // -- Other guilds, each by its {guild_id}

  void loadOtherGuild(Done done, const Value& params);
  void getGuildInfo(const Value& params, Done done);  // replies {guild_info}
  void loadAllTeam(Done done);
  void getGuildRank(Done done);  // replies {rank_list}

  // -- Coming and going. The new guild is known with the next load.

  void createTeam(const Value& params, Done done);  // with the fields of settingTeam
  void applyTeam(const Value& params, Done done);
  void cancelApply(const Value& params, Done done);
  void loadApplyList(Done done);
  void acceptInviteToGuild(const Value& params, Done done);
  void quitTeam(Done done);
  void dissolutionTeam(Done done);

  // -- Running it. A member or an applicant goes by {player_id}.

  void loadAllApply(Done done);
  void acceptApply(const Value& params, Done done);
  void refuseApply(const Value& params, Done done);
  void inviteToGuild(const Value& params, Done done);
  void kickTeam(const Value& params, Done done);
  void setJob(const Value& params, Done done);       // and {job}
  void sendMessage(const Value& params, Done done);  // {title, content}: a letter to all
  // These two call back only after a success.
  void settingTeam(const Value& params, Done done);  // icon, icon_frame, min_allow_level,
                                                     // apply_type, name
  void updateDes(const Value& params, Done done);    // {des}

  int getSelfJob() const { return job; }
  int64_t getGuildHuoyue() const { return huoyue; }
  int64_t getJoinTime() const { return join_time; }
  bool hasApplicants() const { return guild_id != 0 && isOfficer(job) && applicantsWait_; }

  int64_t guild_id = 0;
  std::string guild_name, guild_icon, guild_icon_frame, guild_des, guild_leader_name;
  int apply_type = 0;  // of GuildApplyType
  int min_lev = 0;     // the lowest level of new members
  int member_nums = 0;
  Value members;                                  // their records, since the last loadTeam
  int64_t huoyue = 0;                             // how active the guild is
  int64_t today_huoyue = 0, self_all_huoyue = 0;  // the player's own share in that
  int job = 0;                                    // the player's, of GuildJob
  int64_t join_time = 0;                          // the server's second

  Value::List guild_data;  // {type, time, player_name}, the newest first
  Value allTeams;          // cards of the guilds that can be joined
  Value applyTeams;        // the guilds to which the player has applied, or only their ids
  Value apply_players;     // who has applied here

  // The guild of the last loadOtherGuild; its id is 0 when there is no such guild.
  struct OtherGuild {
    int64_t guild_id = 0, guild_leader = 0, huoyue = 0;
    std::string guild_name, guild_icon, guild_icon_frame, guild_des, guild_leader_name;
    int apply_type = 0, min_lev = 0, member_nums = 0;
  } other;

 private:
  void applySelfGuild(const Value& reply);
  void applyTeamInfo(const Value& guild);
  void applyGuild(const Value& guild);
  void askForApplicants(int request, const Value& params, Done done);
  void reloadQuietly();
  void onRoomClosed();
  void notifyChat();

  int64_t old_id = 0;  // the guild that the chat was last notified of
  bool applicantsWait_ = false;
};

}  // namespace vyn
