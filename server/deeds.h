#pragma once

#include <string_view>

#include "base/registered.h"
#include "engine/core/value.h"
#include "game/state/player/deed_names.h"

// What the player does, as tasks, achievements and activities count it. An answer reports what was
// done, without knowing the listeners:
//
//   countFights(player, campaignType, stage, 1, isWon);
//   countDeed(player, {.name = deed::summoned, .kind = summonType, .count = 10});
//
//   static const Registered<DeedListener> tasks{{[](Value& player, const Deed& deed) { ... }}};
//
// A listener changes only the player, so a refusal undoes its counts with everything else. It
// notifies the client by a SyncedField, or by pushes in an AfterAnswer.
namespace server {
using engine::Value;
using vyn::Registered;

using vyn::Deed;

struct DeedListener {
  void (*hear)(Value& player, const Deed& deed);
};

inline void countDeed(Value& player, const Deed& deed) {
  for (const DeedListener& listener : Registered<DeedListener>::all()) listener.hear(player, deed);
}

namespace deed = vyn::deed;

// Fights that the player has fought to their end, by hand, by a team sent out or in a sweep.
inline void countFights(Value& player, int64_t campaignType, int64_t stage, int64_t fought,
                        int64_t won) {
  if (fought > 0) countDeed(player, {deed::fought, campaignType, stage, fought});
  if (won > 0) countDeed(player, {deed::fightWon, campaignType, stage, won});
}

}  // namespace server
