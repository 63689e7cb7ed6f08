#pragma once

#include <functional>

#include "base/vyn.h"
#include "names/error.h"

namespace vyn {

// A callback for the end of something, with the code (OK or ERROR) and the reply. It isn't called
// once the owner is gone, so a window can pass itself and close at any time:
//
//   model<TicketShop>().buyTicket(3, {*this, [this] { showTickets(); }});
//
// A callback takes nothing, the reply, or the code and the reply. For separate callbacks on success
// and on failure use doneIfOk(), or in a window ifOk().
class Done {
 public:
  Done() = default;
  template <class Callback>
  Done(Object& owner, Callback callback)
      : tie_(owner), tell_([callback = std::move(callback)](int code, const Value& reply) mutable {
          call(callback, code, reply);
        }) {}

  void operator()(int code = error::OK, const Value& reply = {}) const {
    if (onlyIfOk_ && code != error::OK) return;
    if (Ref<Object> owner = tie_.owner()) tell_(code, reply);
  }
  explicit operator bool() const { return tell_ != nullptr; }
  // There is a callback, but its owner is gone.
  bool wasLeft() const { return tell_ && !tie_.holds(); }

  // The same, called only on success.
  Done onlyOk() const {
    Done done = *this;
    done.onlyIfOk_ = true;
    return done;
  }
  // The same, called after the owner has applied a successful reply:
  //
  //   void loadState(Done loaded) override {
  //     ranks.load(loaded.after(*this, [this](const Value& reply) { ranks_ = reply["list"]; }));
  //   }
  template <class TakeOver>
  Done after(Object& owner, TakeOver takeOver) const {
    return {owner, [takeOver, done = *this](int code, const Value& reply) mutable {
              if (code == error::OK) call(takeOver, code, reply);
              done(code, reply);
            }};
  }

  template <class Callback>
  static void call(Callback& callback, int code, const Value& reply) {
    if constexpr (std::is_invocable_v<Callback&, int, const Value&>) {
      callback(code, reply);
    } else if constexpr (std::is_invocable_v<Callback&, const Value&>) {
      callback(reply);
    } else {
      callback();
    }
  }

 private:
  Tie tie_;
  std::function<void(int, const Value&)> tell_;
  bool onlyIfOk_ = false;
};

// A Done with one callback for a success and one, if need be, for a failure. That can be another
// Done:
//
//   loadGuild(doneIfOk(*this, [this, done] { loadMembers(done); }, done));
template <class Ok, class Failed = void (*)()>
Done doneIfOk(
    Object& owner, Ok ok, Failed failed = [] {}) {
  return {owner, [ok, failed](int code, const Value& reply) mutable {
            if (code == error::OK) return Done::call(ok, code, reply);
            Done::call(failed, code, reply);
          }};
}

}  // namespace vyn
