#include "game/battle/results/finish_battle.h"

#include "base/models/events.h"
#include "base/names/window_names.h"
#include "base/windows/scenes.h"
#include "base/windows/window_manager.h"
#include "game/battle/results/end_traits.h"
#include "game/home/restore.h"
#include "names/event.h"

namespace vyn {
namespace {

// What the replay button starts. It doesn't give rewards again.
Value paramsOfReplay(const Fight& fight) {
  Value params = fight.allParams;
  if (params.empty()) return params;
  for (const char* key : {"awards", "memories_awards", "twoYearsAwards", "cancleMusic"}) {
    params.remove(key);
  }
  return params.set("is_replay", true);
}

Value commonParams(const Fight& fight, bool playerIsA = true) {
  Value params = fighterLists(fight, playerIsA);
  params.set("star", fight.getBattleStar()).set("allParams", paramsOfReplay(fight));
  return params.set("campaignID", fight.campaignID()).set("campaignType", fight.campaignType());
}

EndWindow loseWindow(const Fight& fight) {
  const bool isTimeOut =
      fight.battle().isTimeOut() && !endTraitsOf(fight.campaignType()).hidesTimeOut;
  Value params = commonParams(fight);
  params.set("is_timeout", isTimeOut).set("location", fight.params["location"]);
  params.set("isWatched", fight.isReplay());
  const Value told = fight.rewards.params();
  params.set("hint", told["hint"]).set("reason", told["reason"]);
  return {std::string(WindowName::battleLoseWnd), params};
}

// The new scene takes the place of this one, so home doesn't come back in between, and keeps the
// windows that it is going to open again.
void watchAgain(Fight& fight, const BattleParams& params) {
  if (!fight.hasHost()) return;
  fight.setHost(nullptr);
  WindowManager::get().closeAllWindows();
  director().replaceScene(makeScene("BattleCreate", params));
}

// Closes "battle_lose" or "battle_win", whichever is open.
void closeBattleEndWindow(std::function<void()> closed) {
  const bool isLost = WindowManager::get().isWindowOpen(WindowName::battleLoseWnd);
  closeWindow(isLost ? WindowName::battleLoseWnd : WindowName::battleWinWnd,
              {.closed = std::move(closed)});
  dispatchEvent(event::UPDATE_STONE_EQUIP_CAMPAIGN, {{"params", Value::record()}});
}

void leaveEndWindow(Fight& fight, const EndWindow& window, const Event& event) {
  const Value replay = event["replay"];
  const int advice = event["click_id"].toInt();
  closeBattleEndWindow([fight = Ref<Fight>(&fight), onLeave = window.onLeave, replay, advice] {
    if (replay) return watchAgain(*fight, replay);
    if (onLeave) return onLeave(*fight);
    if (!fight->isHidden()) battleReturn().battleBackEnterWindow = advice;
    fight->leave();
  });
}

}  // namespace

void finishBattle(Fight& fight) {
  const bool isWon = fight.getBattleStar() > 0 || endTraitsOf(fight.campaignType()).isAlwaysWon;
  openEndWindow(fight, isWon ? winWindow(fight) : loseWindow(fight));
}

EndWindow winWindow(const Fight& fight) {
  Value params = commonParams(fight);
  const Value won = fight.rewards.params();
  for (const auto& [name, value] : won.fields()) params.set(name, value);
  params.set("location", fight.params["location"]);
  return {std::string(WindowName::battleWinWnd), params};
}

void openEndWindow(Fight& fight, EndWindow end) {
  if (!fight.hasHost()) return fight.rewards.showRest();

  if (end.onLeave) end.params.set("goesOn", end.hasNext);
  fight.clearStage();
  const Ref<BaseWindow> window = openWindow(end.name, std::exchange(end.params, {}));
  if (!window || !WindowManager::get().isWindowOpen(end.name)) return fight.leave();
  if (!end.hasNext) {
    // All windows but that of a loss show what was won.
    if (end.name != WindowName::battleLoseWnd) fight.rewards.take(FightRewards::InWindow);
    fight.rewards.showRest();
  }
  auto isLeft = std::make_shared<bool>(false);
  for (int name : {event::BATTLE_END_BACK_TO_MAIN, event::BATTLE_END_WATCH_REGION_REPLAY}) {
    window->events().listen(name, fight, [&fight, end, isLeft](const Event& event) {
      if (!std::exchange(*isLeft, true)) leaveEndWindow(fight, end, event);
    });
  }
}

Value fighterLists(const Fight& fight, bool playerIsA) {
  const int own = playerIsA ? TeamType::A : TeamType::B;
  const int other = playerIsA ? TeamType::B : TeamType::A;
  return {{"fighterA", fight.fighters(own, summonMonsterType::None)},
          {"fighterB", fight.fighters(other, summonMonsterType::None)},
          {"petA", fight.fighters(own, summonMonsterType::Pet)},
          {"petB", fight.fighters(other, summonMonsterType::Pet)}};
}

EndWindow roundWindow(const Fight& fight, bool playerIsA) {
  const bool isWon = (fight.getBattleStar() > 0) == playerIsA;
  return {
      std::string(isWon ? WindowName::battleWinWnd : WindowName::battleLoseWnd),
      commonParams(fight, playerIsA).set("favorDegreeUp", fight.rewards.params()["favorDegreeUp"])};
}

void finishSuperArena(Fight& fight, bool hasNext, std::function<void()> nextRound) {
  EndWindow window = roundWindow(fight);
  window.params.set("location", fight.params["location"]);
  window.params.set("is_timeout", fight.battle().isTimeOut());
  window.params.set("roundResults", Value(fight.roundStars()).add(fight.getBattleStar()));
  window.hasNext = hasNext;
  window.onLeave = [hasNext, nextRound = std::move(nextRound)](Fight& left) {
    if (!hasNext) return left.leave();
    if (nextRound) nextRound();
    left.nextRound();
  };
  openEndWindow(fight, std::move(window));
}

}  // namespace vyn
