#pragma once

#include "base/vyn.h"

// Announces at the top of the home screen what other players have won or done in an activity. The
// activity's row of the table announce has the sentence, and names the fields of the push that fill
// it in. An activity that needs its own tables for that has Activity::broadcast.
namespace vyn {

// Both take the `msg` of the push. Nothing is shown away from home, or for an unknown activity.
void showActivityBroadcast(const Value& msg);
void showBrannocBroadcast(const Value& msg);

}  // namespace vyn
