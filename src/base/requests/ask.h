#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "base/requests/backend.h"
#include "base/requests/done.h"

namespace vyn {

// Who shows what a request has brought.
enum class Show {
  AtOnce,    // one list after the other, in front of what the caller has opened
  ByCaller,  // a window that reveals it; if that has closed by then, it is shown anyway
  Nobody,    // the player knows
};

// One request, put together as a sentence and sent at its end:
//
//   ask(mid::SELL_ITEM, {{"item_id", id}})
//       .spend(id, 1)
//       .grant("awards")
//       .onOk([this](const Value& reply) { earned = reply["mana"].integer(); })
//       .then(done);
//
// Models say ask(...), others Ask(*this, ...). What it costs and brings reaches the player's bag
// even when the asker is gone; the rest of the reply is then dropped. A model is updated on success
// even when the window that asked has closed.
class Ask {
 public:
  Ask(Object& asker, int mid, Value params = {});
  Ask(const Ask&) = delete;
  ~Ask();

  // What a success changes.
  Ask& onOk(std::function<void(const Value& reply)> takeOver);
  // Leaves the player's bag on success, before anything else changes.
  Ask& spend(int item, int64_t count);
  // The same where only the reply tells what was spent.
  Ask& spend(std::function<Value(const Value& reply)> goods);
  // Adds what this field of the reply lists to the player's bag on success, right after spend(). An
  // entry is a table_id or item_id with an item_num, the record of a new hero (is_partner) or one
  // of spirit equipment. Money isn't listed: it comes with every reply by itself.
  Ask& grant(std::string field, Show show = Show::AtOnce);
  // The same for rewards that lie deeper, or in pieces.
  Ask& grant(std::function<Value(const Value& reply)> rewards, Show show = Show::AtOnce);
  // A fixed number of an item, where the reply needn't list it.
  Ask& grant(int item, int64_t count, Show show = Show::Nobody);
  // A refusal with this code counts as a success.
  Ask& accept(int errorCode);
  // Called at the end; then(done.onlyOk()) isn't called on failure.
  Ask& then(Done done);
  // The same for what the game also loads by itself: with an empty `done` there is no loading sign,
  // and getting no answer is a failure at once.
  Ask& thenOrQuietly(Done done);
  // Without the loading sign.
  Ask& quiet(bool quiet = true);
  // Getting no answer is a failure at once.
  Ask& noRetryPrompt();
  // Is passed on with the event of the reply.
  Ask& userdata(Value userdata);

 private:
  // What happens with the reply.
  struct Granted {
    std::function<Value(const Value&)> rewards;
    Show show;
  };
  struct Plan {
    Tie asker, player;
    std::vector<std::function<Value(const Value&)>> spent;
    std::vector<Granted> granted;
    std::vector<int> accepted;
    std::function<void(const Value&)> takeOver;
    Done done;

    bool isEmpty() const { return spent.empty() && granted.empty() && !takeOver && !done; }
    void carryOut(int code, const Value& reply) const;
    void tell(int code, const Value& reply) const;
  };

  int mid_;
  Value params_, userdata_;
  bool quiet_ = false, noRetryPrompt_ = false;
  Plan plan_;
  int exceptions_;  // in flight when this was created
};

// Takes a reply's field over where it is there; else the old value stays:
//   update(leftTime, reply["left_time"]);
template <class T>
void update(T& member, const Value& field) {
  if (field.isNothing()) return;
  if constexpr (std::is_same_v<T, Value>) {
    member = field;
  } else if constexpr (std::is_same_v<T, std::string>) {
    member = field.text();
  } else if constexpr (std::is_same_v<T, std::vector<int>>) {
    member = field.integers();
  } else if constexpr (std::is_same_v<T, std::vector<std::string>>) {
    member = field.texts();
  } else if constexpr (std::is_same_v<T, bool>) {
    member = field.number() != 0;
  } else if constexpr (std::is_floating_point_v<T>) {
    member = field.number();
  } else if constexpr (sizeof(T) <= sizeof(int)) {
    member = static_cast<T>(field.toInt());
  } else {
    constexpr int64_t max = int64_t{1} << 53;  // leaves room for sums and products
    member = static_cast<T>(std::clamp(field.integer(), -max, max));
  }
}

// How requests change what the player has. Registered once, by the model that keeps it.
struct PlayersGoods {
  std::function<Object&()> player;  // a reply changes nothing for a later player
  std::function<void(const Value&rewards)> spend, credit, show;
};

}  // namespace vyn
