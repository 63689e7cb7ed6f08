#pragma once

#include "game/activities/centre/event_model.h"
#include "names/FerrowBoxType.h"
#include "names/mid.h"

namespace vyn {

class Hero;
class Pet;

// The Road to the Old Lighthouse: a party walks from point to point and keeps its wounds, and at
// the end of the road stands the keeper's small house. road.h lists what the details hold.
class FerrowFestival : public EventModel {
 public:
  FerrowFestival();

  // -- The party

  const Value& getMemberInfos() const { return details()["member_infos"]; }
  // The heroes, at the strength that all have on this road, and their pet.
  std::vector<Ref<Hero>> getMemberHeros() const;
  Ref<Pet> getMemberPet() const;
  // The record of a hero in any of its forms; nothing for one who isn't in the party.
  const Value& getHeroStatus(int tableID) const;
  bool checkTeamHasAlive() const;
  // Who steps forward in a fight, as init_ids: chosen by the player, or else the first who haven't
  // fallen.
  std::vector<int> front() const;
  void setFront(std::vector<int> members);
  Value getFormation() const;  // {partner_ids, pet_id}
  // The life, 0 to 1, that the player last saw of each, by init_id: bars fall from there.
  std::map<int, double> seenLife;

  // {partner_ids, rent_partner_ids, pet_id, rent_pet_id}
  void setSelectTeam(const Value& team, Done done = {});
  void setExtraPartner(const Value& friends, Done done = {});  // the first two of them

  // -- At home

  Detail<int> energy{*this, "base_info.energy"};
  bool hasEnergyFor(int cost) const;              // also if it isn't known: the server decides then
  Detail<int> passes{*this, "base_info.passes"};  // how often the lighthouse was reached
  Detail<bool> checkIsPass{*this, "base_info.is_passed"};
  // The picture behind the road. The lamp burns once somebody has brought it oil.
  std::string coast() const { return checkIsPass() ? "lighthouse" : "lighthouse_dark"; }
  Detail<bool> hasLantern{*this, "base_info.is_vip"};
  Request<int> selectVip{*this, mid::FERROW_SELECT_VIP, {"is_vip"}, keeps(Kept{"", "base_info"})};
  void recoverEnergy(int type, int count, Done done = {});  // of EnergySource
  enum EnergySource { Sandwich = 1, Crystals };
  void startAdventure(Done done = {});
  void sweep(Done done = {});  // by a guide; the reply has her report

  // -- On the road

  bool isOnRoad() const;
  int point() const;
  Detail<int> getEventID{*this, "base_info.event_id"}, dialogue{*this, "base_info.dialog_id"};
  Detail<int> shells{*this, "base_info.shells"}, spies{*this, "base_info.spies", 1};
  Detail<int> getExtraPatnerNum{*this, "base_info.extra_partner_num"};
  int getSkillEffect() const { return skillEffect_; }  // whose skill has helped just now
  const Value& getMapPointByIndex(int point) const {
    return details()["map_info"]["points"][point - 1];
  }
  // At a danger: whether the party can get round it, whether it has lost the fight there, and
  // whether it has tried to get round.
  Detail<bool> isCanAvoid{*this, "base_info.is_avoid"},
      checkFightFail{*this, "base_info.fight_fail"};
  Detail<int> isTried{*this, "base_info.is_tried"};
  // How the last walk has ended; both are false from the next one on.
  bool checkIsComplete() const { return isComplete_; }
  bool checkIsFirstComplete() const { return isFirstComplete_; }
  const Value& getAwards() const { return details()["awards"]; }  // all that it has brought

  void getEvent(Done done = {});  // on to the next point
  void selectBranch(Done done = {});
  void selectDialog(int index, Done done = {});
  // `extra` has the formation if a fight follows; the reply then has its battle_info.
  void endCurDialog(int dialogue, int index, const Value& extra, Done done = {});
  void checkAvoidDamage(Done done = {});
  void avoidDamage(bool isAvoided, Done done = {});
  Request<> spy{*this, mid::FERROW_ADVENTURE_SPY, {}, keeps("base_info")};
  void skipAdventure(Done done = {});
  void resetAdventure(Done done = {});
  // {log: the stops of this walk, met: by event, what any walk has met}
  Request<> getAdventureLog{*this, mid::FERROW_ADVENTURE_LOG, {}};

  // Provisions are bought at a stall, and don't last beyond the walk.
  void buyShopItems(int item, int count, Done done = {});
  void useItem(int item, int member, Done done = {});

  // -- The small house (small_house.h)

  const Value& getLocalBossInfo() const { return details()["boss_info"]; }
  const Value& getLocalNoteInfo() const { return details()["note_info"]; }
  Detail<int> whiteChest{*this, "summon_info.white", FerrowBoxType::WHITE};
  Request<> getBossInfo{*this, mid::FERROW_GET_BOSS_INFO, {}, keeps(Kept{"", "boss_info"})};
  Request<> getRankList{*this, mid::FERROW_GET_RANK_LIST, {}};

  // Whether the next fight against the Lamp Eater costs a coil of rope.
  void setDeleteBossItem(bool deletes) { isDelectBossItem_ = deletes; }
  void fightBoss(const Value& told, Done done = {});
  // The boss's awards are shown back in the house, after a few words.
  bool checkShowBossAward() const { return !bossAward_.empty(); }
  void showBossAwards(Done done = {});

  Request<> getNoteInfo{*this, mid::FERROW_GET_NOTE_INFO, {}, keeps(Kept{"", "note_info"})};
  // Replaces the notes on the table.
  Request<> ramdomTask{*this, mid::FERROW_RAMDOM_TASK, {}, keeps(Kept{"", "note_info"})};
  Request<int> selectTask{
      *this, mid::FERROW_SELECT_TASK, {"cur_select"}, keeps(Kept{"", "note_info"})};
  void completeTask(const Value& told, Done done = {});

  void summon(int chest, bool tenTimes, Done done = {});
  void changeSummonType(int chest, Done done = {});

  void exchangeSkillBook(int notes, Done done = {});  // of somebody's skill, for lamp oil

 private:
  using TakeOver = std::function<void(const Value& reply)>;
  TakeOver keepsAll();   // the reply is the road's whole record: what it lacks is empty
  TakeOver keepsStep();  // the party's progress
  TakeOver listsAwards();

  int skillEffect_ = 0;
  bool isComplete_ = false, isFirstComplete_ = false;
  std::vector<int> front_;
  bool isDelectBossItem_ = false;
  Value bossAward_ = Value::list();
};

}  // namespace vyn
