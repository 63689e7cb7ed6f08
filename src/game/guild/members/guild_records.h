#pragma once

#include "game/state/player/player.h"

// A guild and its members as plain records, in the words of the older messages. No window needs
// them: SelfGuild::members has what the hall shows, as the server sends it.
namespace vyn {

class GuildMember : public Player {
 public:
  void populate(const Value& record) override;

  int rank = 0, point = 0, roleType = 0;
  int64_t lastTime = 0;
  Ref<RepHero> repHero;
};

struct Guild {
  void populate(const Value& record);

  int64_t guildID = 0, createdPlayerID = 0, createTime = 0;
  int maxMemberNum = 0;
  std::string guildName, guildDesc, bulletin;
  std::vector<Ref<GuildMember>> members;
};

}  // namespace vyn
