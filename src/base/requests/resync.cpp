#include "base/requests/resync.h"

#include "base/requests/backend.h"
#include "base/requests/loading.h"
#include "engine/core/singleton.h"

namespace vyn {

Resync& resync() { return singleton<Resync>(); }

void Resync::markOutOfDate(bool isWaitedFor) {
  if (backend().token_.isNothing()) return;  // the first login will bring everything
  if (isUnderWay()) {
    state_ = State::Overtaken;
  } else if (state_ != State::Pausing || isWaitedFor) {
    state_ = State::Due;
    isWaitedFor_ |= isWaitedFor;
  }
}

void Resync::proceed() {
  if (state_ != State::Due || !backend().isIdle()) return;
  state_ = State::UnderWay;
  pauseTimer_.cancel();
  if (isWaitedFor_) loading().add(1.5);
  backend().askForLogin([this, number = ++asked_](const Value& login) {
    if (number == asked_) onReply(login);
  });
}

void Resync::onReply(const Value& login) {
  if (std::exchange(isWaitedFor_, false)) loading().remove();
  if (login) {
    pause_ = shortestPause;
    backend().applyLogin(login);
    state_ = state_ == State::Overtaken ? State::Due : State::InStep;
  } else {
    state_ = State::Pausing;
    pauseTimer_ = scheduler().once(pause_, *this, [this] {
      state_ = State::Due;
      proceed();
    });
    pause_ = std::min(2 * pause_, longestPause);
  }
  sendHeld();
  proceed();
}

void Resync::sendOrHold(bool isWaitedFor, std::function<void()> send) {
  const bool isOutage = pause_ > shortestPause;
  if (isWaitedFor && isOutage && isUnderWay()) putOff();
  if (isUnderWay()) return held_.push_back(std::move(send));
  send();
}

// During an outage the player doesn't wait for another login that will probably fail.
void Resync::putOff() {
  if (isWaitedFor_) loading().remove();
  ++asked_;
  state_ = State::Due;
  sendHeld();
}

void Resync::sendHeld() {
  for (const auto& send : std::exchange(held_, {})) send();
}

void Resync::endOutage() {
  pause_ = shortestPause;
  if (state_ == State::Pausing) state_ = State::Due;
}

}  // namespace vyn
