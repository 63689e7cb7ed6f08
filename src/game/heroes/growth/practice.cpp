#include "game/heroes/growth/practice.h"

#include "base/names/constants.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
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
  serverTime().every(1, *this, [this] {
    if (WindowManager::get().isWindowOpen("main_scene_middle")) mark_.check();
  });
}

void Practice::tellOfPractice() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::PRACTICE}});
}

void Practice::getPracticeInfo(Done done) {
  if (practiceInfo) return done(error::OK, practiceInfo);
  ask(mid::GET_PRACTICE_INFO)
      .onOk([this](const Value& reply) { practiceInfo = reply; })
      .then(done, Ask::OnlyOk);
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
  return practiceInfo &&
         practiceInfo["last_time"].integer() + TimeGap <= serverTime().getServerTime();
}

// The mark is looked at every second: a server that is away must not be asked as often.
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
