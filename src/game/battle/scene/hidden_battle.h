#pragma once

#include "game/battle/modes/fight.h"

namespace vyn {

// Plays a battle without showing it, several seconds of it per frame, for its report and its stars.
// Then its mode sends the result, and BATTLE_REPORT_CREATE says that it can be shown:
//
//   Ref<BattleCreateReport> hidden = make<BattleCreateReport>(params);
//   addChild(hidden);
//   listen(event::BATTLE_REPORT_CREATE, *this, [=](const Value&) {
//     pushBattleScene(*replayParams(hidden->fight().report(), params));
//   });
//   hidden->run();
//
// It stops when it is destroyed.
class BattleCreateReport : public Node, private FightHost {
 public:
  explicit BattleCreateReport(BattleParams params);
  ~BattleCreateReport() override;

  void run();
  Fight& fight() const { return *fight_; }
  std::string writeReport() const { return fight_->writeReport(); }
  int getBattleStar() const { return fight_->getBattleStar(); }

 private:
  Node& node() override { return *this; }
  void startBattle() override;
  void pauseBattle() override { handler_.cancel(); }
  void beginRound() override { startBattle(); }
  void clearStage() override {}
  void leave(std::function<void()> left) override;

  void mainLoop();
  void updateLibraryFormations();

  Ref<Fight> fight_;
  Timer handler_;
};

}  // namespace vyn
