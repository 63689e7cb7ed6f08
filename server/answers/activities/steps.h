#pragma once

#include "game/activities/centre/award_step.h"
#include "server/world.h"

// What the player gets in the activities. The steps are the client's own
// (game/activities/centre/award_step.h), judged by what this server knows of the player.
namespace server {

// What this server knows of the player, for the rules of an activity.
vyn::ActivityFacts factsOf(const Value& record, const Value& player, int64_t now);
vyn::AwardSteps stepsOf(const Value& record, const Value& player, int64_t now);

// Sets a step's counter to 0, and makes it where there is none.
void resetTakenCount(Value& details, const vyn::AwardStep& step);
// When a round has ended: mails what the player had reached but not claimed, and the most expensive
// things that the remaining points can buy. Daily gifts aren't sent, as they end with their day.
// The steps are judged by the record that a client would get: `told` makes it from the details.
void mailUnclaimedAwards(Value details, const std::function<Value(const Value& details)>& told,
                         Value& player);
// When a day has ended: the same for what the day's purchases had earned.
void mailUnclaimedDailyAwards(int activity, Value& details, Value& player);

// Checks, takes the price, counts the step as taken and grants. `choice` names the picked gifts as
// GET_ACTIVITY_REWARD does. Returns the awards.
Value take(World& world, int activity, const vyn::AwardStep& step, const Value& choice);

}  // namespace server
