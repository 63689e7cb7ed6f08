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
  // While it is set nothing can be changed. Clear it if the battle fails to start.
  bool battleBegan = false;

 protected:
  virtual void startBattle() {}
};

}  // namespace vyn
