// "activity_page 1328": turns to the page of an activity, wherever in the list it stands.

#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "walks/walk.h"

namespace vyn {
namespace {

void turnToActivityPage(Playthrough& game, Words words) {
  closeWindow("activities", {.immediately = true});
  openFeature("activities", {{"default_table_id", Value(words[0]).toInt()}});
  takeSteps(game, std::vector<std::string>{"until activities", "wait 0.5"});
}

const Registered<WalkStep> activityPageStep{{"activity_page", turnToActivityPage, 1}};

}  // namespace
}  // namespace vyn
