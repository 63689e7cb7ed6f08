#include "walks/finger.h"

#include <span>

#include "base/tables/translation.h"

#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"
#include "engine/widgets/list_view.h"
#include "walks/words.h"

namespace vyn {
namespace {

using NodeTest = std::function<bool(const Node&)>;

Ref<Node> firstAmong(Node& node, const NodeTest& fits) {
  if (fits(node)) return node;
  for (const Ref<Node>& child : node.children()) {
    if (Ref<Node> found = firstAmong(*child, fits)) return found;
  }
  return {};
}

Ref<Node> nodeNamed(Node& root, const std::string& name) {
  if (name.starts_with('"') || name.starts_with('@')) {
    const std::string text = name[0] == '@' ? tr(name.substr(1)) : name.substr(1, name.size() - 2);
    return firstAmong(root, [&](const Node& node) {
      auto* label = dynamic_cast<const Label*>(&node);
      return label && label->text() == text && label->isShown();
    });
  }
  if (auto* host = dynamic_cast<LayoutHost*>(&root)) {
    if (Ref<Node> own = host->nodeByName(name)) return own;
  }
  const Ref<Node> shown = firstAmong(root, [&](const Node& node) {
    return &node != &root && node.name() == name && node.isShown();
  });
  return shown ? shown : root.find(name);
}

Ref<Node> rowOf(Node& node, size_t index) {
  if (auto* list = dynamic_cast<ListView*>(&node)) {
    if (!list->shown(index)) list->dragTo(list->startOf(index));
    return list->shown(index);
  }
  auto* view = dynamic_cast<ScrollView*>(&node);
  for (const Ref<Node>& child : (view ? view->content() : node).children()) {
    if (child->visible() && index-- == 0) return child;
  }
  return {};
}

Ref<Node> follow(Ref<Node> node, std::span<const std::string> path) {
  for (const std::string& part : path) {
    const size_t bracket = part.ends_with(']') ? part.rfind('[') : part.npos;
    node = nodeNamed(*node, part.substr(0, bracket));
    if (node && bracket != part.npos) node = rowOf(*node, std::stoul(part.substr(bracket + 1)) - 1);
    if (!node) break;
  }
  return node;
}

void scrollIntoView(const Node& node) {
  for (Ref<Node> above = node.parent(); above; above = above->parent()) {
    const Ref<ScrollView> view = above.as<ScrollView>();
    if (!view || view->worldBounds().contains(node.worldBounds().middle())) continue;
    const Point at = view->fromWorld(node.worldBounds().middle());
    const Size size = view->contentSize();
    const bool isUpright = view->direction() == Direction::Vertical;
    view->dragTo(view->scrolled() + (isUpright ? size.height / 2 - at.y : at.x - size.width / 2));
  }
}

bool isTouched(const Node& node) { return node.touchArea() && node.touchArea()->isTouched(); }

// A tap on a caption is meant for the button on which it stands.
bool isTouchedAround(Node& node) {
  for (Ref<Node> above = node.parent(); above; above = above->parent()) {
    if (isTouched(*above)) return true;
    if (above.as<BaseWindow>()) break;
  }
  return static_cast<bool>(firstAmong(node, isTouched));
}

// Who got the touch instead: a node that listens, or the window in front that only blocks it.
std::string whoGot(Point point) {
  if (Ref<Node> other = firstAmong(*director().runningScene(), isTouched)) return pathOf(*other);
  const BaseWindow* front = nullptr;
  for (const Ref<BaseWindow>& window : WindowManager::get().windowsInZOrder()) {
    if (window->isShown() && window->touch().contains(point)) front = window.get();
  }
  return front ? "the window " + front->name() : "nothing";
}

}  // namespace

Ref<Node> findPlace(std::string_view place) {
  const std::vector<std::string> path = splitUnquoted(place, '/');
  const WindowManager& manager = WindowManager::get();
  if (path.size() > 1) {
    if (Ref<BaseWindow> window = manager.getWindow(path[0])) {
      return follow(window, std::span(path).subspan(1));
    }
  }
  const std::vector<Ref<BaseWindow>> windows = manager.windows();
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    if (Ref<Node> found = follow(*window, path)) return found;
  }
  return follow(director().runningScene(), path);
}

std::string pathOf(const Node& node) {
  std::string path = node.name();
  if (dynamic_cast<const BaseWindow*>(&node) || !node.parent()) return path;
  std::string above = pathOf(*node.parent());
  if (path.empty()) return above;
  return above.empty() ? path : above + "/" + path;
}

std::string textAt(std::string_view place) {
  const Ref<Node> found = findPlace(place);
  if (!found) throw Error(std::string(place) + " isn't on the screen");
  const Ref<Node> label =
      firstAmong(*found, [](const Node& node) { return dynamic_cast<const Label*>(&node); });
  if (!label) throw Error(std::string(place) + " has no text");
  return label.as<Label>()->text();
}

Point press(std::string_view place) {
  const Ref<Node> target = findPlace(place);
  if (!target) throw Error(std::string(place) + " isn't on the screen");
  return press(*target);
}

Point press(Node& target) {
  if (!target.isShown()) throw Error(pathOf(target) + " is hidden");
  scrollIntoView(target);
  const Point middle = target.worldBounds().middle();
  input().touchBegan(theFinger, middle);
  if (isTouchedAround(target)) return middle;
  const std::string other = whoGot(middle);
  input().touchCancelled(theFinger);
  throw Error(pathOf(target) + " can't be tapped; the touch went to " + other);
}

}  // namespace vyn
