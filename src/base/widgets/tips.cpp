#include "base/widgets/tips.h"

#include "base/windows/base_scene.h"
#include "base/windows/window_manager.h"
#include "engine/scene/touch.h"

namespace vyn {
namespace {

class TipsListener : public TouchListener {
 public:
  struct Tips {
    Weak<Node> node;
    std::string window;
    Value params;
    std::function<void()> tapped;
    TipsPlace place;
  };
  static void attach(Node& node, Tips tips) {
    node.touch().setSwallow(false);
    node.touch().listener<TipsListener>().tips_ = std::move(tips);
  }

  void hear(Touch& touch) override {
    constexpr float slide = 30;  // up or down
    if (touch.phase == Touch::Phase::Began) return open();
    if (touch.phase == Touch::Phase::Moved && touch.reach.y <= slide) return;
    // The tap may give the node other tips.
    const auto tapped = tips_.tapped;
    if (std::exchange(isHeld_, false)) closeWindow(tips_.window);
    if (touch.phase == Touch::Phase::Ended && touch.isInside() && tapped) tapped();
  }

 private:
  void open() {
    isHeld_ = true;
    const Ref<Node> node = tips_.node.lock();
    const Ref<BaseWindow> shown = WindowManager::get().getWindow(tips_.window);
    if (shown && WindowManager::isReady(*shown)) return;
    if (Ref<BaseWindow> tips = openWindow(tips_.window, tips_.params)) {
      adaptToWorldPosition(*node, *tips, tips_.place);
    }
  }

  Tips tips_;
  bool isHeld_ = false;
};

}  // namespace

void addTips(Node& node, Value params) { addTips(node, "new_item_tips", std::move(params)); }

void addTips(Node& node, std::string window, Value params, std::function<void()> tapped,
             TipsPlace place) {
  TipsListener::attach(node,
                       {&node, std::move(window), std::move(params), std::move(tapped), place});
}

void addGiftTips(Node& node, Value params, std::function<void()> tapped) {
  addTips(node, "gift_tips", std::move(params), std::move(tapped));
}

void closeOnAnyTap(BaseWindow& tips) {
  tips.touch().setHitTest([](Point) { return true; });
  onTap(tips, [&tips] { tips.close(); }, {.scale = PressScale(), .sound = "ui_close_window"});
}

void adaptToWorldPosition(const Node& node, BaseWindow& tips, TipsPlace place) {
  const Ref<Node> layer = tips.parent();
  if (!layer) return;
  static constexpr float margin = 20, topsLevelFrom = 320;
  const Size stage = stageSize(), size = tips.contentSize();
  const Rect world = node.worldBounds();
  const Point low = layer->fromWorld({world.x, world.y});
  const Point high = layer->fromWorld({world.right(), world.top()});
  const Point beside{low.x <= stage.width / 2 ? high.x : low.x - size.width,
                     low.y >= topsLevelFrom ? high.y - size.height : low.y};
  const Point above{(low.x + high.x - size.width) / 2 + 10, high.y + 55};
  const Point wanted = place == TipsPlace::Above ? above : beside;
  auto inside = [](float at, float length, float whole) {
    return std::max(margin, std::min(at, whole - margin - length));
  };
  // The tips of skills grow downwards from a head of this height.
  const float lift = tips.name() == "skill_tips" ? size.height - 185 : 0;
  tips.setPosition(inside(wanted.x, size.width, stage.width),
                   inside(wanted.y, size.height, stage.height) + lift);
}

}  // namespace vyn
