#pragma once

#include "game/battle/modes/battle_params.h"
#include "game/coop/rooms/room_windows.h"
#include "game/coop/rooms/team_fight_room.h"

namespace vyn {

// The team as the members put it together: everybody's picks stand on the ground, the player's own
// slots below. Its layout is windows/illusion/cooperation/show_team.
class TeamFightWindow : public RoomChatWindow {
 public:
  // For those who didn't start the fight: fetches its report and plays it.
  void teamFight(const Value& reportKey);
  // A report, its text, or a list whose first entry has that as its `content`. Only the first one
  // that comes is played.
  void playReport(const Value& report);

 protected:
  struct Ways {
    std::string pickWindow;    // opened with {index, isPet}
    std::string returnWindow;  // where the player is after the battle
    const char* leaveQuestion = "ILLUSION_TEAM_TIPS_8";
  };
  TeamFightWindow(TeamFightRoom& room, Ways ways) : room_(room), ways_(std::move(ways)) {}
  void willOpen(const Value& params) override;
  void showState() override;

  // The requests. The fight's reply has the `battle_report`, and the report's the `report`.
  virtual void askToPrepare(bool isReady, Done done) = 0;
  virtual void askToFight(Done done) = 0;
  virtual void askForReport(const Value& reportKey, Done done) = 0;
  virtual void askToLeave(Done done) { room_.exitRoom(done); }
  // campaignType and battleID of the replay.
  virtual BattleParams battleParams() const = 0;
  // Whether the player starts the fight.
  virtual bool isLeader() const { return room_.isSelfMaster(); }
  virtual bool checkCanPrepareFight() const;
  bool checkCanFight() const;

 private:
  // Where one pick of one member stands.
  struct Stand {
    int64_t playerID = 0;
    int position = 0;  // in the member's formation; 0 for the pet
    Ref<LayoutHost> cell = {};
    Ref<Unit> unit = {};
  };
  void addSlots(const TeamFightRoom::Seat& own);
  void addStands();
  Ref<Unit> pickOf(int64_t playerID, int position) const;
  void updateHeroList();
  void summon(Stand& stand);
  void touched(const Stand& stand, const Touch& touch);
  void showDetail(const Stand& stand);
  bool isSelfPrepared() const;

  TeamFightRoom& room_;
  const Ways ways_;
  std::vector<Stand> slots_, stands_;
  bool hasPlayed_ = false;
};

// The player's heroes or pets, of which one is picked for a slot. Its params are `index` and
// `isPet`, and its layout is windows/illusion/cooperation/select_hero.
class TeamPickWindow : public BaseWindow {
 protected:
  explicit TeamPickWindow(TeamFightRoom& room) : room_(room) {}
  void willOpen(const Value& params) override;
  void showState() override;

  // {partner_id, pos} or {pet_id}
  virtual void askToPick(Value pick, Done done) = 0;
  // One who can't is shown as taken.
  virtual bool checkCanSelect(const Unit& unit) const { return !room_.isHeroSelected(unit); }
  virtual const char* whyNot(const Unit&) const { return "ROOM_PICKED"; }  // the key of its mark
  // From 0 to 1, for one who carries wounds into the fight.
  virtual std::optional<double> lifeLeft(const Unit&) const { return {}; }
  virtual void clickAvatar(const Ref<Unit>& unit);
  int place() const { return index_; }  // that is picked for, from 1

 private:
  void refreshSelectedHeroClass(size_t tab);
  void showUnit(LayoutHost& cell, const Ref<Unit>& unit);

  TeamFightRoom& room_;
  int index_ = 0;
  std::vector<Ref<Unit>> units_;
};

}  // namespace vyn
