#pragma once

#include "base/requests/ask.h"
#include "game/battle/modes/fight.h"

// The way from the end of a fight to its end window. A mode's result is made of these steps:
//
//   void marchResult(Fight& fight, bool exited) {
//     if (exited) return;
//     submitResult(fight, mid::MARCH_FIGHT_RESULT, {{"win", fight.getBattleStar() > 0}},
//                  [&fight](const Value& reply) {
//                    fight.rewards.add(reply["items"]);
//                    finishAfter(fight, 2);
//                  });
//   }
//
// What requests say about the fighters is in fight_stats.h, and the end windows in finish_battle.h.
// The fight outlives every step that is passed in here, so steps may refer to it. Even if a result
// fails, the player isn't left on the field.
namespace vyn {

// The scene calls it once a round: after the fight and its story, or when the player has left it.
// A replay is never reported again: it ends by arenaResult(), unless its mode endsReplays.
void sendBattleResult(Fight& fight, bool exited = false);
// The same for a hidden fight.
void sendHiddenResult(Fight& fight);
// For the guide's statistics: the story before the battle (1) or after it (2, 3) has been read.
void sendStoryOperationLog(int point);

// -- Requests

using ReplyStep = std::function<void(const Value& reply)>;

// `recorded` is called on success, and when the server refuses because it already has this result.
// `failed` is called on any other outcome; without it, leaveAfterFailure(). Both are called even if
// the player has left by then, so that models can take the reply.
void submitResult(Fight& fight, int mid, Value request, ReplyStep recorded, ReplyStep failed = {});
// The same for a request that a model sends, where only a success counts:
//
//   model<Occult>().singleFight(request, whenRecorded(fight, [&fight](const Value& reply) {...}));
Done whenRecorded(Fight& fight, ReplyStep recorded, ReplyStep failed = {});
// Gives the player time to read the reason first.
void leaveAfterFailure(Fight& fight);
// Is notified of each result that the server has refused, which leaves the player without rewards.
struct RefusedResultListener {
  std::function<void()> hear;
};

// -- Waiting

// Without `finish`, finishBattle() is called. What has to be seen before the end window
// (FightRewards::Before) is shown first, and `finish` then follows a second later. Nothing is
// called if the player has left by then.
void finishAfter(Fight& fight, double seconds, std::function<void()> finish = {});
// Opens a window that sends ALERT_AWARD_CLOSE, and finishes a second after that.
void finishAfterWindow(Fight& fight, std::string_view window, Value params,
                       std::function<void()> finish = {});
// For a fight whose result the server already knew: nothing is sent.
void arenaResult(Fight& fight, bool exited);

}  // namespace vyn
