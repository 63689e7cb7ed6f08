#pragma once

#include "base/figures/transition.h"
#include "engine/scene/clip.h"
#include "engine/widgets/gauge.h"
#include "names/SplitLineAlign.h"
#include "names/SplitlineType.h"

namespace vyn {

// A bar with a cap that sits on the tip of what is filled. A Gauge fills by showing more of its
// picture, any other sprite by growing.
class ExpBar : public Node {
 public:
  struct Parts {
    Ref<Node> background;  // may be missing
    Ref<Sprite> bar, end;
    Size size;
    float border = 0;  // between the edge and what fills it
  };
  explicit ExpBar(Parts parts);
  // From 0 to 100. Something always shows.
  void setPercent(float percent);

 private:
  Parts parts_;
  Size room_;  // inside the border
  float endWidth_;
};

// A bar whose picture grows to the right, at once or over a time. It shows nothing until it has a
// size.
class ProgressBar : public Node {
 public:
  explicit ProgressBar(Ref<Sprite> picture);
  void setBarSize(float width, float height);
  // From 0 to 1.
  float getPercent() const { return percent_.value(); }
  void setPercent(float percent, double seconds = 0, std::function<void()> done = {});

 private:
  void show(float percent);

  Ref<Sprite> picture_;
  Ref<ClipNode> window_;
  Transition<float> percent_{*this, 0, [this](float percent) { show(percent); }};
};

// A thin line that separates one thing from the next.
class SplitLine : public Node {
 public:
  struct Settings {
    float size;  // its length; nothing is drawn above 1280
    std::string color = "#3C3C3C";
    int type = SplitlineType::DOTED;
    float offset = 0;  // shifts the part that shows, unless it is aligned left
    int align = SplitLineAlign::LEFT;
    bool isVertical = false;
  };
  explicit SplitLine(const Settings& settings);
  using Node::setColor;
  void setColor(std::string_view colorText);  // "#f5d283"; any other text changes nothing
};

}  // namespace vyn
