#pragma once

#include "base/models/model.h"

namespace vyn {

// The guild of the player who plays here. Screens read these members by name. They stay as they
// were when the player leaves; only guild_id tells whether there is a guild.
class SelfGuild : public BaseModel {
 public:
  void onRegister() override;

  // The guild and the player's place in it. Does nothing until guilds have opened to the player.
  void loadSelfGuild(Done done);
  void onLoadSelfGuild(const Value& reply);
  // The guild with all its members.
  void loadTeam(Done done);
  void quitTeam(Done done);

  int64_t guild_id = 0;
  std::string guild_name, guild_icon, guild_icon_frame, guild_des, guild_leader_name;
  int apply_type = 0;  // how new members come in
  int min_lev = 0;     // the lowest level of new members
  int member_nums = 0;
  Value members;                                  // their records, since the last loadTeam
  int64_t huoyue = 0;                             // how active the guild is
  int64_t today_huoyue = 0, self_all_huoyue = 0;  // the player's own share in that
  int job = 0;                                    // the player's; 0 for an ordinary member
  int64_t join_time = 0;                          // the server's second

 private:
  void takeSelfGuild(const Value& reply);
  void takeTeam(const Value& guild);
  void takeGuild(const Value& guild);
  void notifyChat();

  int64_t old_id = 0;  // the guild whose chat room was told last
};

}  // namespace vyn
