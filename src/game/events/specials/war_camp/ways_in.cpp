#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/events/specials/war_camp/war_camp.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "game/home/restore.h"
#include "names/Activities.h"

// The ways into the war of suns and moons, and back to it after a fight; its missions and news.
namespace vyn {
namespace {

void load(Done done) { model<WarCamp>().loadSingleActivity(std::move(done)); }

const Registered<Feature> entrance{{.name = "war_camp_entrance", .load = load}};
const Registered<Feature> map{{.name = "war_camp_map", .load = load}};
const Registered<ReopenAfterBattle> backToWar{
    {.names = {"war_camp_map", "war_camp_entrance"}, .load = load}};

AwardSteps missions(const ActivityFacts& facts) {
  const WarCampMissionTable& table = *tables::warCampMission;
  AwardSteps steps;
  for (int id : table.ids()) {
    steps.push_back({.id = id,
                     .text = table.name(id) + ": " + table.desc(id),
                     .gifts = {table.giftId(id)},
                     .progress = facts["base_info"][table.count(id)],
                     .target = table.req(id),
                     .counter = "base_info.missions." + std::to_string(id)});
  }
  return steps;
}

const Registered<Activity> sunsAndMoons{
    {.id = Activities::WarCamp,
     .steps = missions,
     .entries = {{.text = "WAR_CAMP_ENTER",
                  .feature = "war_camp_entrance",
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return facts["base_info"]["group_id"].integer() != 0 && hasReadyStep(facts);
                      }}},
     .status =
         [](const Value& details) {
           const int camp = details["base_info"]["group_id"].toInt();
           const char* told = camp == 0 ? "base_info" : "map_infos";  // on the way into the camp
           if (!details.has(told)) return std::string();
           if (camp == 0 && !model<WarCamp>().isJoinDay()) return tr("WAR_CAMP_CANT_JOIN");
           return camp == 0 ? tr("WAR_CAMP_NO_CAMP")
                            : tr("WAR_CAMP_STATUS", warCamp::campName(camp),
                                 warCamp::cityCount(details["map_infos"], camp));
         },
     .broadcast =
         [](const std::string& sentence, const Value& msg) {
           return format(sentence, warCamp::campName(msg["group_id"].toInt()),
                         msg["player_name"].text(), tables::warCamp->name(msg["map_id"].integer()));
         }}};

}  // namespace
}  // namespace vyn
