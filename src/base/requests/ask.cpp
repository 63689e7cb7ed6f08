#include "base/requests/ask.h"

#include <algorithm>
#include <exception>

#include "engine/core/fence.h"

namespace vyn {
namespace {

std::function<void(int, int64_t)>& spendItem() {
  static std::function<void(int, int64_t)> spend = [](int item, int64_t) {
    throw Error("nobody keeps a bag from which item " + std::to_string(item) + " could be spent");
  };
  return spend;
}

}  // namespace

SpendItems::SpendItems(std::function<void(int, int64_t)> spend) { spendItem() = std::move(spend); }

void Done::operator()(int code, const Value& reply) const {
  if (Ref<Object> owner = tie_.owner()) tell_(code, reply);
}

Ask::Ask(Object& asker, int mid, Value params)
    : mid_(mid), params_(std::move(params)), exceptions_(std::uncaught_exceptions()) {
  plan_.asker = Tie(asker);
}

Ask::~Ask() {
  if (std::uncaught_exceptions() > exceptions_) return;  // the sentence was never finished
  fenced("sending a request", [&] {
    // Without a plan, a refusal isn't even shown.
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
  Ref<Object> alive = asker.owner();
  if (!alive) return;
  if (std::ranges::find(accepted, reply["error_code"].integer()) != accepted.end()) {
    code = error::OK;
  }
  if (code == error::OK) {
    // Whoever waits is told even if this fails.
    fenced("taking over a reply", [&] {
      for (auto [item, count] : spent) spendItem()(item, count);
      if (takeOver) takeOver(reply);
    });
  }
  if (when == Always || code == error::OK) done(code, reply);
}

Ask& Ask::onOk(std::function<void(const Value&)> takeOver) {
  plan_.takeOver = std::move(takeOver);
  return *this;
}

Ask& Ask::spend(int item, int64_t count) {
  plan_.spent.emplace_back(item, count);
  return *this;
}

Ask& Ask::accept(int errorCode) {
  plan_.accepted.push_back(errorCode);
  return *this;
}

Ask& Ask::then(Done done, When when) {
  plan_.done = std::move(done);
  plan_.when = when;
  return *this;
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
