#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/modes/pet_tower/pet_campaign.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/PetCampaignFloorType.h"

namespace vyn {
namespace {

void reportFloor(Fight& fight, Value result, ReplyStep recorded, ReplyStep failed = {}) {
  result.set("is_win", fight.getBattleStar() > 0);
  const bool isSuper = result["floor_type"].toInt() == PetCampaignFloorType::SUPER;
  if ((isSuper && !result["is_win"]) || fight.params["noResult"]) return finishBattle(fight);
  model<PetCampaign>().battleResult(whenRecorded(fight, recorded, failed), result);
}

void finishFloor(Fight& fight, const Value& reply) {
  fight.rewards.add(reply["awards"]);
  finishAfter(fight, 2);
}

void petResult(Fight& fight, bool exited) {
  PetCampaign& tower = model<PetCampaign>();
  const Value floor = fight.params["petFloor"], type = fight.params["petFloorType"];
  if (type.toInt() == PetCampaignFloorType::SUPER) {
    tower.lastSuperMaxFloor = tower.max_floor;
    // The tower reopens one above it, so a lost floor is offered again.
    tower.superFloor = floor.toInt() - (!exited && fight.getBattleStar() > 0 ? 0 : 1);
  }
  if (exited) return;
  // Also after a refusal, or the guide would stay where it is.
  auto finish = [&fight](const Value& reply) {
    finishFloor(fight, reply);
    if (StoryData::get().awaitsVisit()) return;
    StoryData::get().setGuideID(GuideStoryType::GUIDE_PET_TWO);
    StoryData::get().persist();
  };
  reportFloor(fight, {{"floor", floor}, {"floor_type", type}, {"pet_id", petIDOf(fight)}}, finish,
              finish);
}

void hiddenPetResult(Fight& fight) {
  reportFloor(fight,
              {{"floor", tables::campaign->getFloor(fight.campaignID())},
               {"floor_type", tables::campaign->getFloorType(fight.campaignID())}},
              [&fight](const Value& reply) { finishFloor(fight, reply); });
}

const Registered<BattleMode> towerMode{{.types = {CampaignType::PET},
                                        .result = petResult,
                                        .leavesEarly = true,
                                        .hiddenResult = hiddenPetResult}};

}  // namespace
}  // namespace vyn
