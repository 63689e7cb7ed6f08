#pragma once

#include "base/data/config_table.h"
#include "base/models/model.h"

namespace vyn {

// What inviting others brings.
struct InviteMissionTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"}, desc{this, "desc"};
  Column<int> type{this, "type"}, diamond{this, "diamond"};
  Column<std::vector<int>> condition{this, "task_num"};  // how many players, and of which level
  InviteMissionTable() { parse("invitation_mission"); }
};
TABLE(InviteMissionTable, inviteMission)

// The player's invite code, those who came with it, and who invited the player.
class InviteFriends : public BaseModel {
 public:
  void onRegister() override;

  void loadInviteInfos(Done done = {});
  void getMissionReward(const Value& params, Done done = {});  // {table_id}
  void onLoadInviteInfos_(const Value& reply);

  bool isInviteRedMarkShow() const;
  const Value& getInviteMissions() const { return inviteMissions; }
  const Value& getInviteFriends() const { return inviteFriends; }
  const std::string& getInviteCode() const { return inviteCode; }
  int64_t getInvitorID() const { return invitorId; }  // 0 for nobody
  const std::string& getInvitorName() const { return invitorName; }
  void setInvitorId(int64_t id) { invitorId = id; }
  void setInvitorName(std::string name) { invitorName = std::move(name); }

 private:
  void applyMissions(const Value& infos);

  Value inviteMissions = Value::list(), inviteFriends = Value::list();
  std::string inviteCode, invitorName;
  int64_t invitorId = 0;
};

}  // namespace vyn
