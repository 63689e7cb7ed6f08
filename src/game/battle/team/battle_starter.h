#pragma once

namespace vyn {

// A window from which a battle starts, as "confirm_rent" knows it.
class BattleStarter {
 public:
  virtual ~BattleStarter() = default;
  // Starts the battle, unless it has begun already.
  void beginBattle() {
    if (battleBegan) return;
    battleBegan = true;
    startBattle();
  }
  // While it is set nothing can be changed. Whoever fails to start the battle clears it.
  bool battleBegan = false;

 protected:
  virtual void startBattle() {}
};

}  // namespace vyn
