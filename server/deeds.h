#pragma once

#include <string_view>

#include "base/registered.h"
#include "engine/core/value.h"
#include "game/state/player/deed_names.h"

// What the player does, as tasks, achievements and activities count it. An answer says what was
// done and doesn't know who listens:
//
//   countDeed(player, {deed::fightWon, campaignType, stage});
//   countDeed(player, {.name = deed::summoned, .kind = summonType, .count = 10});
//
//   static const Registered<DeedListener> tasks{{[](Value& player, const Deed& deed) { ... }}};
//
// A listener changes only the player, so a refusal takes its counts back with everything else. It
// tells the client by ToldWithReplies, or pushes in an AfterAnswer.
namespace server {
using engine::Value;
using vyn::Registered;

struct Deed {
  std::string_view name;  // tables name it by this text
  int64_t kind = 0;       // which sort of it, such as the CampaignType of a fight
  int64_t id = 0;         // the stage, hero or item
  int64_t count = 1;
};

struct DeedListener {
  void (*hear)(Value& player, const Deed& deed);
};

inline void countDeed(Value& player, const Deed& deed) {
  for (const DeedListener& listener : Registered<DeedListener>::all()) listener.hear(player, deed);
}

namespace deed = vyn::deed;

}  // namespace server
