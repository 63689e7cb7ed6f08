#pragma once

#include <set>

#include "game/state/backpack/own_items.h"
#include "game/state/hero/own_heroes.h"
#include "game/state/player/player_record.h"
#include "game/state/player/regenerating_resource.h"

namespace vyn {

// The local player, with what all features need: money, level, heroes and the bag. The login's
// reply fills it, and every later reply updates it before the request's callback is called. State
// that only one feature uses belongs to that feature: see player_hooks.h.
class SelfPlayer : public OwnHeroes, public OwnItems, public PlayerRecord {
 public:
  SelfPlayer() : OwnItems(static_cast<Object&>(*this)) {}
  void onRegister() override;
  // Requests a session. The reply brings the initial data of all models.
  void logIn(const Value& params, Done done);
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
  // The same for rewards that the server pushes: they are shown once the player is free.
  void handlePushedRewards(const Value& awards);
  // The same for screens that show the rewards themselves. Returns the entries that are heroes.
  Value handleRewardsWithoutShow(const Value& awards, const Value& spiritAwards = {});
  // Only shows what the player has already.
  void showRewards(const Value& awards, Done done = {}, const Value& spiritAwards = {});
  void showPurchase(const Value& goods);
  // What a fight brings: experience for heroes, and one thing that was dropped.
  void addBattleAward(const Value& award);

  // Takes over the money, the VIP level and the cards from a purchase.
  void applyTotals(const Value& recharge);

  // -- How others see the player

  // The face's picture. A temporary one is taken off when its time is over.
  int64_t getMyCurrentAvatarID();
  void editName(const Value& params, Done done = {});  // {player_name}
  void changeTitleInfo(const Value& title) { titleInfo = title; }
  void searchPlayer(const Value& params, Done done);  // {msg}: an id or a name; the reply is a list

  // -- What the player's progress adds to all heroes

  void updateConquerLev(int level = 0);  // in the loop that was set before
  void updateConquerLoopID(int id = 1) { conquerLoopID = id; }
  void updateBookShelfLev(int level);

  // -- Level and VIP level

  int64_t getExpLimit() const;  // all experience at which this level ends
  int getLevExpTotal() const;   // the experience between this level and the next
  int64_t getLevExp() const;    // what of it has been gained
  bool isMaxLev() const;        // as far as the server allows and the table reaches
  int getExpMulti() const;
  int getVipLimit() const;  // all that must have been paid for the next VIP level
  int64_t expTime = 0;      // until this time, experience counts more

  // -- Small requests

  // Reports to the server what players press (FunctionClick).
  void sendFunctionClick(int clickID);
  // Reports how far they get, step by step (StatID).
  void sendOperationLog(int operationID);
  // Synchronises the clock with the server's.
  void getServerTime();
  // The player's group in a trial, by its unique_key in the table abtest. "A" until the server
  // sends another one.
  const std::string& getAbtestGroupByKey(const std::string& key);
  // A guide of guide_function was played or skipped.
  void setPlayerGuideFunction(int guide);
  // The step of guide_new at which an interrupted guide goes on.
  void setPlayerReturnID(int step);
  // The amount of an EconomicType; 0 for any other.
  int64_t getEconomicItemNumByType(int type);

  // -- The open parts of the game (FunctionID), as sent by the server

  bool isFuncOpen(int funcID) const { return openFuncMap_.contains(funcID); }
  const std::set<int>& getOpenFuncMap() const { return openFuncMap_; }
  void onNewFuncOpen(const std::vector<int>& ids);

  // -- What regenerates over time. These getters bring it up to date first.

  int64_t getEnergy() { return energyNow().amount(); }
  int64_t getEnergyLimit() const;
  // In server time; 0 when it is full.
  int64_t getNextEnergyIncrTime() { return energyNow().nextTime(); }
  CoolTime getNextEnergyCoolTime() { return energyNow().coolTime(); }
  int64_t getTotalEnergyCoolTime() { return energyNow().secondsToFull(); }

  int64_t getSpiritEnergy() { return spiritEnergyNow().amount(); }
  int64_t getSpiritEnergyLimit() const;
  CoolTime getNextSpiritEnergyCoolTime() { return spiritEnergyNow().coolTime(); }
  int64_t getTotalSpiritEnergyCoolTime() { return spiritEnergyNow().secondsToFull(); }

  int64_t getSkillPoint() { return skillPointNow().amount(); }
  int64_t getSkillPointLimit() const;
  int64_t getNextSkillRecoverDuration() { return skillPointNow().secondsToNext(); }
  int64_t getTotalSkillRecoverTime() { return skillPointNow().secondsToFull(); }
  void skillPointDecr();
  void updateLastSkillPoint(int64_t time);

  int64_t getInvitation() { return invitationNow().amount(); }
  int64_t getInvitationLimit() const { return maxInvitation; }
  int64_t getNextInvitationIncrTime() { return invitationNow().nextTime(); }

 private:
  void onEconomy(const Value& economy, const Value& newFuncIDs);
  void applyExp(int64_t newExp, const Value& newFuncIDs);
  void applyCharge(int64_t newCharge);
  void beginDay(const Value& counters);
  void genOpenFuncMap();
  void openFunction(int funcID);
  void setNotificationDelays();

  void bringUpToDate();
  RegeneratingResource energyNow();
  RegeneratingResource spiritEnergyNow();
  RegeneratingResource skillPointNow();
  RegeneratingResource invitationNow();

  bool hasLogin_ = false;
  std::set<int> openFuncMap_;
  std::map<std::string, std::string> abtestGroup_;
};

// The local player.
inline SelfPlayer& selfPlayer() { return model<SelfPlayer>(); }

// Whether the player's level and the stages won so far open a part of the game. isFuncOpen() is
// another question: what the server has opened.
bool isFunctionOpen(int funcID);

}  // namespace vyn
