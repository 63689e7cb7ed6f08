#pragma once

#include "base/vyn.h"

// What other players have won or done in an activity crosses the top of the home screen. Its row of
// the table announce says the sentence, and which fields of the push fill it in. One that needs its
// own tables does so itself (Activity::broadcast).
namespace vyn {

// Both take the `msg` of the push. Nothing is shown away from home, or for an unknown activity.
void showActivityBroadcast(const Value& msg);
void showBrannocBroadcast(const Value& msg);

}  // namespace vyn
