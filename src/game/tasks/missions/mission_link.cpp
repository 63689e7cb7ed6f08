#include "game/tasks/missions/mission_link.h"

#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/guild/members/self_guild.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/tasks/missions/mission_table.h"
#include "names/CampaignType.h"
#include "names/ChargeState.h"
#include "names/EventCentreBuildingType.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/TaskReq.h"

namespace vyn {
namespace {

MissionLink linkToStage(int stage) {
  const int type = tables::campaign->campaignType(stage);
  return {"map_window",
          {{"isStoneCampaign", true},
           {"campaignID", stage},
           {"chapter", tables::campaign->chapter(stage)},
           {"campaignType", type == 1 || type == 2 ? CampaignType::NORMAL : CampaignType::SUPER}}};
}

MissionLink linkByGoType(int id) {
  enum { Stage = 11, GuildCampaign = 14, HiredHeroes = 15, Pets = 24 };
  switch (tables::mission->goto_type(id)) {
    case Stage:
      return linkToStage(tables::mission->goto_value(id));
    case GuildCampaign:
      return {"guild_campaign", {{"chapter_type", CampaignType::GUILD}}};
    case HiredHeroes:
      return {"team", {}, "hire_hero"};
    case Pets:
      return {"pet_collect"};
    default:
      return {};
  }
}

MissionLink linkToWorkshops(int id) {
  static const std::map<int, std::string> buildings{
      {EventCentreBuildingType::CABINET, "junk_chest"},
      {EventCentreBuildingType::DESK, "production_table"},
      {EventCentreBuildingType::TRASH, "recycle"}};
  switch (tables::mission->task_req(id)) {
    case TaskReq::CENTER_ACTIVITY_UPGRADE:
      return {"event_centre", {}, lookUp(buildings, tables::mission->goto_type(id))};
    case TaskReq::CENTER_ACTIVITY_MISSION:
      return {"event_centre", {}, "junk_chest"};
    default:
      return {};
  }
}

MissionLink linkOfAwakening(int id) {
  const MissionTable& table = *tables::mission;
  if (table.isAwakeTwiceMission(id) && nth(table.trialChallenges(id), 1) != 0) {
    return {"awake_twice_select_team", {{"missionId", id}, {"heroId", table.beforeAwakenID(id)}}};
  }
  if (const int stage = getMissionGoIDs(table.goIDs(id))) return linkToStage(stage);
  const char* wearers = table.isPetAwakeMission(id) ? "pet_collect" : "hero_list";
  return table.items(id) != 0 ? MissionLink{wearers} : MissionLink{};
}

void openLinked(const MissionLink& link) {
  openFeature(link.feature, link.params);
  if (!link.inner.empty()) openFeature(link.inner);
}

MissionLink linkByWindow(int id) {
  const MissionTable& table = *tables::mission;
  MissionLink link = MissionLink::to(table.jumpWindow(id), table.goal.kind(id));
  if (id == MissionIDs::DAILY::PRIVILEGE_MONTH_CARD) {
    link.params = {{"windowState", true}, {"chargeState", ChargeState::monthlyPrivilege}};
  }
  return link;
}

}  // namespace

MissionLink MissionLink::of(int mission) {
  if (tables::mission->stage(mission) > 0) return linkOfAwakening(mission);
  for (auto find : {linkByGoType, linkToWorkshops, linkByWindow}) {
    MissionLink link = find(mission);
    link.isInGuild = tables::mission->neededFunction(mission) == FunctionID::ID_GUILD;
    if (link) return link;
  }
  return {};
}

MissionLink MissionLink::to(const std::string& window, int kind) {
  if (window != "map_window" || kind == 0) return {window};
  return {window, {{"chapter_type", kind}}};
}

void MissionLink::follow() const {
  if (!*this) return;
  if (isInGuild) {
    SelfGuild& guild = model<SelfGuild>();
    return guild.loadSelfGuild(doneIfOk(guild, [&guild, link = *this] {
      // Without a guild, "team" leads to the guilds that can be joined.
      if (guild.guild_id == 0) return openFeature(link.feature);
      openLinked(link);
    }));
  }
  openLinked(*this);
  if (params.has("campaignID") && guideStep() == GuideStoryType::GUIDE_MISSION_END) {
    withWindow("map_window", [](BaseWindow& map) { map.playGuide(); });
  }
}

}  // namespace vyn
