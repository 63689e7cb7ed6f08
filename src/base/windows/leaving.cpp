#include "base/windows/leaving.h"

#include "base/data/lists.h"
#include "base/tables/translation.h"
#include "base/tables/window.h"
#include "base/widgets/node_tree.h"
#include "base/windows/base_scene.h"
#include "base/windows/message_box.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "engine/widgets/button.h"

namespace vyn {
namespace {

// What the buttons are called that only lead back, and those that also answer or decide something.
constexpr std::string_view waysBack[] = {"close",  "close_btn",  "btn_close", "close_limit",
                                         "return", "return_btn", "btn_return"};
constexpr std::string_view answers[] = {"cancel",       "cancel_btn", "btn_cancel",   "leave",
                                        "btn_resume",   "btn_pause",  "button_pause", "btn_refuse",
                                        "continue_btn", "skip",       "skip_btn",     "btn_skip"};

struct Leaving {
  Weak<BaseWindow> question;
  std::vector<std::pair<Weak<Node>, std::function<void()>>> open;
};

bool isIn(const Node& window, const Node* node) {
  while (node && node != &window) node = node->parent().get();
  return node != nullptr;
}

bool putAwayIn(const BaseWindow& window) {
  const auto open = singleton<Leaving>().open;
  const auto found = std::ranges::find_if(open, [&window](const auto& one) {
    const Ref<Node> node = one.first.lock();
    return node && node->isShown() && isIn(window, node.get());
  });
  if (found == open.end()) return false;
  found->second();
  return true;
}

bool tap(const Node& node) {
  return node.isShown() && input().tapByKey(node, node.worldBounds().middle());
}

void addControls(const Node& node, std::vector<const Node*>& found) {
  if (!node.visible()) return;
  if (dynamic_cast<const Button*>(&node) || dynamic_cast<const EditBox*>(&node)) {
    found.push_back(&node);
  }
  for (const Ref<Node>& child : node.children()) addControls(*child, found);
}

bool leadBack(const BaseWindow& window) {
  // Of several the first that can be tapped counts.
  const auto tapNamed = [&window](std::string_view name) {
    const Ref<Node> button = window.find(name);
    return button && tap(*button);
  };
  if (std::ranges::any_of(waysBack, tapNamed)) return true;
  if (std::ranges::any_of(answers, tapNamed)) return true;
  if (window.windowType() < WindowTable::layerOfDialogs) return false;
  const Point beside = convertNodePos({stageSize().width / 2, 3});  // bars around it take no touch
  if (tables::window->tapBeside(window.name()) == "closes") {
    return input().tapByKey(window, beside);
  }
  std::vector<const Node*> controls;
  addControls(window, controls);
  const bool isNotice = controls.size() == 1 && dynamic_cast<const Button*>(controls.front());
  if (isNotice && tap(*controls.front())) return true;
  // A page without controls goes on with any tap.
  const bool isFull = tables::window->isOpaque(window.name()) && !controls.empty();
  return !isFull && input().tapByKey(window, beside);
}

}  // namespace

void interceptBack(Node& open, std::function<void()> putAway) {
  auto& all = singleton<Leaving>().open;
  std::erase_if(all, [](const auto& one) { return !one.first.lock(); });
  all.emplace_back(Ref<Node>(&open), std::move(putAway));
}

bool isWayBack(const Node& node) {
  return node.name() == besideWindow || isInTable(waysBack, node.name());
}

bool stepBack() {
  if (!isDesktop()) return false;
  const std::vector<Ref<BaseWindow>> windows = WindowManager::get().windowsInZOrder();
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    if (!WindowManager::isReady(**window)) continue;
    if (putAwayIn(**window) || leadBack(**window)) return true;
  }
  // A dialog that can't be closed this way stays: it waits for something, or for another answer.
  return std::ranges::any_of(windows, [](const Ref<BaseWindow>& window) {
    return window->windowType() == WindowTable::layerOfDialogs && window->isShown();
  });
}

void askToLeave() {
  if (isIOS()) return;
  singleton<Leaving>().question = confirm(tr("EXIT_GAME_PROMPT"), [] { host().exitProgram(); });
}

bool isAskedToLeave() { return static_cast<bool>(singleton<Leaving>().question.lock()); }

}  // namespace vyn
