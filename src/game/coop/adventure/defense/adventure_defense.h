#pragma once

#include <array>

#include "game/coop/rooms/team_room.h"

namespace vyn {

// The room of the adventure "defence": up to six players and three monsters, each of which one
// member at a time may fight. Its roomInfo also has the campaign_id, a row of the defence table.
class AdventureDefense : public TeamRoom {
 public:
  static constexpr int places = 6, positions = 3;

  struct Monster {
    int busyType = 0;  // of AdventureDefenseBusyType; 0 while it is free
    int64_t holderID = 0;
    std::string defeatedBy;  // a name; empty while it stands
    int challengeTimes = 0;  // the player's own
  };

  AdventureDefense();

  bool hasRoom() const { return !roomInfo.empty(); }
  int campaignID() const { return roomInfo["campaign_id"].toInt(); }
  // Positions count from 1.
  const Monster& monster(int pos) const { return monsters_.at(static_cast<size_t>(pos - 1)); }
  bool checkisBattle(int64_t playerID) const;
  bool checkDefenseisFinish() const;
  Levels invitableLevels() const override { return {10, 100}; }

  // {room_info, pos_statuses, monster_statuses, challenge_times}
  void updateDefenseTeamInfo(const Value& record);
  void clearDefenseTeamInfo();
  void addChallengeTimes(int pos) { ++monsters_.at(static_cast<size_t>(pos - 1)).challengeTimes; }

  void joinDefenseRoom(int64_t roomID, Done done = {});
  // prepareRoomFight() holds the monster for the player until one of the other two.
  void prepareRoomFight(int pos, Done done = {});
  void quitRoomFight(int pos, Done done = {});
  void fightRoomResult(Value params, Done done = {});
  // Frees what an interrupted try holds: called when the player is neither choosing nor fighting.
  void releaseHeldMonster();

  // Takes the room as the server has it after a restart or missed pushes. The record is empty when
  // the player is in none.
  void catchUp(const Value& record);
  // A guest has no other way back into the room.
  void showRoomToGuest() const;
  void handleDefenseResponse(const Value& push);
  static void closeDefenseWindow();

 private:
  Done closingLostRoom(Done done);
  void handleRoomChange(const Value& push);
  void endRoom();
  void dissolve();
  void announceMemberChanges(const std::vector<int64_t>& before);
  void updateDefensePosInfo(const Value& push);
  void applyPosStatus(int pos, const Value& status);
  void applyMonsterStatuses(const Value& names);
  Value invitationFields() const override;
  void onExited(const Value& reply) override;

  std::array<Monster, positions> monsters_;
};

}  // namespace vyn
