#pragma once

#include <set>

#include "base/models/red_mark.h"
#include "game/state/backpack/backpack.h"
#include "game/state/hero/own_heroes.h"
#include "game/state/player/player_record.h"
#include "game/state/player/recovering.h"
#include "names/mid.h"

namespace vyn {

// The one who plays here, with all that this player has. The login's reply fills it, and every
// later reply keeps it current, before whoever asked hears of that reply.
class SelfPlayer : public OwnHeroes, public PlayerRecord {
 public:
  void onRegister() override;
  // Whether a player's record has come since the game was started.
  bool hasLogin() const { return hasLogin_; }
  void onPlayerInfo(const Value& record) override;

  // -- What the server grants

  // Puts rewards where they belong, and then shows them, one list after the other. `done` is called
  // once the player has seen them, or at once when there is nothing to see.
  //
  // An entry has a table_id and an item_num. With is_partner it is the whole record of a new hero,
  // with to_stone the hero came as pieces, since the player has it already. `spiritAwards` are
  // records of spirit equipment.
  void handleRewards(const Value& awards, Done done = {}, const Value& spiritAwards = {});
  // The same for screens that show the rewards themselves. Answers the entries that are heroes.
  Value handleRewardsWithoutShow(const Value& awards, const Value& spiritAwards = {});
  // Only shows what the player has already.
  void showRewards(const Value& awards, Done done = {}, const Value& spiritAwards = {});
  // What a fight brings: experience for heroes, and one thing that was dropped.
  void addBattleAward(const Value& award);

  Backpack& getBackpack() { return backpack_; }
  void loadBackpack(Done done = {}) { backpackOnce_.load(done); }
  void takeBackpack(const Value& reply);
  int backpack_sort_type = 0;
  // Drinks bottles from the bag.
  void useEnergyItem(int item, int64_t count, Done done = {}) {
    useItem(mid::USE_ENERGY_ITEM, item, count, std::move(done));
  }
  void useSkillPointItem(int item, int64_t count, Done done = {}) {
    useItem(mid::USE_SKILL_POINT_ITEM, item, count, std::move(done));
  }

  // -- Level and VIP level

  int64_t getExpLimit() const;  // all experience at which this level ends
  int getLevExpTotal() const;   // the experience between this level and the next
  int64_t getLevExp() const;    // what of it has been gained
  bool isMaxLev() const;        // as far as the server allows and the table reaches
  int getExpMulti() const { return lev > 10 ? 3 : 1; }
  int getVipLimit() const;  // all that must have been paid for the next VIP level
  int64_t expTime = 0;      // until this second experience counts more

  // Tells the server what players press (FunctionClick).
  void sendFunctionClick(int clickID) { ask(mid::FUNCTION_CLICK, {{"click_id", clickID}}).quiet(); }
  // Tells it how far they get, step by step (StatID).
  void sendOperationLog(int operationID) {
    ask(mid::SEND_OPERATION_LOG, {{"operation_id", operationID}}).quiet();
  }
  // The player's group in a trial, by its unique_key in the table abtest. "A" until the server has
  // told another.
  const std::string& getAbtestGroupByKey(const std::string& key);
  // A guide of guide_function was played or skipped.
  void setPlayerGuideFunction(int guide);
  // The step of guide_new at which an interrupted guide goes on.
  void setPlayerReturnID(int step);
  // The amount of an EconomicType; 0 for any other.
  int64_t getEconomicItemNumByType(int type);

  // -- Offers for real money, by their charge id

  // `done` hears only of a success.
  void queryChargeData(Done done = {});
  std::map<int, int> vipChargeData;    // how often each was bought
  std::vector<int> getNewIDs() const;  // those that never were, as storeBuy() wants to know
  // A purchase has arrived.
  void onRecharge(const Value& recharge);

  // -- The open parts of the game (FunctionID), as the server has told

  bool isFuncOpen(int funcID) const { return openFuncMap_.contains(funcID); }
  const std::set<int>& getOpenFuncMap() const { return openFuncMap_; }
  void onNewFuncOpen(const std::vector<int>& opened);

  // -- What comes back with time. Asking brings it up to date first.

  struct CoolTime {
    std::string next, full;  // "00:05:10" to the next one, and until none is missing
  };

