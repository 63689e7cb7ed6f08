#pragma once

#include "base/requests/ask.h"

namespace vyn {

// What ifOk() is for windows, for models and all others: a Done that only hears of a success. The
// callback may take the reply.
//
//   loadMailList(params, doneIfOk(*this, [this] { tellOfList(); }));
template <class Ok>
Done doneIfOk(Object& owner, Ok ok) {
  return {owner, [ok](int code, const Value& reply) mutable {
            if (code != error::OK) return;
            if constexpr (std::is_invocable_v<Ok&, const Value&>) {
              ok(reply);
            } else {
              ok();
            }
          }};
}

}  // namespace vyn
