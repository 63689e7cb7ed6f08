#include "base/requests/push.h"

#include <map>

#include "engine/core/fence.h"

namespace vyn {
namespace {

using Handler = std::function<void(const engine::Value&)>;

std::multimap<std::pair<Push, int>, Handler>& handlers() {
  static std::multimap<std::pair<Push, int>, Handler> handlers;
  return handlers;
}

}  // namespace

OnPush::OnPush(Push push, int type, Handler handler) {
  handlers().emplace(std::pair(push, type), std::move(handler));
}

bool handlePush(Push push, int type, const engine::Value& params) {
  auto [first, last] = handlers().equal_range({push, type});
  for (auto one = first; one != last; ++one) {
    engine::fenced("a push", [&] { one->second(params); });
  }
  return first != last;
}

}  // namespace vyn
