#pragma once

#include "base/registered.h"
#include "base/requests/ask.h"

namespace vyn {

// Registered by the guild, whose members lend their heroes.
struct HeroLender {
  void (*loadAllTeamHeros)(const Value& params, Done done);  // {campaign_type}
  Value (*getAllTeamHeros)();
};

// Opens "battle_select_team" with these params, and with isMercenary and allTeamHeros for what can
// be hired. Players without a guild can fight too. `opening` is called just before; nothing happens
// once the asker is gone.
void selectTeamWithRent(Object& asker, Value params, std::function<void()> opening = {});

}  // namespace vyn
