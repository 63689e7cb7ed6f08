#pragma once

#include "base/registered.h"
#include "server/game.h"

// The activities that this server runs. A feature registers its own, beside its other answers, and
// ACTIVITIES, LOAD_SINGLE_ACTIVITY and GET_ACTIVITY_REWARD know it from then on:
//
//   static const Registered<RunningActivity> charge{
//       {.id = vyn::Activities::Charge, .days = 7, .begin = [](const Value&, Game&) -> Value {
//          return {{"charge_count", 0}, {"is_awards", noneTaken(tables::activityCharge->size())}};
//        }}};
namespace server {
using vyn::Registered;

struct RunningActivity {
  int id;
  // With an end, it runs in rounds of so many days, the first from the day that the player came.
  int days = -1;
  // The details at the start of a round. They are kept with the player.
  Value (*begin)(const Value& player, Game& game) = nullptr;
  // When a day of the round has turned.
  void (*newDay)(Value& details, const Value& player, Game& game) = nullptr;
  // Adds what isn't kept to the details that the client gets.
  void (*tell)(Value& details, const Value& player, Game& game) = nullptr;
  bool (*isOpen)(const Value& details, const Value& player) = nullptr;  // always, without one

  // An award is judged by the steps that the client shows (game/activities/centre/award_rule.h).
  // This notes that one was taken; without it a flag of is_awards does, or else is_awarded.
  void (*noteTaken)(Value& details, int step, Game& game) = nullptr;
  // In place of all that: the whole answer to GET_ACTIVITY_REWARD.
  Answer claim = nullptr;
  // When a round is over, before the next begins: for the prizes of its ranking.
  void (*end)(const Value& details, Value& player) = nullptr;
  // Each round begins with so many days on which the activity is closed.
  int pause = 0;
};

// The kept details, to read and to change. Refuses for an activity that the player can't take part
// in now.
Value& activityDetails(Game& game, int activity);
// False also for one that this server doesn't run.
bool isActivityOpen(Game& game, int activity);
// The record that the client gets.
Value activityRecord(Game& game, int activity);
// Adds to a number in the details, as a DeedListener does. Nothing happens before the first round
// or in a pause.
void countForActivity(Value& player, int activity, const char* field, int64_t count);
// "0|0|0"
std::string noneTaken(size_t steps);

}  // namespace server
