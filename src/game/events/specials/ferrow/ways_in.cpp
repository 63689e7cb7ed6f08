#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/home/restore.h"
#include "names/Activities.h"

// The ways into the windows of the road to the lighthouse, and back to them after a fight.
namespace vyn {
namespace {

void load(Done done) { model<FerrowFestival>().load(std::move(done)); }

std::string whyClosed() {
  return model<FerrowFestival>().checkIsPass() ? std::string() : tr("FERROW_HOUSE_CLOSED");
}

const Registered<Feature> mainWindow{{.name = "ferrow_main_wnd", .load = load}};
const Registered<Feature> adventure{{.name = "ferrow_new_adventure", .load = load}};
const Registered<Feature> smallHouse{
    {.name = "ferrow_small_house", .refusal = whyClosed, .load = load}};

const Registered<Feature> notebook{{.name = "ferrow_note", .load = [](Done done) {
                                      model<FerrowFestival>().getNoteInfo(std::move(done));
                                    }}};

const Registered<Activity> lighthouseRoad{
    {.id = Activities::FerrowFestival,
     .entries = {{.text = "FERROW_GO_ROAD", .feature = "ferrow_main_wnd"},
                 {.text = "FERROW_HOUSE",
                  .feature = "ferrow_small_house",
                  .isShown =
                      [](const Value& details) {
                        return details["base_info"]["is_passed"].toInt() == 1;
                      },
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return facts["boss_info"]["free"].toInt() > 0 ||
                               facts["note_info"]["left"].toInt() > 0;
                      }}},
     .status = [](const Value& details) {
       return statusText("FERROW_STATUS", details["base_info"]["passes"]);
     }}};

// The first time that the party reaches the lighthouse, a talk leads to its small house.
void backOnRoad(const SuspendedWindow&, const Value&) {
  const FerrowFestival& road = model<FerrowFestival>();
  if (!road.checkIsComplete()) return openFeature("ferrow_new_adventure");
  if (!road.checkIsFirstComplete()) return openFeature("ferrow_main_wnd", {{"is_complete", true}});
  openWindow("school_story_talk",
             {{"talk_id", "ferrow02"}, {"callback", [] { openFeature("ferrow_small_house"); }}});
}
const Registered<ReopenAfterBattle> afterRoadFight{
    {.names = {"ferrow_new_adventure"}, .load = load, .open = backOnRoad}};

// The Lamp Eater's gifts are shown once it has let go of them.
void backInHouse(const SuspendedWindow&, const Value&) {
  FerrowFestival& house = model<FerrowFestival>();
  const auto open = [] { openFeature("ferrow_small_house"); };
  if (!house.checkShowBossAward()) return open();
  openWindow("school_story_talk", {{"talk_id", "ferrow04"}, {"callback", [&house, open] {
                                                               house.showBossAwards({house, open});
                                                             }}});
}
const Registered<ReopenAfterBattle> afterHouseFight{
    {.names = {"ferrow_small_house"}, .load = load, .open = backInHouse}};

}  // namespace
}  // namespace vyn
