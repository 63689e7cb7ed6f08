#pragma once

#include <functional>

#include "base/registered.h"
#include "base/vyn.h"

// What other players have won or done in an activity crosses the top of the home screen. The
// sentence is the activity's row of the table announce. An event whose sentence needs its own
// tables fills it in itself:
//
//   static const Registered<ActivityBroadcast> firework{
//       {Activities::FIREWORK, [](const std::string& sentence, const Value& msg) {
//          return format(sentence, msg["player_name"], nameOfFirework(msg["fire_type"]));
//        }}};
namespace vyn {

struct ActivityBroadcast {
  int activity;
  std::function<std::string(const std::string& sentence, const Value& msg)> text;
};

// Both take the `msg` of the push. Nothing is shown away from home, or for an unknown activity.
void showActivityBroadcast(const Value& msg);
void showBrannocBroadcast(const Value& msg);

}  // namespace vyn
