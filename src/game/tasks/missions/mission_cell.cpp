#include "game/tasks/missions/mission_cell.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/progress.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/tasks/missions/mission_link.h"
#include "game/tasks/missions/mission_rewards.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"

namespace vyn {
namespace {

using DailyID = MissionIDs::DAILY;

std::optional<int> daysOfCard(int id) {
  const SelfPlayer& player = selfPlayer();
  switch (id) {
    case DailyID::MONTH_CARD:
      return player.leftCardDay;
    case DailyID::WEEK_CARD:
      return player.leftWeekCardDay;
    case DailyID::ENERGY_MONTH_CARD:
      return player.leftEnergyMonthCardDay;
    case DailyID::PRIVILEGE_MONTH_CARD:
      return player.privilegeLeftCardDay;
    default:
      return {};
  }
}

// A description may end with a stage and a count: "Win 101003|2".
std::string withStageName(const std::string& text) {
  constexpr const char* digits = "0123456789";
  const size_t bar = text.find_last_not_of(digits);
  if (bar == text.npos || bar == 0 || text[bar] != '|' || bar + 1 == text.size()) return text;
  const size_t lastLetter = text.find_last_not_of(digits, bar - 1);
  if (lastLetter == text.npos || lastLetter + 1 == bar) return text;
  const int stage = Value(text.substr(lastLetter + 1, bar - lastLetter - 1)).toInt();
  return tr("MISSION_DESC", text.substr(0, lastLetter + 1), tables::campaign->campaignName(stage),
            Value(text.substr(bar + 1)).toInt());
}

// The last stage of a first awakening brings the record of the awakened one.
void applyAwakened(int mission, const Value& reply) {
  SelfPlayer& player = selfPlayer();
  const int before = tables::mission->beforeAwakenID(mission);
  Value show{{"oldHeroID", before}, {"newHeroID", tables::mission->afterAwakenID(mission)}};
  if (const Ref<Hero> hero = player.getHeroByTableID(before); hero && reply.has("partner")) {
    show.set("oldHeroForce", hero->getZhandouli());
    player.heroUpdateEvent_(reply);
    openWindow("awake_hero_wnd", show);
  } else if (const Ref<Pet> pet = player.getPetByTableID(before); pet && reply.has("pet")) {
    show.set("oldHeroForce", pet->getZhandouli());
    pet->populate(reply["pet"]);
    openWindow("awake_complete", show.set("isPet", true));
  }
}

}  // namespace

void showMissionState(LayoutHost& cell, bool isComplete, const std::string& progress,
                      const std::string& action, std::function<void()> tap) {
  cell.setShown({{"item_bg", !isComplete},
                 {"item_bg2", isComplete},
                 {"progress", !isComplete},
                 {"claim", isComplete},
                 {"go", !isComplete && !action.empty()}});
  cell.setTexts({{"progress", progress}});
  if (action.empty()) return;
  cell.setTexts({{isComplete ? "claim" : "go", tr(action)}});
  cell.onTap(isComplete ? "claim" : "go", tap);
  cell.onTap("container", tap, {.swallow = false, .limit = {20, 10}});
}

DailyMissionItemCell::DailyMissionItemCell(const MissionRecord& mission, int taskType)
    : mission_(mission),
      taskType_(taskType),
      effectiveID_(mission.table_id == DailyID::RANDOM_TASK && mission.goal ? mission.goal
                                                                            : mission.table_id) {
  mission_.is_complete = mission.is_complete && !mission.is_reward;
}

void DailyMissionItemCell::layout(LayoutHost& cell) const {
  const bool isAwakening = taskType_ == TaskType::AWAKE;
  const char* action = mission_.is_complete                ? "OBTAIN"
                       : isAwakening && !mission_.is_going ? "MISSION_BEGIN"
                       : MissionLink::of(effectiveID_)     ? "MISSION_GO"
                                                           : "";
  showMissionState(cell, mission_.is_complete, progress(), action, [row = *this] { row.tap(); });
  if (isAwakening) return showAwakening(cell);
  cell.setTexts({{"title", tables::mission->name(getTableID())}, {"desc", description()}});
  showRewards(*cell.node("awards"), rewards(), {.gap = 8, .align = 0, .countsBeside = true});
  showIcon(cell);
}

std::string DailyMissionItemCell::description() const {
  const std::string text = withStageName(tables::mission->des(effectiveID_));
  // The button of a complete mission takes the place of the card's days, so they follow the text.
  const int days = mission_.is_complete ? daysOfCard(effectiveID_).value_or(0) : 0;
  return days > 0 ? text + " " + tr("CARD_LEFT", days) : text;
}

std::string DailyMissionItemCell::progress() const {
  if (MissionIDs::isMeal(effectiveID_)) return tr("TIME_TOO_EARLY");
  if (const std::optional<int> days = daysOfCard(effectiveID_)) {
    return *days > 0 ? tr("CARD_LEFT", *days) : tr("NOT_BUY");
  }
  const bool isOfLevel = isInTable(MissionIDs::MISSION::PLAYER_LEVEL, effectiveID_) ||
                         isInTable(MissionIDs::MISSION::PLAYER_LEVEL_BIG, effectiveID_);
  return progressText(isOfLevel ? selfPlayer().lev : mission_.count,
                      tables::mission->task_num(effectiveID_));
}

std::vector<Reward> DailyMissionItemCell::rewards() const {
  const int id = getTableID();
  if (taskType_ != TaskType::DAILY) return getFormatItemsByMissionId(id);
  const MissionTable& table = *tables::mission;
  const int paying = MissionIDs::payingRow(id), item = table.awardItem(id);
  std::vector<Reward> slots{moneyReward("crystal", table.crystal(paying)),
                            moneyReward("mission_huoyue", table.medal(paying)),
                            moneyReward("energy", table.awardEnergy(id)),
                            {item, item ? missionItemCount(id, selfPlayer().vip) : 0},
                            {mission_.inscript_id, mission_.inscript_id > 0}};
  std::erase_if(slots, [](const Reward& slot) { return slot.count <= 0; });
  return slots;
}

void DailyMissionItemCell::showIcon(LayoutHost& cell) const {
  const int id = getTableID();
  Node& place = *cell.node("icon_container");
  const std::string& icon = tables::mission->icon(id);
  if (!icon.empty() && icon != "0" && icon != "0.0") {
    setSpriteBorder(place, icon, {.quality = 1});
  } else if (id == DailyID::INSCRIPTION_FIRST || id == DailyID::INSCRIPTION_FINAL) {
    setItemBorder(place, mission_.inscript_id);
    cell.onTap(place,
               [item = mission_.inscript_id] {
                 openWindow("equip_confirm", {{"inscript_id", item}});
               },
               {.swallow = false, .limit = {20, 10}});
  } else if (const std::vector<Reward> all = rewards(); !all.empty() && all.back().id > 0) {
    setItemBorder(place, all.back().id);
  }
}

void DailyMissionItemCell::showAwakening(LayoutHost& cell) const {
  const MissionTable& table = *tables::mission;
  const int id = getTableID(), unit = table.beforeAwakenID(id), type = mission_.awake_type;
  const char* title = type == AwakeType::HERO_TWICE ? "MISSION_AWAKE_TWICE" : "MISSION_AWAKE";
  cell.setTexts(
      {{"title", tr(title, tables::hero->name(unit), table.stage(id), table.goalName(id))},
       {"desc", withStageName(table.missionDesc(id))}});
  cell.setShown({{"award_desc", false}, {"give_up", mission_.is_going}});
  setAvatarBorder(unit, *cell.node("icon_container"));
  if (table.items(id)) showRewards(*cell.node("awards"), {{table.items(id), 1}}, {.align = 0});
  cell.onTap("give_up", [id, type] {
    confirm(tr("MISSION_GIVE_UP_ASK"), [id, type] { model<Task>().giveUpTask(id, type); });
  });
}

void DailyMissionItemCell::tap() const {
  closeWindow("guide");
  if (StoryData& story = StoryData::get();
      story.getGuideID() == GuideStoryType::GUIDE_MISSION_ONE) {
    story.setGuideID(GuideStoryType::GUIDE_MISSION_TWO);
  }
  if (mission_.is_complete) return claim();
  if (taskType_ == TaskType::AWAKE && !mission_.is_going) {
    if (model<Task>().isHasAwakeOpen(mission_.awake_type))
      return toast(tr("MISSION_ONE_AT_A_TIME"));
    const MissionTable& table = *tables::mission;
    const bool beginsAnew = mission_.awake_type == AwakeType::HERO_TWICE;
    const int first = table.getMissionIDByTableIDAndStage(table.beforeAwakenID(getTableID()), 1);
    return model<Task>().openAwakeTask(beginsAnew ? first : getTableID(), mission_.awake_type);
  }
  MissionLink::of(effectiveID_).follow();
}

void DailyMissionItemCell::claim() const {
  const int id = getTableID();
  if (MissionIDs::bringsEnergy(id) && selfPlayer().getEnergy() > tables::misc->energyMaxLimit) {
    return toast(tr("TILI_LIMIT_INFO"));
  }
  Task& task = model<Task>();
  const Done take = doneIfOk(task, [id](const Value& reply) { applyAwakened(id, reply); });
  if (taskType_ == TaskType::PARTNER) {
    task.getPartnerTaskReward(id, mission_.hero_id, taskType_, take);
  } else {
    task.getTaskReward(id, taskType_, take);
  }
}

}  // namespace vyn