  int64_t getEnergy() { return energyNow().amount(); }
  int64_t getEnergyLimit() const;
  // The server's second; 0 when none is missing.
  int64_t getNextEnergyIncrTime() { return energyNow().nextTime(); }
  CoolTime getNextEnergyCoolTime() { return coolTime(energyNow()); }
  int64_t getTotalEnergyCoolTime() { return energyNow().toFull(); }

  int64_t getSpiritEnergy() { return spiritEnergyNow().amount(); }
  int64_t getSpiritEnergyLimit() const;
  CoolTime getNextSpiritEnergyCoolTime() { return coolTime(spiritEnergyNow()); }
  int64_t getTotalSpiritEnergyCoolTime() { return spiritEnergyNow().toFull(); }

  int64_t getSkillPoint() { return skillPointNow().amount(); }
  int64_t getSkillPointLimit() const;
  int64_t getNextSkillRecoverDuration() { return skillPointNow().toNext(); }
  int64_t getTotalSkillRecoverTime() { return skillPointNow().toFull(); }
  void skillPointDecr();
  void updateLastSkillPoint(int64_t time);

  int64_t getInvitation() { return invitationNow().amount(); }
  int64_t getInvitationLimit() const { return maxInvitation; }
  int64_t getNextInvitationIncrTime() { return invitationNow().nextTime(); }

  // Free summons: seconds until the next one, 0 when it is there, and nothing before the server has
  // told of them.
  std::optional<int64_t> getNextFreeCrystalSummonTime();
  std::optional<int64_t> getNextFreeManaSummonTime();  // 0 also when none is left today
  int getFreeManaNum() const { return manaFreeNum_; }
  bool hasFreeSummon();
  void takeSummonInfo(const Value& info);

  CoolTime getNextTreasureSPCoolTime() { return coolTime(treasureSPNow()); }
  int64_t treasureSP = 0, lastTreasureSP = 0;  // points to search for treasure
  int buyTreasureSPTimes = 0;

  // -- What waits for the player

  // Reports of fights that others have begun: all of them, and whether there are new ones.
  std::vector<std::string> newReportKeyTable, newPeakReportKeyTable;
  bool arenaRedMarkEnable = false, peakArenaRedMarkEnable = false;
  void loadArenaRecordEvent(const Value& records);
  void peakRecordEvent(const Value& records);
  std::vector<int> newAchievementIds;
  Value spiritCampaignInfo;

  // The heroes that are busy elsewhere.
  void loadUsedPartners(Done done);
  std::vector<int> usedPartners;

 private:
  void onEconomy(const Value& economy, const Value& newFuncIDs);
  void riseWithExp(int64_t newExp, const Value& newFuncIDs);
  void riseWithCharge(int64_t newCharge);
  void beginDay(const Value& counters);
  void genOpenFuncMap();
  void openFunction(int funcID);
  void watchTime();
  void useItem(int mid, int item, int64_t count, Done done) {
    ask(mid, {{"item_id", item}, {"item_num", count}}).spend(item, count).then(std::move(done));
  }

  void bringUpToDate();
  Recovering energyNow();
  Recovering spiritEnergyNow();
  Recovering skillPointNow();
  Recovering invitationNow();
  Recovering treasureSPNow();
  Recovering crystalSummonNow();
  Recovering manaSummonNow();
  static CoolTime coolTime(const Recovering& recovering);
  static void dispatchFreeSummon();

  bool hasLogin_ = false;
  std::set<int> openFuncMap_;
  Backpack backpack_;
  std::map<std::string, std::string> abtestGroup_;
  LoadOnce backpackOnce_{*this, mid::LOAD_BACKPACK};
  bool summonInfoLoaded_ = false;
  int64_t crystalFreeSummon = 0, lastCrystalFreeSummon = 0;
  int64_t manaFreeSummon = 0, lastManaFreeSummon = 0;
  int manaFreeNum_ = 0;
  RedMark freeSummon_{*this, [this] { return hasFreeSummon(); }, dispatchFreeSummon};
};

// The one who plays here.
inline SelfPlayer& selfPlayer() { return model<SelfPlayer>(); }

// Whether the player's level and the stages won so far open a part of the game. isFuncOpen() is
// another question: what the server has opened.
bool isFunctionOpen(int funcID);

}  // namespace vyn
