#pragma once

#include "base/model.h"

namespace vyn {

// Somebody who plays: the one at this device, a friend, a member of the guild.
class Player : public BaseModel {
 public:
  int64_t playerID = 0;  // 0 until somebody has told it
  std::string playerName;
  int lev = 0;

  void onRegister() override;

  // Who this is, as any record of a player tells.
  virtual void populate(const Value& record);

  // Asks for what everybody may know about a player. The reply goes to `done`, and to the player
  // itself when it is this one.
  void load(Done done, int64_t playerID);
  virtual void onPlayerInfo(const Value& record);

 protected:
  bool isSomebodyElse(const Value& playerID) const;
};

}  // namespace vyn
