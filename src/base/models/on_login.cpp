#include "base/models/on_login.h"

#include <vector>

#include "base/requests/backend.h"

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
    backend().askQuietly([&] { action(reply); });
  }
}

}  // namespace vyn
