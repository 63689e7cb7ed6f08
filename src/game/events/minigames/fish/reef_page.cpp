#include "game/activities/centre/activity.h"
#include "game/events/minigames/fish/fishing/fishing_tables.h"
#include "game/events/minigames/fish/gambling/fish_gambling.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The Reef League: anglers at the pier, and fish that fight for their bettors.
const Registered<Activity> reefLeague{
    {.id = Activities::FISH,
     .entries = {{.text = "REEF_FISHING",
                  .feature = "activity_fishing_main",
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return isBookDue(facts.record["details"]);
                      }},
                 {.text = "REEF_GAMBLING", .feature = "fish_gambling_main"}},
     .broadcast = [](const std::string& sentence, const Value& msg) {
       const int stage = msg["stage"].toInt();
       return format(sentence, tables::activityFishGamblingSchedule->name(stage));
     }}};

// The gates of the reef are closed before the league and after it.
std::string whyClosed() {
  switch (model<FishGambling>().phase()) {
    case EventModel::Phase::Before:
      return tr("REEF_NOT_YET");
    case EventModel::Phase::Over:
      return tr("ACTIVITY_END");
    default:
      return "";
  }
}
const Registered<Feature> pier{{.name = "activity_fishing_main", .refusal = whyClosed}};
const Registered<Feature> ringside{{.name = "fish_gambling_main", .refusal = whyClosed}};

}  // namespace
}  // namespace vyn
