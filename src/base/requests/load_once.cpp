#include "base/requests/load_once.h"

#include "base/time/server_time.h"

namespace vyn {

bool LoadOnce::isLoaded() const {
  return loaded_ && !(validUntil_ && serverTime().getServerTime() >= *validUntil_);
}

void LoadOnce::load(Done done) {
  if (isLoaded()) return done();
  waiting_.push_back(std::move(done));
  if (asked_) return;
  asked_ = true;
  Ask(owner_, mid_)
      .onOk([this](const Value& reply) {
        if (takeOver_) takeOver_(reply);
      })
      .then({owner_, [this](int code, const Value& reply) { onReply(code, reply); }});
}

void LoadOnce::forget() {
  loaded_ = false;
  outdated_ = asked_;
}

void LoadOnce::onReply(int code, const Value& reply) {
  asked_ = false;
  loaded_ = !std::exchange(outdated_, false) && code == error::OK;
  for (const Done& done : std::exchange(waiting_, {})) done(code, reply);
}

}  // namespace vyn
