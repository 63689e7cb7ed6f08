#include "base/models/on_login.h"

#include <vector>

#include "engine/core/fence.h"

namespace vyn {
namespace {

using Action = std::function<void(const engine::Value&)>;

std::vector<Action>& actions() {
  static std::vector<Action> all;
  return all;
}

}  // namespace

OnLogin::OnLogin(Action action) { actions().push_back(std::move(action)); }

void dispatchLogin(const engine::Value& reply) {
  for (const Action& action : actions()) {
    engine::fenced("what follows a login", [&] { action(reply); });
  }
}

}  // namespace vyn
