#include "game/battle/results/send_result.h"

#include <set>

#include "base/tables/translation.h"
#include "base/windows/loading_proxy.h"
#include "base/windows/window_manager.h"
#include "engine/core/fence.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/finish_battle.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr double secondsToCheer = 2;

void takeStep(Fight& fight, const std::function<void()>& step) {
  if (!fenced("a fight's result", step)) leaveAfterFailure(fight);
}

// Leaves a finished round once nothing has been requested or shown for `patience` seconds.
struct IdleWatchdog {
  static constexpr int patience = 12;  // seconds: more than a request without a sign can take

  explicit IdleWatchdog(Fight& fight) : fight(fight), round(fight.round()) {
    for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
      scenery.insert(window->name());
    }
    scenery.erase("loading");
  }

  void operator()() {
    if (fight.round() != round) return;
    auto isNew = [this](const Ref<BaseWindow>& window) {
      return !scenery.contains(window->name());
    };
    const bool goesOn = LoadingProxy::get().count() > 0 ||
                        std::ranges::any_of(WindowManager::get().windows(), isNew);
    idleSeconds = goesOn ? 0 : idleSeconds + 1;
    if (idleSeconds < patience) {
      fight.after(1, *this);
    } else {
      fight.leave();
    }
  }

  Fight& fight;
  int round, idleSeconds = 0;
  std::set<std::string> scenery{"toast"};
};

// A server that already has this result doesn't repeat the rewards.
bool lacksRewards(const Value& reply) { return reply.empty() || reply["error_code"].toInt() != 0; }

}  // namespace

void sendBattleResult(Fight& fight, bool exited) {
  const Ref<Fight> kept(&fight);
  const BattleMode& mode = fight.mode();
  const bool isReported = mode.result && (mode.endsReplays || !fight.isReplayReport());
  fight.after(1, IdleWatchdog(fight));
  takeStep(fight, [&] {
    if (isReported) return mode.result(fight, exited);
    arenaResult(fight, exited);
  });
  if (exited && isReported && mode.leavesEarly) fight.leave();
}

void sendHiddenResult(Fight& fight) {
  const Ref<Fight> kept(&fight);
  const BattleMode& mode = fight.mode();
  fight.after(1, IdleWatchdog(fight));
  takeStep(fight, [&] {
    if (mode.hiddenResult) return mode.hiddenResult(fight);
    fight.reportCreated();
  });
}

void sendStoryOperationLog(int point) {
  const int guideID = guideStep();
  const bool isBefore = point == 1;
  if (isBefore ? guideID == GuideStoryType::GUIDE_CAMPAIGN_RESULT
               : guideID < GuideStoryType::GUIDE_CAMPAIGN_END) {
    selfPlayer().sendOperationLog(isBefore ? StatID::ID_DIALOG10 : StatID::ID_DIALOG11);
  } else if (guideID == GuideStoryType::GUIDE_FIGHT_3_END) {
    selfPlayer().sendOperationLog(isBefore ? StatID::ID_FIGHT_3_4 : StatID::ID_FIGHT_3_5);
  }
}

// -- Requests

void submitResult(Fight& fight, int mid, Value request, ReplyStep recorded, ReplyStep failed) {
  Ask(fight, mid, std::move(request))
      .accept(battleConst::errorIdFightExist)
      .then(whenRecorded(fight, std::move(recorded), std::move(failed)));
}

Done whenRecorded(Fight& fight, ReplyStep recorded, ReplyStep failed) {
  return {fight, [fight = Ref<Fight>(&fight), recorded, failed](int code, const Value& reply) {
            const bool isRecorded = code == error::OK;
            if (isRecorded && lacksRewards(reply)) backend().markOutOfDate();
            if (isRecorded) fight->rewards.addCommon(reply);
            if (!isRecorded && reply["error_code"].toInt() != 0) {
              for (const auto& listener : Registered<RefusedResultListener>::all()) listener.hear();
            }
            const ReplyStep& step = isRecorded ? recorded : failed;
            if (step) {
              takeStep(*fight, [&] { step(reply); });
            } else {
              leaveAfterFailure(*fight);
            }
            if (!fight->hasHost()) fight->rewards.showRest();
          }};
}

void leaveAfterFailure(Fight& fight) {
  fight.after(secondsToCheer, [&fight] { fight.leave(); });
}

// -- Waiting

void finishAfter(Fight& fight, double seconds, std::function<void()> finish) {
  if (!finish) finish = [&fight] { finishBattle(fight); };
  if (!fight.hasHost()) return;
  if (const Value items = fight.rewards.take(FightRewards::Before); !items.empty()) {
    const Value labels =
        Value::list({tr("BATTLE_AWARD_ITEMS_TEXT1"), tr("BATTLE_AWARD_ITEMS_TEXT2"),
                     tr("BATTLE_AWARD_ITEMS_TEXT3")});
    return finishAfterWindow(fight, "battle_award_items", {{"items", items}, {"labels", labels}},
                             std::move(finish));
  }
  fight.after(seconds, [&fight, finish = std::move(finish)] { takeStep(fight, finish); });
}

void finishAfterWindow(Fight& fight, std::string_view name, Value params,
                       std::function<void()> finish) {
  if (!fight.hasHost()) return;
  const Ref<BaseWindow> window = openWindow(name, std::move(params));
  auto goOn = [&fight, finish = std::move(finish)] { finishAfter(fight, 1, finish); };
  if (!window || !WindowManager::get().isWindowOpen(name)) return goOn();
  window->events().listen(event::ALERT_AWARD_CLOSE, fight, [goOn](const Event&) { goOn(); });
}

void arenaResult(Fight& fight, bool exited) { finishAfter(fight, exited ? 0 : secondsToCheer); }

}  // namespace vyn
