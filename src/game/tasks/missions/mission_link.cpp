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
#include "names/GuideStoryType.h"
#include "names/TaskReq.h"

namespace vyn {
namespace {

constexpr const char* hiringFeature = "hire_hero";

MissionLink linkByID(int id) {
  using Daily = MissionIDs::DAILY;
  static const std::map<int, MissionLink> links{
      {Daily::CRYSTAL_TO_GOLD, {"golden_hand"}},
      {Daily::CAMPAIGN_COUNT, {"map_window", {{"chapter_type", CampaignType::NORMAL}}}},
      {Daily::SUPER_CAMPAIGN_COUNT, {"map_window", {{"chapter_type", CampaignType::SUPER}}}},
      {Daily::TIME_CAVE_COUNT, {"time_trial"}},
      {Daily::EXERCISE_COUNT, {"trial"}},
      {Daily::MARCH_COUNT, {"march"}},
      {Daily::ARENA_BATTLE_COUNT, {"arena"}},
      {Daily::SKILL_UP_COUNT, {"hero_list"}},
      {Daily::RUNE_POWERUP, {"fumo"}},
      {Daily::RUN_SUMMON, {"summon"}},
      {Daily::MONTH_CARD, {"vip_recharge"}},
      {Daily::WEEK_CARD, {"vip_recharge"}},
      {Daily::ENERGY_MONTH_CARD, {"vip_recharge"}},
      {Daily::PRIVILEGE_MONTH_CARD,
       {"vip_recharge", {{"windowState", true}, {"chargeState", ChargeState::monthlyPrivilege}}}},
      {Daily::TREASURE, {"treasure_window"}},
      {Daily::ACTIVITY_UNLIMIT_CHALLENGE, {"unlimitchallenge"}},
      {Daily::SKY, {"pet_campaign"}},
      {Daily::HAOGAN, {"tujian_hero"}},
      {Daily::TEA_TALK, {"team_tea_talk"}},
      {Daily::TIMETRAVEL, {"time_travel"}}};
  return lookUp(links, id);
}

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
      return {"team", {}, hiringFeature};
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

}  // namespace

MissionLink MissionLink::of(int mission) {
  if (tables::mission->stage(mission) > 0) return linkOfAwakening(mission);
  for (auto find : {linkByID, linkByGoType, linkToWorkshops}) {
    if (const MissionLink link = find(mission)) return link;
  }
  return {tables::mission->jumpWindow(mission)};
}

void MissionLink::follow() const {
  if (!*this) return;
  // The map goes to a stage when it opens, so one that lies open below has to close first.
  if (feature == "map_window" && WindowManager::get().isWindowOpen(feature)) {
    closeWindow("map_task");
    return closeWindow(feature, {.closed = [link = *this] { link.follow(); }});
  }
  if (inner == hiringFeature) {
    SelfGuild& guild = model<SelfGuild>();
    return guild.loadSelfGuild(doneIfOk(guild, [link = *this, &guild] {
      openLinked(guild.guild_id ? link : MissionLink{"team_main"});
    }));
  }
  openLinked(*this);
  if (params.has("campaignID") && guideStep() == GuideStoryType::GUIDE_MISSION_END) {
    withWindow("map_window", [](BaseWindow& map) { map.playGuide(); });
  }
}

}  // namespace vyn
