#pragma once

#include <functional>
#include <string_view>

#include "engine/core/value.h"

namespace vyn {

// What any reply may carry besides its own fields: changes of the player's purse, red marks, gifts.
// The model that keeps such a thing handles it, whatever the request was, with a line in its .cpp:
//
//   static const ReplyExtra rewards{"extra_drops_", [](const engine::Value& drops) { ... }};
class ReplyExtra {
 public:
  // With "" as the field, the handler gets every reply whole.
  ReplyExtra(std::string_view field, std::function<void(const engine::Value& extra)> handler);
};

// Hands a reply's extras on, in an order that is always the same.
void applyExtras(const engine::Value& reply);

}  // namespace vyn
