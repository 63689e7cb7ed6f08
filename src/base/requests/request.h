#pragma once

#include <array>

#include "base/requests/ask.h"

namespace vyn {

// A request as a member of the model that offers it, with the names under which its arguments go
// out:
//
//   Request<int, int> exchange{*this, mid::GARDEN_EXCHANGE, {"idx", "num"}, grants};
//
//   garden_.exchange(row, 2, ifOk([this] { showGoods(); }));
//
// Any number of functions that complete it may follow the names. One takes the Ask, and the
// arguments too if it needs them; or it takes the reply of a success:
//
//   Request<int> sell{*this, mid::SELL_ITEM, {"item_id"},
//                     [](Ask& ask, int item) { ask.spend(item, 1); },
//                     [this](const Value& reply) { update(earned, reply["mana"]); }};
template <class... Arguments>
class Request {
 public:
  using Names = std::array<const char*, sizeof...(Arguments)>;

  template <class... Parts>
  Request(Object& asker, int mid, const Names& names, Parts... parts)
      : asker_(asker), mid_(mid), names_(names) {
    if constexpr (sizeof...(Parts) > 0) {
      complete_ = [parts...](Ask& ask, const Arguments&... arguments) {
        (add(ask, parts, arguments...), ...);
      };
    }
  }
  Request(const Request&) = delete;

  void operator()(Arguments... arguments, Done done = {}) const {
    Value params = Value::record();
    size_t place = 0;
    (params.set(names_[place++], Value(arguments)), ...);
    Ask ask(asker_, mid_, std::move(params));
    if (complete_) complete_(ask, arguments...);
    ask.then(std::move(done));
  }

 private:
  template <class Part>
  static void add(Ask& ask, const Part& part, const Arguments&... arguments) {
    if constexpr (std::is_invocable_v<Part, Ask&, const Arguments&...>) {
      part(ask, arguments...);
    } else if constexpr (std::is_invocable_v<Part, Ask&>) {
      part(ask);
    } else {
      ask.onOk(part);
    }
  }

  Object& asker_;
  int mid_;
  Names names_;
  std::function<void(Ask&, const Arguments&...)> complete_;
};

// For a request whose reply lists what the player gets as "awards".
inline void grants(Ask& ask) { ask.grant("awards"); }

}  // namespace vyn
