#include "engine/keys.h"

#include "engine/fence.h"
#include "engine/input.h"
#include "engine/node.h"
#include "engine/one.h"

namespace engine {
namespace {

struct BackKeyListener {
  Tie node;
  std::function<void()> action;
};

struct BackKey {
  std::vector<BackKeyListener> listeners;
};

}  // namespace

void onBackKey(Node& node, std::function<void()> action) {
  auto& listeners = theOne<BackKey>().listeners;
  std::erase_if(listeners, [&](const BackKeyListener& listener) {
    return !listener.node.holds() || listener.node.owner() == &node;
  });
  listeners.push_back({Tie(node), std::move(action)});
}

void Input::keyPressed(Key) {
  auto& listeners = theOne<BackKey>().listeners;
  for (size_t i = listeners.size(); i-- > 0;) {
    const Ref<Node> node = listeners[i].node.owner().as<Node>();
    if (!node || !node->isRunning() || !node->isShown()) continue;
    const auto action = listeners[i].action;
    fenced("the back key", action);
    return;
  }
}

}  // namespace engine
