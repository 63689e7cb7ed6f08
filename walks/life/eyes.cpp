#include "walks/life/eyes.h"

#include <regex>

#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/scroll_view.h"
#include "walks/finger.h"
#include "walks/playthrough.h"

namespace vyn {
namespace {

bool shows(const Node& node, const Ref<Texture>& picture) {
  const auto* sprite = dynamic_cast<const Sprite*>(&node);
  return sprite && sprite->frame().texture == picture;
}

Ref<Texture> pictureAt(const char* path) { return make<Sprite>(path)->frame().texture; }

float areaOf(const Node& node) {
  const Rect bounds = node.worldBounds();
  return bounds.width * bounds.height;
}

// Such a node only keeps touches from what lies behind it.
bool coversScreen(const Node& node) {
  const Size stage = director().designSize();
  return areaOf(node) > 0.8f * stage.width * stage.height;
}

bool isOnScreen(const Node& node) {
  const Size screen = director().visibleSize();
  return !node.worldBounds().within({0, 0, screen.width, screen.height}).empty();
}

// Without the names that every window has.
std::string placeOf(const Node& node) {
  std::string place = pathOf(node);
  constexpr std::string_view ground = "/background";
  for (size_t at; (at = place.find(ground)) != place.npos;) place.erase(at, ground.size());
  return place;
}

class ControlFinder {
 public:
  explicit ControlFinder(const Node& root)
      : isInWindow_(dynamic_cast<const BaseWindow*>(&root) != nullptr) {
    look(root);
  }

  // Also true when all of them are behind something that has to be put away first.
  bool hasFound() const { return isCovered_ || !nodes_.empty(); }

  std::vector<Control> controls() const {
    std::vector<Control> controls;
    for (const Ref<Node>& node : nodes_) controls.push_back(seen(*node));
    for (const Ref<Node>& mark : marks_) {
      if (Control* marked = buttonOf(*mark, controls)) marked->isMarked = true;
    }
    return controls;
  }

 private:
  void look(const Node& node) {
    for (const Ref<Node>& child : node.children()) {
      if (!child->visible()) continue;
      if (shows(*child, redPoint_)) marks_.push_back(child);
      const bool isTouchable = child->touchArea() && child->touchArea()->isEnabled();
      if (isTouchable && !child.as<ScrollView>()) {
        // What lies behind an open card, say, waits until that is put away.
        if (!coversScreen(*child)) {
          nodes_.push_back(child);
        } else if (isInWindow_) {
          isCovered_ |= !nodes_.empty();
          nodes_.clear();
        }
      }
      look(*child);
    }
  }

  // A mark stands on its button, or beside it at its corner, or in a row that has only this one.
  static Control* buttonOf(const Node& mark, std::vector<Control>& controls) {
    Control *best = nullptr, *inRow = nullptr;
    int buttonsInRow = 0;
    for (Control& control : controls) {
      const bool isMeant = isAbove(*control.node, mark) || isBeside(*control.node, mark);
      if (isMeant && (!best || areaOf(*control.node) < areaOf(*best->node))) best = &control;
      if (isAbove(*mark.parent(), *control.node)) inRow = &control, ++buttonsInRow;
    }
    return best || buttonsInRow != 1 ? best : inRow;
  }

  static bool isAbove(const Node& node, const Node& mark) {
    for (Ref<Node> above = mark.parent(); above; above = above->parent()) {
      if (above.get() == &node) return true;
      if (above.as<BaseWindow>()) break;
    }
    return false;
  }

  static bool isBeside(const Node& node, const Node& mark) {
    constexpr float overlap = 14;
    if (node.parent() != mark.parent()) return false;
    Rect around = node.worldBounds();
    around = {around.x - overlap, around.y - overlap, around.width + 2 * overlap,
              around.height + 2 * overlap};
    return around.contains(mark.worldBounds().middle());
  }

