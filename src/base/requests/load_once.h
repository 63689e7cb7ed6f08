#pragma once

#include <optional>

#include "base/requests/ask.h"

namespace vyn {

// Loads something when it is first needed; from then on load() calls back at once. A member of the
// model that keeps what was loaded:
//
//   LoadOnce trials{*this, mid::LOAD_TRIAL_INFOS, [this](const Value& reply) { ... }};
//
//   void loadTrialInfos(Done done) { trials.load(done); }
class LoadOnce {
 public:
  using TakeOver = std::function<void(const Value& reply)>;

  LoadOnce(Object& owner, int mid, TakeOver takeOver = {})
      : owner_(owner), mid_(mid), takeOver_(std::move(takeOver)) {}
  LoadOnce(const LoadOnce&) = delete;

  // Calls during a request share its reply. After a failure the next call sends a new one.
  void load(Done done = {});
  bool isLoaded() const;
  // For what arrived in another way, such as with the login.
  void setLoaded() { loaded_ = true; }
  // It has changed on the server: the next load() sends a request.
  void forget();
  // It is out of date when the server's clock shows this time.
  void keepUntil(int64_t serverTime) { validUntil_ = serverTime; }

 private:
  void onReply(int code, const Value& reply);

  Object& owner_;
  int mid_;
  TakeOver takeOver_;
  bool loaded_ = false, asked_ = false;
  bool outdated_ = false;  // changed during its request
  std::optional<int64_t> validUntil_;
  std::vector<Done> waiting_;
};

}  // namespace vyn
