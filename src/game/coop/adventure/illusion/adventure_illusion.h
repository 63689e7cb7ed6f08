#pragma once

#include "game/coop/rooms/team_fight_room.h"

namespace vyn {

// The room in which three players take on the boss of the adventure "illusion".
class AdventureIllusion : public TeamFightRoom {
 public:
  AdventureIllusion();

  void createTeamRoom(Done done = {});
  void joinRoom(int64_t roomID, Done done = {});
  // The results of these three come as pushes.
  void startChallenge(Done done = {});
  void pickTeamFight(Value pick, Done done = {});  // {partner_id, pos} or {pet_id}
  void prepareTeamFight(Done done = {});           // makes the player ready, or no longer so
  void teamFight(Done done = {});
  void getReport(const Value& reportID, Done done = {});

  int getIllusionRoomLev() const { return getPlayerInfoByID(getMasterID())["lev"].toInt(); }
  Levels invitableLevels() const override;
  // Of the last team fight.
  double getDamageResult() const { return damageResult_; }
  void setDamageResult(const Value& damage) { damageResult_ = damage.number(); }

  void handleResponse(const Value& push);
  // While the player is in the room: opens the window of its phase.
  void showRoom() const;

 private:
  enum class Phase { Outside, Gathering, Picking };

  void clear();
  void enter(const Value& reply);
  void onExited(const Value& reply) override;
  void updateTeamInfo(const Value& record) { update(roomInfo, record["room_info"]); }
  void onRoomChange(const Value& push);
  void closeRoom();
  Done closingLostRoom(Done done);
  Value invitationFields() const override;

  Phase phase_ = Phase::Outside;
  double damageResult_ = 0;
};

}  // namespace vyn
