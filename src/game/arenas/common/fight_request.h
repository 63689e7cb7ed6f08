#pragma once

#include <functional>

#include "base/requests/ask.h"
#include "game/battle/modes/battle_params.h"

namespace vyn {

// A fight that the server plays. It is asked for every 3 seconds until it is ready, also when its
// window has closed, but only while the player stays in this scene. Then "battle_loading_new" takes
// the place of all windows.
struct FightRequest {
  int mid = 0;
  engine::Value request;
  BattleParams battle;  // as far as it is known before the reply

  std::string readyKey = "battle_report";  // of the reply: empty while the fight isn't over
  std::string ownTeamKey = "formation";    // of the reply: the heroes as the server has them
  bool hasAwards = true;                   // the reply's `items`
  bool mayFightOnDevice = false;           // when a reply says nothing of a report
  // Called last, and may change all params.
  std::function<void(BattleParams& battle)> finish = {};
  // Refused, unanswered, or answered without a report. Only for the last has the player been told.
  std::function<void(const engine::Value& reply)> failed = {};
  // The server has fought, but its report is too damaged; the player has been told.
  std::function<void()> replayFailed = {};
  // Replaces `mid` when a model sends the request and applies the reply.
  std::function<void(const engine::Value& request, Done done)> ask = {};

  void send() const;
};

}  // namespace vyn
