#pragma once

#include "engine/core/value.h"

// A live match, of the playoffs or a casual one, is driven by the notice PLAYOFFS. It has
//
//   room_key, match_stage, is_casual
//   is_open              0 while both say that they are ready, 1 while they choose their teams
//   stage                how many of the draftTurns are over
//   end_time             until when the server waits for the answer
//   A, B                 each {player_info, is_ready, heros, pet}
//   record_id            once it has been fought
//
// The player answers with PLAYOFFS_CONFIRM_SELECT_TEAM, with `is_ready` or with the `picks` of a
// turn.
namespace vyn {

// The window "playoffs_vs_ready".
class ReadyCheck {
 public:
  virtual ~ReadyCheck() = default;
  virtual void updateReadyFlag(const engine::Value& notice) = 0;
};

// The window "sync_select_team".
class LiveDraft {
 public:
  virtual ~LiveDraft() = default;
  virtual void updateSelectHeroes(const engine::Value& notice) = 0;
  int stage = 0;
};

}  // namespace vyn
