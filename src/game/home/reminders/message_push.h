#pragma once

#include <map>

#include "base/data/config_table.h"
#include "base/models/model.h"

namespace vyn {

// What the device says for each kind of reminder. The kinds count from 1, without gaps.
struct MessagePushTable : ConfigTable {
  Column<std::string> name{this, "name"};  // of its switch; empty for what is never due
  Column<std::string> title{this, "title"}, tip{this, "tip"};
  MessagePushTable() { parse("message_push"); }
};
TABLE(MessagePushTable, messagePush)

// Has the device remind the player of what gets ready while the game is away: full energy, a team
// back from its search. The player switches each kind on or off, and the server keeps the choice.
// ServerTime::setNotificationDelay() knows when a kind is due.
class MessagePush : public BaseModel {
 public:
  void onRegister() override;

  void update(const std::vector<int>& enabledKinds);
  const std::map<int, int>& getState() const { return states_; }  // by kind: 1 on, 0 off
  void setState(int kind, int state, Done done = {});
  const std::string& title(int kind) const { return tables::messagePush->title(kind); }
  const std::string& tip(int kind) const { return tables::messagePush->tip(kind); }

  // All that are on, in place of those that the device has.
  void registerNotification();
  void unregisterNotification();
  void scheduleLocalNotification(int kind);  // unless it is never due, or now
  void unscheduleLocalNotification(int kind);

 private:
  std::map<int, int> states_;
};

}  // namespace vyn
