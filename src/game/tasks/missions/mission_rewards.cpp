#include "game/tasks/missions/mission_rewards.h"

#include "base/tables/vip.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/mission_ids.h"
#include "game/tasks/missions/mission_table.h"
#include "game/ui/rewards/item_rows.h"

namespace vyn {

std::vector<Reward> rewardsOfMission(int id, bool isAtTop, int vip) {
  const MissionTable& table = *tables::mission;
  std::vector<Reward> rewards;
  auto addMoney = [&](const char* name, int count) {
    if (count > 0) rewards.push_back(moneyReward(name, count));
  };
  addMoney(isAtTop ? "march_coin" : "exp", table.exp(id));
  addMoney("guild_coin", table.guildCoin(id) + (vip >= table.vip(id) ? table.exCoin(id) : 0));
  addMoney("crystal", table.crystal(id));
  addMoney("mana", table.gold(id));
  addMoney("spirit_stone", table.spiritStone(id));
  addMoney("energy", table.awardEnergy(id));
  if (const int count = missionItemCount(id, vip); count > 0 && table.awardItem(id) != 0) {
    rewards.push_back({table.awardItem(id), count});
  }
  return rewards;
}

std::vector<Reward> getFormatItemsByMissionId(int id) {
  const SelfPlayer& player = selfPlayer();
  return rewardsOfMission(id, player.lev >= player.maxTeamLev, player.vip);
}

int missionItemCount(int id, int vip) {
  return id == MissionIDs::DAILY::GET_SWEEP_CARD ? tables::vip->sweepCard(vip)
                                                 : tables::mission->award_num(id);
}

}  // namespace vyn
