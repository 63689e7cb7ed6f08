#include "walks/text_fit.h"

#include "base/vyn.h"
#include "engine/scene/clip.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr float slack = 2;  // letters don't fill their boxes to the edge

bool isWithinWidth(const Rect& inner, const Rect& outer) {
  return inner.x >= outer.x - slack && inner.right() <= outer.right() + slack;
}

// Of a box, only the part that the letters take.
Rect inkOf(const Label& label) {
  const Rect ink = label.textBounds();
  const Point low = label.toWorld({ink.x, ink.y}), high = label.toWorld({ink.right(), ink.top()});
  return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x),
          std::abs(high.y - low.y)};
}

class TextInspector {
 public:
  std::vector<std::string> faults;

  // In the order in which things are drawn, so that the last picture is the one that is seen.
  void inspect(const Node& node) {
    if (!node.visible() || node.opacity() == 0 || node.rotation() != 0) return;
    if (dynamic_cast<const ClipNode*>(&node)) return inspectClipped(node);
    if (auto* label = dynamic_cast<const Label*>(&node)) inspectLabel(*label);
    auto* sprite = dynamic_cast<const Sprite*>(&node);
    if (sprite) pictures_.push_back(sprite);
    for (const Ref<Node>& child : node.children()) inspect(*child);
  }

 private:
  // What scrolls may lie anywhere.
  void inspectClipped(const Node& clip) {
    TextInspector inner;
    inner.isClipped_ = true;
    for (const Ref<Node>& child : clip.children()) inner.inspect(*child);
    faults.insert(faults.end(), inner.faults.begin(), inner.faults.end());
  }

  void inspectLabel(const Label& label) {
    if (label.text().empty()) return;
    if (const char* fault = faultOf(label)) {
      faults.push_back("the text " + label.name() + " (\"" + label.text() + "\") " + fault);
    }
    labels_.push_back(&label);
  }

  const char* faultOf(const Label& label) const {
    constexpr float smallestShare = 0.6f;
    if (label.drawnFontSize() < smallestShare * label.fontSize()) return "had to shrink too much";
    if (label.textBounds().height > label.contentSize().height + label.fontSize() / 2) {
      return "is higher than its box";
    }
    if (label.isActing()) return nullptr;  // it flies or swells just now
    const Rect ink = inkOf(label);
    const Size screen = director().visibleSize();
    if (!isClipped_ && !isWithinWidth(ink, {0, 0, screen.width, screen.height})) {
      return "runs off the screen";
    }
    if (const Sprite* plate = plateUnder(ink); plate && !isWithinWidth(ink, plate->worldBounds())) {
      return "is wider than its plate";
    }
    const auto runsInto = [&](const Label* other) { return overlap(*other, label); };
    return std::ranges::any_of(labels_, runsInto) ? "runs into its neighbour" : nullptr;
  }

  // Only what was stretched to a size is a plate: a caption may well be wider than its icon.
  const Sprite* plateUnder(const Rect& ink) const {
    for (auto picture = pictures_.rbegin(); picture != pictures_.rend(); ++picture) {
      const Rect bounds = (*picture)->worldBounds();
      if (!bounds.contains(ink.middle()) || bounds.height < 0.8f * ink.height) continue;
      if ((*picture)->anchor() == Point{0, 0.5f}) continue;  // a bar that fills from the left
      return (*picture)->isSliced() ? *picture : nullptr;
    }
    return nullptr;
  }

  static bool overlap(const Label& one, const Label& other) {
    if (one.parent() != other.parent() || one.text() == other.text() || one.isActing())
      return false;
    const Rect a = inkOf(one), b = inkOf(other);
    const float width = std::min(a.right(), b.right()) - std::max(a.x, b.x);
    const float height = std::min(a.top(), b.top()) - std::max(a.y, b.y);
    return width > 2 * slack && height > std::min(a.height, b.height) / 2;
  }

  bool isClipped_ = false;
  std::vector<const Sprite*> pictures_;
  std::vector<const Label*> labels_;
};

}  // namespace

std::vector<std::string> textsThatDontFit(const Node& window) {
  TextInspector inspector;
  for (const Ref<Node>& child : window.children()) inspector.inspect(*child);
  return inspector.faults;
}

}  // namespace vyn
