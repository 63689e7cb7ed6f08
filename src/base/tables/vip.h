#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What each VIP level allows: how often something can be bought in a day, and what is open.
struct VipTable : ConfigTable {
  Column<int> vipLevel{this, "id"};
  Column<int> chargeReq{this, "charge_req"};  // all that must have been paid for the level
  Column<std::string> vipPrivilege{this, "vip_privilege"};  // tells the player what it brings
  Column<int> gift{this, "reward_item"};

  Column<int> numEnergy{this, "num_energy"};
  Column<int> dianJinNum{this, "num_midas"};  // gold by the golden hand
  Column<int> numArena{this, "num_arena"};
  Column<int> numGlue{this, "num_glue"};
  Column<int> resetFuben{this, "num_elite"};
  Column<int> numWorship{this, "num_worship"};
  Column<int> yuanZhengNum{this, "crusade"};
  Column<int> incubusReset{this, "incubus"};
  Column<int> illusionReset{this, "paradise_buy_num"};
  Column<int> sweepCard{this, "sweep_card"};

  Column<int> skillPoint{this, "skill_max"};    // the most skill points that come back with time
  Column<int> presetNum{this, "preset_num"};    // saved teams
  Column<int> employee{this, "num_mercenary"};  // heroes lent to the guild
  Column<int> numStudy{this, "num_study", 1};   // courses at once
  Column<int> treasureTeamOpen{this, "treasure_team_open"};
  Column<int> treasureNumSP{this, "treasure_num_sp"};
  Column<int> tresureReward{this, "tresure_reward", 1};
  Column<int> yuanzhengProduct{this, "crusade_product"};
  Column<int> soulBox{this, "soul_box"};
  Column<int> getBlessValue{this, "bless_value"};
  Column<int> recallGift{this, "recall_gift"};
  Column<int> recallChargeGift{this, "recall_charge_gift"};

  Column<bool> sweepBuy{this, "sweep_buy"};
  Column<bool> skillBuy{this, "skill_buy"};
  Column<bool> arenaReset{this, "arena_reset"};
  Column<bool> quickSweep{this, "quick_sweep"};
  Column<bool> advanceWorship{this, "advadnce_worship"};
  Column<bool> goblinMarket{this, "goblin"};
  Column<bool> blackMarket{this, "black_market"};

  VipTable() { parse("vip"); }

  // The level of a player who has paid this much.
  int getVipLev(int64_t charged) const {
    auto isReached = [&](int next) { return chargeReq(next) > 0 && chargeReq(next) <= charged; };
    int level = 0;
    while (level < highest && isReached(level + 1)) ++level;
    return level;
  }

 private:
  static constexpr int highest = 15;
};

// What a monthly card adds to that while it runs; it is row 1.
struct MonthlyPrivilegeTable : ConfigTable {
  Column<std::string> monthlyPrivilege{this, "monthly_privilege"};  // tells the player of it
  Column<int> iconDisplay{this, "icon_display"};
  Column<std::string> avatarFrame{this, "avatar_frame"};

  Column<int> numEnergy{this, "num_energy"};
  Column<int> numMidas{this, "num_midas"};  // gold by the golden hand
  Column<int> numElite{this, "num_elite"};
  Column<int> numConquer{this, "num_conquer"};
  Column<int> skillMax{this, "skill_max"};
  Column<int> sweepCard{this, "sweep_card"};
  Column<int> arenaReset{this, "arena_reset"};
  Column<int> topReset{this, "top_reset"};
  Column<int> crusade{this, "crusade"};
  Column<int> crusadeProduction{this, "crusade_production"};
  Column<int> spaceTrip{this, "space_trip"};
  Column<int> teamGold{this, "team_gold"};
  Column<int> tresureReward{this, "tresure_reward"};
  Column<int> goblin{this, "goblin"};
  Column<int> blackMarket{this, "black_market"};
  Column<int> quickSweep{this, "quick_sweep"};
  MonthlyPrivilegeTable() { parse("monthly_privilege"); }
};

TABLE(VipTable, vip)
TABLE(MonthlyPrivilegeTable, monthlyPrivilege)

// How often a day the player may buy energy, and turn crystals into gold. The card adds to it as
// long as it has days left.
inline int energyPurchasesADay(int64_t vip, int64_t cardDays) {
  const int byCard = cardDays > 0 ? tables::monthlyPrivilege->numEnergy(1) : 0;
  return tables::vip->numEnergy(vip) + byCard;
}
inline int goldPurchasesADay(int64_t vip, int64_t cardDays) {
  const int byCard = cardDays > 0 ? tables::monthlyPrivilege->numMidas(1) : 0;
  return tables::vip->dianJinNum(vip) + byCard;
}
// The limit up to which skill points come back with time, including what the card adds.
inline int skillPointLimit(int64_t vip, int64_t cardDays) {
  const int byCard = cardDays > 0 ? tables::monthlyPrivilege->skillMax(1) : 0;
  return tables::vip->skillPoint(vip) + byCard;
}

}  // namespace vyn
