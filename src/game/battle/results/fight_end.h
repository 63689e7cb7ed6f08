#pragma once

#include "base/requests/ask.h"
#include "game/battle/modes/battle_mode.h"

// The end of a fight as a set of options: what is reported to the server, and what follows once it
// has accepted that. An event registers its own fights with it, from its own folder:
//
//   const Registered<BattleMode> nightBoss{makeBattleMode(
//       {.types = {CampaignType::ALL_NIGHT_BOSS},
//        .mid = mid::POLAR_NIGHT_BOSS_FIGHT_RESULT,
//        .report = bossReport,
//        .finish = [](Fight& fight, Value reply, const Value& told) {
//          finishAllNightBoss(fight, reply.set("now_hurt", told["damage"]));
//        }})};
//
// A fight that needs more than this is a BattleMode of its own, made of the steps in send_result.h.
namespace vyn {

struct FightEnd {
  std::vector<int> types;

  // -- The report. Without a `mid` and a `send` it isn't sent, and `finish` is called anyway.
  int mid = 0;
  std::function<void(const Value& told, Done done)> send = {};  // through the event's model
  std::function<Value(const Fight& fight)> report = {};         // {star} without one
  bool reportsOnlyWins = false;                                 // a loss only calls `finish`
  bool reportsExits = true;  // leaving the fight is reported too, and shows how it ended

  // -- What follows
  // Adds to fight.rewards what the reply brings, also after an exit. Without one, adds its
  // `awards`, to be shown in front of the end window.
  std::function<void(FightRewards& rewards, const Value& reply)> addRewards = {};
  double finishDelay = 2;  // seconds until `finish`
  // Without it, finishBattle() is called. `told` is the report.
  std::function<void(Fight& fight, Value reply, const Value& told)> finish = {};
  // After a refusal or no answer; the reply is empty when no answer came. Without it, the player is
  // told why, and the scene is left.
  std::function<void(Fight& fight, const Value& reply)> failed = {};
  bool endsReplays = false;  // as in BattleMode
};
BattleMode makeBattleMode(FightEnd end);

// {damage, formation, pet_id} of a fight against a boss, and who was hired for it.
Value bossReport(const Fight& fight);

}  // namespace vyn
