#include "game/heroes/growth/practice.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Practice)

static const Registered<OnPlayerRecord> watchPractice{{[](const Value&) { model<Practice>(); }}};

void Practice::onRegister() {
  registerEvent(event::LOGIN_RELOADED, [this](const Event&) { isStale_ = true; });
  serverTime().every(1, *this, [this] {
    if (WindowManager::get().isWindowOpen("main_scene_middle")) mark_.check();
  });
}

void Practice::tellOfPractice() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::PRACTICE}});
}

void Practice::getPracticeInfo(Done done) {
  if (practiceInfo && !isStale_) return done(error::OK, practiceInfo);
  ask(mid::GET_PRACTICE_INFO)
      .onOk([this](const Value& reply) {
        practiceInfo = reply;
        isStale_ = false;
      })
      .then(done.onlyOk());
}

Value unitIDParams(const Unit& unit) {
  if (unit.isPet()) return {{"pet_id", static_cast<const Pet&>(unit).getPetID()}};
  return {{"partner_id", static_cast<const Hero&>(unit).getHeroID()}};
}

int64_t Practice::secondsToFreeRound() const {
  return std::max<int64_t>(
      practiceInfo["last_time"].integer() + TimeGap - serverTime().getServerTime(), 0);
}

PracticeRound::Payment Practice::paymentOf(const PracticeRound& round) const {
  return round.payment(TimeGap - secondsToFreeRound(), itemCount(tables::misc->practiceTicketId));
}

void Practice::practise(const Ref<Unit>& unit, const PracticeRound& round, Done done) {
  const std::vector<int> locks(round.locks.begin(), round.locks.end());
  ask(mid::PRACTICE, unitIDParams(*unit).set("style", round.style).set("locks", locks))
      .spend([](const Value& reply) -> Value {
        return {{"item_id", tables::misc->practiceTicketId}, {"item_num", reply["tickets_used"]}};
      })
      .onOk([this](const Value& reply) {
        if (reply["info"]) practiceInfo = reply["info"];
        mark_.check();
      })
      .then(done);
}

std::vector<int> Practice::outcomeOf(const Unit& unit) const {
  const Value& waiting = practiceInfo["outcomes"];
  return waiting[placeOfOutcome(waiting, unitIDParams(unit))]["points"].integers();
}

void Practice::decide(const Ref<Unit>& unit, bool keep, Done done) {
  Ask(selfPlayer(), mid::PRACTICE_DECIDE, unitIDParams(*unit).set("keep", keep))
      .onOk([this, unit](const Value& reply) {
        Value& waiting = practiceInfo.edit("outcomes");
        waiting.remove(placeOfOutcome(waiting, unitIDParams(*unit)));
        if (reply["practice_attr"]) unit->updatePractice(reply["practice_attr"].integers());
      })
      .then(done);
}

bool Practice::checkHaveAwakenHero() {
  isHaveAwakenHero_ = isHaveAwakenHero_ ||
                      std::ranges::any_of(selfPlayer().getHeros(),
                                          [](const Ref<Hero>& hero) { return hero->isAwaken(); });
  return isHaveAwakenHero_;
}

bool Practice::checkPracticeRedMark() {
  if (!selfPlayer().isFuncOpen(FunctionID::ID_PRACTICE) || !checkHaveAwakenHero()) return false;
  if (!practiceInfo) askInBackground();
  return practiceInfo && secondsToFreeRound() == 0;
}

// The mark is checked every second: a server that is down must not be asked as often.
void Practice::askInBackground() {
  constexpr int pause = 60;
  const int64_t now = serverTime().getServerTime();
  if (now < nextQuestion_) return;
  nextQuestion_ = now + pause;
  ask(mid::GET_PRACTICE_INFO).quiet().noRetryPrompt().onOk([this](const Value& reply) {
    practiceInfo = reply;
  });
}

}  // namespace vyn
