#include "engine/scene/keys.h"

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "engine/scene/node.h"

namespace engine {
namespace {

struct BackKeyListener {
  Tie node;
  std::function<void()> action;
};

struct BackKey {
  std::vector<BackKeyListener> listeners;
};

struct TapKeys {
  std::vector<std::pair<Key, Weak<Node>>> nodes;
};

}  // namespace

void onBackKey(Node& node, std::function<void()> action) {
  auto& listeners = singleton<BackKey>().listeners;
  std::erase_if(listeners, [&](const BackKeyListener& listener) {
    return !listener.node.holds() || listener.node.owner() == &node;
  });
  listeners.push_back({Tie(node), std::move(action)});
}

static void pressBackKey() {
  auto& listeners = singleton<BackKey>().listeners;
  for (size_t i = listeners.size(); i-- > 0;) {
    const Ref<Node> node = listeners[i].node.owner().as<Node>();
    if (!node || !node->isRunning() || !node->isShown()) continue;
    const auto action = listeners[i].action;
    fenced("the back key", action);
    return;
  }
}

void tapWithKey(Key key, Node& node) {
  if (!isDesktop()) return;
  auto& nodes = singleton<TapKeys>().nodes;
  std::erase_if(nodes, [](const auto& one) { return !one.second.lock(); });
  nodes.emplace_back(key, Ref<Node>(&node));
}

static bool takesTouch(const Node& node) {
  if (node.touchArea() && node.touchArea()->isTouched()) return true;
  return std::ranges::any_of(node.children(), [](const auto& child) { return takesTouch(*child); });
}

bool Input::tapByKey(const Node& node, Point at) {
  touchBegan(ofKeys, at);
  const bool isReached = takesTouch(node);
  if (isReached) {
    touchEnded(ofKeys, at);
  } else {
    touchCancelled(ofKeys);
  }
  return isReached;
}

void Input::keyPressed(Key key, bool selecting) {
  if (const Ref<EditBox> box = edited()) {
    fenced("a key", [&] { box->pressKey(key, selecting); });
    return;
  }
  const auto nodes = singleton<TapKeys>().nodes;
  for (size_t i = nodes.size(); i-- > 0;) {
    const Ref<Node> node = nodes[i].second.lock();
    if (nodes[i].first == key && node && node->isRunning() && node->isShown() &&
        tapByKey(*node, node->worldBounds().middle())) {
      return;
    }
  }
  if (key == Key::Back) {
    pressBackKey();
  }
}

void Input::textEntered(std::string_view text) {
  if (const Ref<EditBox> box = edited()) fenced("typing", [&] { box->type(text); });
}

void Input::textComposed(std::string_view text) {
  if (const Ref<EditBox> box = edited()) fenced("typing", [&] { box->compose(text); });
}

std::string Input::selectedText() const {
  const Ref<EditBox> box = edited();
  return box ? box->selectedText() : "";
}

std::optional<Keyboard> Input::keyboard() const {
  const Ref<EditBox> box = edited();
  return box ? std::optional(box->keyboard()) : std::nullopt;
}

void Input::edit(const Ref<EditBox>& box) {
  const Ref<EditBox> before = edited_.lock();
  if (before == box) return;
  edited_ = box;
  if (before) before->endEditing();
  if (box && edited_.lock() == box) box->beginEditing();
}

Ref<EditBox> Input::edited() const {
  const Ref<EditBox> box = edited_.lock();
  return box && box->isRunning() && box->isShown() ? box : nullptr;
}

}  // namespace engine
