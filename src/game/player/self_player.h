#pragma once

#include <set>

#include "game/player/player.h"
#include "game/player/player_record.h"
#include "game/player/recovering.h"

namespace vyn {

// The one who plays here, with all that this player has. The login's reply fills it, and every
// later reply keeps it current, before whoever asked hears of that reply.
class SelfPlayer : public Player, public PlayerRecord {
 public:
  void onRegister() override;
  // Whether a player's record has come since the game was started.
  bool hasLogin() const { return hasLogin_; }
  void onPlayerInfo(const Value& record) override;

  // -- Level and VIP level

  int64_t getExpLimit() const;  // all experience at which this level ends
  int getLevExpTotal() const;   // the experience between this level and the next
  int64_t getLevExp() const;    // what of it has been gained
  bool isMaxLev() const { return lev >= maxTeamLev; }
  int getExpMulti() const { return lev > 10 ? 3 : 1; }
  int getVipLimit() const;  // all that must have been paid for the next VIP level
  int64_t expTime = 0;      // until this second experience counts more

  // Tells the server what players press (FunctionClick).
  void sendFunctionClick(int clickID) { ask(mid::FUNCTION_CLICK, {{"click_id", clickID}}).quiet(); }
  // The amount of an EconomicType; 0 for any other.
  int64_t getEconomicItemNumByType(int type);

  // -- The open parts of the game (FunctionID), as the server has told

  bool isFuncOpen(int funcID) const { return openFuncMap.contains(funcID); }
  const std::set<int>& getOpenFuncMap() const { return openFuncMap; }
  std::set<int> openFuncMap;
  std::vector<int> newFunctions;  // those that opened last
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

  CoolTime getNextTreasureSPCoolTime() { return coolTime(treasureSPNow()); }
  int64_t treasureSP = 0, lastTreasureSP = 0;  // points to search for treasure
  int buyTreasureSPTimes = 0;

 private:
  void onEconomy(const Value& economy);
  void riseWithExp(int64_t newExp);
  void riseWithCharge(int64_t newCharge);
  void beginDay(const Value& counters);
  void genOpenFuncMap();

  void bringUpToDate();
  Recovering energyNow();
  Recovering spiritEnergyNow();
  Recovering skillPointNow();
  Recovering invitationNow();
  Recovering treasureSPNow();
  static CoolTime coolTime(const Recovering& recovering);

  bool hasLogin_ = false;
};

// The one who plays here.
inline SelfPlayer& selfPlayer() { return model<SelfPlayer>(); }

}  // namespace vyn