  const bool isInWindow_;
  const Ref<Texture> redPoint_ = pictureAt("images/ui/red_point.png");
  std::vector<Ref<Node>> nodes_, marks_;
  bool isCovered_ = false;
};

void addWords(const Node& node, std::string& words) {
  for (const Ref<Node>& child : node.children()) {
    if (!child->visible() || child->opacity() == 0) continue;
    const Ref<Label> label = child.as<Label>();
    if (label && !label->text().empty() && isOnScreen(*label)) {
      words += (words.empty() ? "" : " | ") + label->text();
    }
    addWords(*child, words);
  }
}

// A player who looks at a window doesn't notice what passes by at home.
void describe(const Node& node, bool isHome, std::string& shown) {
  if (!node.visible() || (!isHome && node.name().starts_with("main_scene_"))) return;
  shown += node.name() + "|";
  if (const auto* label = dynamic_cast<const Label*>(&node)) {
    shown += withoutTimes(label->text()) + "|";
  }
  const auto* input = dynamic_cast<const EditBox*>(&node);
  if (input && input->isEditing()) shown += "edited|";
  const bool isButton = dynamic_cast<const Button*>(&node) != nullptr;
  for (const Ref<Node>& child : node.children()) {
    const Ref<Sprite> face = isButton ? child.as<Sprite>() : Ref<Sprite>();
    if (face) shown += format("%d|", reinterpret_cast<intptr_t>(face->frame().texture.get()));
    describe(*child, isHome, shown);
  }
}

}  // namespace

Control seen(Node& node) { return {Ref<Node>(&node), placeOf(node), wordsOn(node)}; }

std::optional<Control> seenAt(std::string_view place) {
  const Ref<Node> node = findPlace(place);
  return node && node->isShown() ? seen(*node) : std::optional<Control>();
}

std::vector<Control> controlsOf(const Node& root) { return ControlFinder(root).controls(); }

std::vector<Control> controlsInFront() {
  const Ref<BaseWindow> front = frontWindow();
  return controlsOf(front ? static_cast<Node&>(*front) : *director().runningScene());
}

std::optional<Control> firstInFront(const std::function<bool(const Control&)>& isMeant) {
  for (const Control& control : controlsInFront()) {
    if (isMeant(control)) return control;
  }
  return {};
}

std::string wordsOn(const Node& node) {
  std::string words;
  addWords(node, words);
  std::ranges::replace(words, '\n', ' ');
  return words;
}

bool contains(std::string_view words, std::string_view piece) {
  return words.find(piece) != words.npos;
}

std::string withoutNumbers(std::string words) {
  std::erase_if(words, [](unsigned char letter) { return std::isdigit(letter) != 0; });
  return words;
}

std::string withoutTimes(const std::string& words) {
  static const std::regex time(R"(\d+ ?[dhms]\b|\d+(:\d\d)+)");
  return std::regex_replace(words, time, "");
}

Ref<BaseWindow> shownToast() { return WindowManager::get().getWindow("toast"); }

std::vector<Ref<BaseWindow>> openedWindows() {
  std::vector<Ref<BaseWindow>> windows;
  for (const Ref<BaseWindow>& window : WindowManager::get().windowsInZOrder()) {
    if (!Playthrough::belongsToHome(*window) && window->isShown()) windows.push_back(window);
  }
  return windows;
}

// Skips windows without anything to tap, such as a bar over a page.
Ref<BaseWindow> frontWindow() {
  const std::vector<Ref<BaseWindow>> windows = openedWindows();
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
    if (ControlFinder(**window).hasFound()) return *window;
  }
  return windows.empty() ? Ref<BaseWindow>() : windows.back();
}

bool isInFront(std::string_view window) {
  const Ref<BaseWindow> front = frontWindow();
  return front && front->name() == window;
}

bool isQuestion(const BaseWindow& window) {
  return window.name() == "common_alert" || window.name() == "alert_green";
}

std::string describeScreen() {
  std::string shown;
  describe(*director().runningScene(), openedWindows().empty(), shown);
  return shown;
}

bool isActionable(const Node& node) {
  const auto* button = dynamic_cast<const Button*>(&node);
  if (!button || !button->isEnabled()) return false;
  const auto* box = dynamic_cast<const CheckBox*>(&node);
  if (box && box->isOn()) return false;  // of several, one is always ticked
  const Ref<Texture> chosen = pictureAt("images/ui/tab-selected.png");
  return std::ranges::none_of(button->children(),
                              [&](const Ref<Node>& child) { return shows(*child, chosen); });
}

}  // namespace vyn
