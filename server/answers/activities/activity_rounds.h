#pragma once

#include "base/registered.h"
#include "game/activities/centre/award_step.h"
#include "server/world.h"

// The server's side of the activities. One that has steps (game/activities/centre/activity.h) needs
// nothing here: the calendar opens it (event_calendar.h), its actions are counted, its steps are
// checked, paid and granted, and rewards that were reached but not claimed come by mail when it is
// over. For what only the server may know, such as a draw, a feature adds a part beside its other
// answers:
//
//   static const Registered<ServedActivity> capsules{
//       {.id = vyn::Activities::GaCha, .claim = drawCapsules}};
//
// Rows with the same id add up, so each game of an event can have its own.
namespace server {
using vyn::Registered;

struct ServedActivity {
  int id;
  // Only for activities that aren't in the calendar: how long each of their rounds lasts.
  int days = -1;
  // The details at the start of a round, besides those of the activity's row. They are kept with
  // the player.
  Value (*begin)(const Value& player, World& world) = nullptr;
  // Called when a new day of the round has begun.
  void (*newDay)(Value& details, const Value& player, World& world) = nullptr;
  // Called when a day of the round is over, including the last one, before its counts are reset.
  void (*endDay)(Value& details, Value& player) = nullptr;
  // Adds what isn't kept to the details that the client gets.
  void (*tell)(Value& details, const Value& player, World& world) = nullptr;
  // The field of the details that holds a running game. The client gets 0 there while none runs.
  const char* run = nullptr;
  bool (*isOpen)(const Value& details, const Value& player) = nullptr;  // null: always
  // Whether something free besides steps is available, such as a draw. Then the client is notified.
  bool (*hasRedMark)(const vyn::ActivityFacts& facts) = nullptr;
  // Adds what the reply to GET_ACTIVITY_REWARD says of a step besides its awards.
  void (*tellClaim)(Value& reply, const vyn::AwardStep& step, const Value& details) = nullptr;
  // Answers GET_ACTIVITY_REWARD for anything that isn't a step.
  Answer claim = nullptr;
  // Whether `claim` may end a game after the event if it was begun in time.
  bool claimsLate = false;
  // Called when a round is over, before unclaimed rewards are mailed: plays what the player could
  // still have played.
  void (*playOut)(Value& details, Value& player) = nullptr;
  // Called last, for the prizes of its ranking.
  void (*end)(const Value& details, Value& player) = nullptr;
};

constexpr int eventIsOver = 76'401;

// What the player has of an activity's latest round, whether it is over or not, as {first_day,
// details}. Nothing before the first one.
const Value& keptRound(const Value& player, int activity);
Value& editRound(Value& player, int activity);

// The kept details, to read and to change. Refuses for an activity that the player can't take part
// in now.
Value& activityDetails(World& world, int activity);
// The same for playing: it also refuses in the closing days, which are only for spending.
Value& playableDetails(World& world, int activity);
// The same for a game that was begun in time: it may end when the event is over. The caller checks
// that one was begun.
Value& detailsForGameEnd(World& world, int activity);
// The same for the result of a fight whose start isn't reported to the server: up to
// maxFightSeconds after the close it may have begun in time.
Value& detailsForFightResult(World& world, int activity);
// False also for one that this server doesn't run.
bool isActivityOpen(World& world, int activity);
// False also in the closing days, and for players whose level is too low for it.
bool isActivityPlayable(World& world, int activity);
// The record that the client gets; nothing on days on which the client doesn't get the activity.
Value activityRecord(World& world, int activity);
// These fields of its details, for a reply to a message that changes them.
Value detailsNow(World& world, int activity, const std::vector<const char*>& fields);
// Adds to a number in the details, as a DeedListener does. It counts only while the event is
// played.
void countForActivity(Value& player, int activity, std::string_view place, int64_t count);
// Takes a step for the player, or refuses. For steps that are claimed by a message other than
// GET_ACTIVITY_REWARD; `choice` names the picked gifts as that one does. Returns the awards.
Value claimStep(World& world, int activity, int step, const Value& choice = {});

}  // namespace server
