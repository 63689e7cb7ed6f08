#pragma once

#include "game/coop/rooms/team_fight_room.h"

namespace vyn {

// The boss of the week, whom the player fights alone or in a room of three for a rank, and the bets
// that are placed on the day before it comes.
class Illusion : public TeamFightRoom {
 public:
  Illusion();
  void onRegister() override;

  // -- The boss

  void loadIllusionInfos(Done done = {});
  void loadRedMark();  // what the home screen's red mark depends on
  void buyTimes(Done done = {});

  int id = 0;                 // of the boss; while it isn't open, of the one that comes next
  bool isOpen = false;        // it can be fought
  int times = 0, buyPre = 0;  // tries left, and bought today
  const int initTimes;        // free ones each day
  int64_t damage = 0;         // the best
  int rank = 0;
  Value rankList;          // the best players, each with its `hurt`
  int64_t changeTime = 0;  // when the boss opens, or leaves
  bool hasRoom = false;    // at the last load, the server had the player in a room

  // -- The room. Its record names the master and two mates; roomInfo and teamFightInfos follow it.

  enum RoomStatus { PREPARE, SELECT_HERO };
  void createHouse(const Value& params, Done done = {});
  void getRoomInfo(Done done = {});
  void enterRoom(int64_t roomID, Done done = {});
  // The results of these come as pushes.
  void prepareRoom(Done done = {});  // a mate is ready, or no longer; the master starts
  void setPartner(const Value& params, Done done = {});  // {partner_id, pos}
  void prepareFight(Done done = {});
  void cancelPrepareFight(Done done = {});
  void startTeamFight(Done done = {});
  void getReport(const Value& reportID, Done done = {});
  // {text, msgType}, to each of the others. `done` runs for each, with its place as `index`.
  void chatToFriend(const Value& data, Done done = {});

  void clear();
  void updateTeamInfo(const Value& record);
  const Value& getTeamInfo() const { return teamInfo_; }
  // While the player is in the room: opens the window of its status, or brings it up to date.
  void showRoom();

  // 1 for a member who is ready. The master, in place 1, has no such state for the others.
  int getPlayerStatus(int place) const;
  int getSelfStatus() const { return teamInfo_[selfPrefix() + "_status"].toInt(); }
  void updateSelfStatus();  // toggles it
  Value getSelfHeros() const { return ownSetup()["formation"].items(); }
  std::vector<int> getSelfHeroID() const;  // 0 for a free slot
  std::vector<int> getSelectHeros() const;
  // Places 2 to 6 of the team; with its owner's team_status and player_info.
  Value getHeroInfoByIndex(int place) const;
  std::vector<Seat> seats() const override;
  Levels invitableLevels() const override;

  // Of the last team fight: {rank, now_hurt, highest_hurt, pre_info}.
  const Value& getDamageResult() const { return damageResult_; }
  void setDamageResult(const Value& result) { damageResult_ = result ? result : Value::record(); }

  // -- Bets: gold on each of ten slots

  static constexpr size_t betSlots = 10;
  void getBetInfo(Done done = {});
  void setIllusionBet(Done done = {});  // sends what betPreSetInfo has more than betInfo
  bool checkHasBet() const;

  std::vector<int> betInfo = std::vector<int>(betSlots), betPreSetInfo = betInfo;
  bool hasBet = false;  // at any time of this run
  bool isBetOpen = false;

 private:
  void askForRoom(int mid, const Value& params, Done done);
  void applyRoom(const Value& record);
  void notice(const Value& record);
  void catchUp();
  void closeRoomWindows();
  void applyTries(const Value& reply);
  void applyBets(const Value& amounts);
  std::string selfPrefix() const;
  Value invitationFields() const override;
  void onExited(const Value& reply) override;

  Value teamInfo_ = Value::record(), damageResult_ = Value::record();
  bool isInRoom_ = false;   // the record outlasts the room
  int64_t leftRoomID_ = 0;  // its pushes may still be on their way
};

}  // namespace vyn
