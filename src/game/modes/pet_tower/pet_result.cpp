#include "game/battle/results/fight_figures.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/results/win_rewards.h"
#include "game/modes/pet_tower/pet_campaign.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/PetCampaignFloorType.h"

namespace vyn {
namespace {

void reportFloor(Fight& fight, Value result) {
  result.set("is_win", fight.getBattleStar() > 0);
  const bool isSuper = result["floor_type"].toInt() == PetCampaignFloorType::SUPER;
  if ((isSuper && !result["is_win"]) || fight.params["noResult"]) return finishBattle(fight);
  auto finish = [&fight](const Value& reply) {
    finishBattleAfter(fight, 2, reply, splitAwards(reply["awards"]));
    StoryData::get().setGuideID(GuideStoryType::GUIDE_PET_TWO);
    StoryData::get().persist();
  };
  model<PetCampaign>().battleResult(whenRecorded(fight, finish, finish), result);
}

void petResult(Fight& fight, bool exited) {
  PetCampaign& tower = model<PetCampaign>();
  const Value& type = fight.params["petFloorType"];
  if (type.toInt() == PetCampaignFloorType::SUPER) tower.lastSuperMaxFloor = tower.max_floor;
  if (exited) return;
  reportFloor(
      fight,
      {{"floor", fight.params["petFloor"]}, {"floor_type", type}, {"pet_id", petIDOf(fight)}});
}

void hiddenPetResult(Fight& fight) {
  reportFloor(fight, {{"floor", tables::campaign->getFloor(fight.campaignID())},
                      {"floor_type", tables::campaign->getFloorType(fight.campaignID())}});
}

const Registered<BattleMode> towerMode{{.types = {CampaignType::PET},
                                        .result = petResult,
                                        .leavesEarly = true,
                                        .hiddenResult = hiddenPetResult}};

}  // namespace
}  // namespace vyn
