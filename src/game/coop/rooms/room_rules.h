#pragma once

#include <algorithm>

#include "base/vyn.h"
#include "names/ChatTextType.h"

// What client and server have to agree on where players meet in a room.
namespace vyn {

constexpr int defaultRoomSize = 3;  // unless a feature says otherwise

// A refusal. Its text is in content/tables/coop/rooms/message.tsv.
constexpr int roomIsGone = 75'751;

// Whether a room's chat messages name it. Those of all others have room 0.
inline bool chatNamesRoom(int chatTextType) {
  return chatTextType == ChatTextType::ADVENTURE_DEFENSE;
}

// What a member brings to the team that a room puts together.
struct TeamSeat {
  int64_t playerID = 0;
  int heroes = 0;
  bool hasPet = false;

  // The master brings one hero and the pet, and the others two heroes each.
  static TeamSeat of(int64_t playerID, bool isMaster) {
    return {playerID, isMaster ? 1 : 2, isMaster};
  }
};

inline int pickedHeroCount(const Value& setup) {
  return static_cast<int>(std::ranges::count_if(
      setup["formation"], [](const Value& hero) { return hero["table_id"].toInt() != 0; }));
}

// Whether a member with `places` places who has picked {formation, pet} can get ready.
inline bool hasEnoughPicks(const Value& setup, int places) {
  const int heroes = pickedHeroCount(setup);
  return heroes >= 1 && heroes + setup.has("pet") >= std::min(places, 2);
}

}  // namespace vyn
