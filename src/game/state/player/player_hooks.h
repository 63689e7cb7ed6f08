#pragma once

#include <functional>

#include "base/registered.h"
#include "engine/core/fence.h"
#include "engine/core/value.h"

// Hooks by which features react to what happens to the local player, so that SelfPlayer depends on
// none of them. A hook is in the feature's own .cpp:
//
//   static const Registered<OnRecharge> pass{{OnRecharge::Product, [](const Value& recharge) {
//     if (recharge["charge_id"] == passID()) model<BattlePass>().onCharge();
//   }}};
//
// Parts of the login, notices and broadcasts have OnPush (base/requests/push.h). For mere
// notifications there are events: NEW_DAY, NEW_FUNC_OPEN, PLAYER_LEVEL_UP, VIP_LEVEL_CHANGE,
// HERO_ADDED and BACKPACK_CHANGED.
namespace vyn {

// The player's whole record has come, with a login or later. SelfPlayer has read it; the heroes of
// a login follow.
struct OnPlayerRecord {
  std::function<void(const engine::Value& record)> action;
};

// Something was bought for real money.
struct OnRecharge {
  enum Order {
    Goods,       // are stored, and shown once the player is free
    Skin,        // goes from the bag to its hero
    Product,     // takes effect, such as a pass
    Totals,      // crystals, VIP level and cards are the new ones from here on
    Shop,        // what is on offer, and the windows that show it
    Activities,  // that count purchases
    Economy,     // all other money; ends with REFRESH_CHARGE_ACTIVITY
    Cards,       // their signs on the home screen
  } order;
  std::function<void(const engine::Value& recharge)> action;
};

// Several skills were trained at once, and the skill points are the new ones.
struct OnSkillsTrained {
  std::function<void(const engine::Value& reply)> action;
};

// An error in one doesn't keep the others from running.
template <class Hook>
void runHooks(const engine::Value& news) {
  for (const Hook& hook : Registered<Hook>::all()) {
    engine::fenced("a hook of the player", [&] { hook.action(news); });
  }
}

}  // namespace vyn
