#pragma once

#include "base/data/config_table.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// The floors of the Sky Tower. Each is asked for by its PetCampaignFloorType and its number.
class PetCampaignTable : public ConfigTable {
 public:
  using Numbers = std::vector<int>;
  static constexpr int restartsADay = 1;  // of the normal floors
  PetCampaignTable();

  int getCampaignId(int type, int floor) const { return lookUp(stages_, std::pair(type, floor)); }
  int getMaxLimitFloor(int type) const;
  int getFightId(int type, int floor) const { return fight_(getCampaignId(type, floor)); }
  int getManaGain(int type, int floor) const { return mana_(getCampaignId(type, floor)); }
  int getLastCampaign(int type, int floor) const { return last_(getCampaignId(type, floor)); }
  int getNextCampaign(int type, int floor) const { return next_(getCampaignId(type, floor)); }
  const std::string& getMap(int type, int floor) const { return map_(getCampaignId(type, floor)); }

  const Numbers& getMonster(int type, int floor) const { return of(monsters_, type, floor); }
  const Numbers& monsterStar(int type, int floor) const { return of(stars_, type, floor); }
  const Numbers& monsterQuality(int type, int floor) const { return of(qualities_, type, floor); }
  const Numbers& monsterLevel(int type, int floor) const { return of(levels_, type, floor); }

  const Numbers& getItem(int type, int floor) const { return of(items_, type, floor); }
  const Numbers& getItemNum(int type, int floor, bool vip6) const {
    return of(vip6 ? vipItemNums_ : itemNums_, type, floor);
  }
  const Numbers& getFirstDrop(int type, int floor) const { return of(firstDrops_, type, floor); }
  const Numbers& getFirstDropNum(int type, int floor, bool vip6) const {
    return of(vip6 ? vipFirstNums_ : firstNums_, type, floor);
  }
  // The items of a floor with their numbers, for a player of this VIP level.
  std::vector<Reward> rewards(int type, int floor, int vip, bool isFirstWin) const;
  // All that the normal floors up to this one hold, the largest amount first.
  const std::vector<Reward>& getFloorItems(int floor) const { return lookUp(floorItems_, floor); }
  int64_t getSweepTime(int from, int to) const;  // in seconds
  // The crystals that finish a sweep with this many seconds left.
  int64_t speedUpCost(int64_t seconds) const;

 private:
  const Numbers& of(const Column<Numbers>& column, int type, int floor) const {
    return column(getCampaignId(type, floor));
  }

  Column<int> type_{this, "floor_type"}, floor_{this, "campaign_type"};
  Column<int> fight_{this, "fight_id"}, mana_{this, "mana_gain"};
  Column<int> last_{this, "last_campaign_id"}, next_{this, "next_campaign_id"};
  Column<std::string> map_{this, "campaign_map"};
  Column<Numbers> monsters_{this, "monster_display"}, stars_{this, "monster_star"};
  Column<Numbers> qualities_{this, "monster_quality"}, levels_{this, "monster_level"};
  Column<Numbers> items_{this, "item"}, itemNums_{this, "item_num"};
  Column<Numbers> vipItemNums_{this, "vip6_item_num"}, firstDrops_{this, "first_drop"};
  Column<Numbers> firstNums_{this, "first_drop_num"}, vipFirstNums_{this, "vip6_first_drop_num"};
  std::map<std::pair<int, int>, int> stages_;
  std::map<int, std::vector<Reward>> floorItems_;
};
TABLE(PetCampaignTable, petCampaign)

}  // namespace vyn
