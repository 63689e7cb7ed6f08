#include "walks/text_fit.h"

#include <cctype>
#include <cmath>

#include "base/text/format.h"
#include "base/vyn.h"
#include "base/widgets/controls.h"
#include "engine/scene/clip.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/shapes.h"
#include "engine/scene/sprite.h"
#include "walks/text_color.h"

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

// Together with the coin that is drawn before a price.
Rect inkWithCoin(const Label& label) {
  Rect ink = inkOf(label);
  const bool hasCoin =
      dynamic_cast<const PriceLabel*>(&label) && label.children().front()->visible();
  const float coin = hasCoin ? 1.55f * label.fontSize() + 6 : 0;
  return {ink.x - coin, ink.y, ink.width + coin, ink.height};
}

// Whether a text has a number like "5000". Years are none, and neither are codes like "LAMP330001".
bool hasPlainNumber(std::string_view text) {
  const auto isDigit = [](unsigned char letter) { return std::isdigit(letter) != 0; };
  const auto isLetter = [](unsigned char letter) { return std::isalpha(letter) != 0; };
  for (auto begin = text.begin(); begin != text.end();) {
    begin = std::find_if(begin, text.end(), isDigit);
    const auto end = std::find_if_not(begin, text.end(), isDigit);
    const std::string_view number(begin, end);
    const char before = begin == text.begin() ? ' ' : begin[-1];
    const bool isYear =
        number.size() == 4 && (number.starts_with("202") || number.starts_with("203"));
    const bool isCount = before == 'x' || before == 'X';
    const bool isCode = (isLetter(before) && !isCount) || (end != text.end() && isLetter(*end));
    if (number.size() > 3 && !isYear && !isCode && before != '.') return true;
    begin = end;
  }
  return false;
}

class TextInspector {
 public:
  TextFaults faults;

  // In the order in which things are drawn, so that the last picture is the one that is seen.
  void inspect(Node& node) {
    if (!node.visible() || node.opacity() == 0 || node.rotation() != 0) return;
    if (dynamic_cast<ClipNode*>(&node)) return inspectClipped(node);
    if (auto* label = dynamic_cast<Label*>(&node)) inspectLabel(*label);
    if (dynamic_cast<Sprite*>(&node) || dynamic_cast<ColorLayer*>(&node)) {
      backdrops_.push_back({&node, node.worldBounds()});
    }
    for (const Ref<Node>& child : node.children()) inspect(*child);
  }

 private:
  // What scrolls may lie anywhere, and its plates lie within it.
  void inspectClipped(const Node& clip) {
    const size_t below = backdrops_.size();
    const size_t firstPlate = std::exchange(firstPlate_, below);
    const bool isClipped = std::exchange(isClipped_, true);
    const std::vector<const Label*> labels = std::exchange(labels_, {});
    for (const Ref<Node>& child : clip.children()) inspect(*child);
    backdrops_.resize(below);
    firstPlate_ = firstPlate;
    isClipped_ = isClipped;
    labels_ = labels;
  }

  void inspectLabel(Label& label) {
    if (label.text().empty()) return;
    if (const char* fault = faultOf(label)) {
      faults.misfits.push_back("the text " + label.name() + " (\"" + label.text() + "\") " + fault);
    }
    if (!label.isActing()) checkPrint(label);
    if (hasPlainNumber(label.text())) {
      faults.plainNumbers.emplace(placeOf(label),
                                  "\"" + label.text() + "\" has a number without commas");
    }
    labels_.push_back(&label);
  }

  void checkPrint(Label& label) {
    constexpr float minSize = 18, minContrast = 4.5f;
    constexpr float minShare = 0.8f;  // of a long name that shrinks to fit
    const Affine transform = label.toWorldTransform();
    const float scale = std::hypot(transform.c, transform.d);
    const float size = scale * std::min(label.fontSize(), label.drawnFontSize() / minShare);
    const float contrast = contrastOf(label, backdrops_).value_or(minContrast);
    std::string fault;
    if (size < minSize - 0.3f) fault = format(" is %.1f px high, not at least %.0f", size, minSize);
    if (contrast < minContrast - 0.05f)
      fault += format(" has a contrast of %.1f, not at least %.1f", contrast, minContrast);
    if (!fault.empty()) {
      faults.smallPrint.emplace(placeOf(label), "\"" + label.text() + "\"" + fault);
    }
  }

  // Its name and that of what it lies on, alike for all cells of a list.
  static std::string placeOf(const Label& label) {
    Ref<Node> below = label.parent();
    while (below && below->name().empty()) below = below->parent();
    std::string place = (below ? below->name() : "") + "/" + label.name();
    std::erase_if(place, [](unsigned char letter) { return std::isdigit(letter); });
    return place;
  }

  const char* faultOf(const Label& label) const {
    constexpr float smallestShare = 0.6f;
    for (const char* place : {"%d", "%s", "(s)"}) {
      if (label.text().find(place) != std::string::npos)
        return "shows a placeholder that was never filled in";
    }
    if (label.drawnFontSize() < smallestShare * label.fontSize())
      return "had to be shrunk too much to fit";
    if (label.textBounds().height > label.contentSize().height + label.fontSize() / 2) {
      return "is taller than its box";
    }
    if (label.isActing()) return nullptr;  // it flies or swells just now
    const Rect ink = inkOf(label);
    const Size screen = director().visibleSize();
    if (!isClipped_ && !isWithinWidth(ink, {0, 0, screen.width, screen.height})) {
      return "runs off the screen";
    }
    if (const Sprite* plate = plateUnder(ink)) {
      const Rect bounds = plate->worldBounds();
      if (!isWithinWidth(ink, bounds)) return "is wider than the panel behind it";
      if (ink.y < bounds.y - slack || ink.top() > bounds.top() + slack) {
        return "sticks out of the panel behind it";
      }
    }
    const auto runsInto = [&](const Label* other) { return overlap(*other, label); };
    return std::ranges::any_of(labels_, runsInto) ? "overlaps another text" : nullptr;
  }

  // Only what was stretched to a size is a plate: a caption may well be wider than its icon.
  const Sprite* plateUnder(const Rect& ink) const {
    for (size_t i = backdrops_.size(); i-- > firstPlate_;) {
      const auto* picture = dynamic_cast<const Sprite*>(backdrops_[i].node);
      const Rect& bounds = backdrops_[i].bounds;
      if (!picture || !bounds.contains(ink.middle()) || bounds.height < 0.8f * ink.height) continue;
      if (picture->anchor() == Point{0, 0.5f}) continue;  // a bar that fills from the left
      return picture->isSliced() ? picture : nullptr;
    }
    return nullptr;
  }

  static bool overlap(const Label& one, const Label& other) {
    if (one.parent() != other.parent() || one.text() == other.text() || one.isActing())
      return false;
    const Rect a = inkWithCoin(one), b = inkWithCoin(other);
    const float width = std::min(a.right(), b.right()) - std::max(a.x, b.x);
    const float height = std::min(a.top(), b.top()) - std::max(a.y, b.y);
    return width > 2 * slack && height > std::min(a.height, b.height) / 2;
  }

  bool isClipped_ = false;
  std::vector<Backdrop> backdrops_;
  size_t firstPlate_ = 0;
  std::vector<const Label*> labels_;
};

}  // namespace

TextFaults findTextFaults(const Node& window) {
  TextInspector inspector;
  for (const Ref<Node>& child : window.children()) inspector.inspect(*child);
  return inspector.faults;
}

}  // namespace vyn
