#include "base/requests/ask.h"

#include <algorithm>
#include <exception>

#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/registered.h"
#include "engine/core/fence.h"
#include "names/event.h"

namespace vyn {
namespace {

const PlayersGoods& goods() {
  const auto& registered = Registered<PlayersGoods>::all();
  if (registered.empty()) throw Error("no PlayersGoods is registered");
  return registered.front();
}

// Adds the entries of a list, or a single entry that came without a list.
void addRewards(Value& all, const Value& rewards) {
  if (rewards.has("item_num")) {
    all.add(rewards);
  } else {
    for (const Value& reward : rewards) all.add(reward);
  }
}

Value entryOf(int item, int64_t count) { return {{"item_id", item}, {"item_num", count}}; }

}  // namespace

Ask::Ask(Object& asker, int mid, Value params)
    : mid_(mid), params_(std::move(params)), exceptions_(std::uncaught_exceptions()) {
  plan_.asker = Tie(asker);
}

Ask::~Ask() {
  if (std::uncaught_exceptions() > exceptions_) return;  // the statement wasn't completed
  fenced("sending a request", [&] {
    if (!plan_.spent.empty() || !plan_.granted.empty()) plan_.player = Tie(goods().player());
    // Without a plan there is no callback, and the backend doesn't even show a refusal.
    Backend::Callback callback;
    if (!plan_.isEmpty()) {
      callback = [plan = std::move(plan_)](int code, const Value& reply, const Value&) {
        plan.carryOut(code, reply);
      };
    }
    backend().request(mid_, std::move(params_), std::move(callback), std::move(userdata_),
                      noRetryPrompt_, !quiet_);
  });
}

void Ask::Plan::carryOut(int code, const Value& reply) const {
  if (isInTable(accepted, reply["error_code"].integer())) {
    code = error::OK;
  }
  if (code != error::OK || !player.holds()) return tell(code, reply);  // or nothing to book
  Value shown = Value::list();
  // The callback is called even if this fails.
  fenced("booking the costs and rewards of a reply", [&] {
    for (const auto& one : spent) {
      Value gone = Value::list();
      addRewards(gone, one(reply));
      goods().spend(gone);
    }
    for (const Granted& one : granted) {
      Value rewards = Value::list();
      addRewards(rewards, one.rewards(reply));
      goods().credit(rewards);
      const bool isForCaller = one.show == Show::ByCaller && asker.holds() && !done.wasLeft();
      if (!isForCaller && one.show != Show::Nobody) addRewards(shown, rewards);
    }
  });
  tell(code, reply);
  if (!shown.empty()) goods().show(shown);
}

void Ask::Plan::tell(int code, const Value& reply) const {
  Ref<Object> alive = asker.owner();
  if (!alive) return;
  if (code == error::OK && takeOver) fenced("taking over a reply", [&] { takeOver(reply); });
  done(code, reply);  // this, too, may change a hero
  if (code == error::OK && alive == &goods().player()) dispatchEvent(event::OWN_RECORD_CHANGED);
}

Ask& Ask::onOk(std::function<void(const Value&)> takeOver) {
  if (plan_.takeOver) {
    takeOver = [first = std::move(plan_.takeOver), next = std::move(takeOver)](const Value& reply) {
      first(reply);
      next(reply);
    };
  }
  plan_.takeOver = std::move(takeOver);
  return *this;
}

Ask& Ask::spend(int item, int64_t count) {
  return spend([entry = entryOf(item, count)](auto&) { return entry; });
}

Ask& Ask::spend(std::function<Value(const Value&)> goods) {
  plan_.spent.push_back(std::move(goods));
  return *this;
}

Ask& Ask::grant(std::string field, Show show) {
  return grant([field = std::move(field)](const Value& reply) { return reply[field]; }, show);
}

Ask& Ask::grant(std::function<Value(const Value&)> rewards, Show show) {
  plan_.granted.push_back({std::move(rewards), show});
  return *this;
}

Ask& Ask::grant(int item, int64_t count, Show show) {
  return grant([entry = entryOf(item, count)](auto&) { return entry; }, show);
}

Ask& Ask::accept(int errorCode) {
  plan_.accepted.push_back(errorCode);
  return *this;
}

Ask& Ask::then(Done done) {
  plan_.done = std::move(done);
  return *this;
}

Ask& Ask::thenOrQuietly(Done done) {
  if (!done) quiet().noRetryPrompt();
  return then(std::move(done));
}

Ask& Ask::quiet(bool quiet) {
  quiet_ = quiet;
  return *this;
}

Ask& Ask::noRetryPrompt() {
  noRetryPrompt_ = true;
  return *this;
}

Ask& Ask::userdata(Value userdata) {
  userdata_ = std::move(userdata);
  return *this;
}

}  // namespace vyn
