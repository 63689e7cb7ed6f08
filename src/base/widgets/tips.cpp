#include "base/widgets/tips.h"

#include "base/windows/base_scene.h"
#include "base/windows/window_manager.h"
#include "engine/scene/touch.h"

namespace vyn {

void addTips(Node& node, std::string window, Value params, std::function<void()> tapped) {
  constexpr float slide = 30;  // up or down
  auto open = [&node, window, params = std::move(params)] {
    if (WindowManager::get().isWindowOpen(window)) return;
    if (Ref<BaseWindow> tips = openWindow(window, params)) placeBeside(*tips, node);
  };
  onTap(node, std::move(tapped),
        {.swallow = false,
         .scale = PressScale(),
         .limit = {unlimited, slide},
         .press = open,
         .release = [window] { closeWindow(window); }});
}

void placeBeside(BaseWindow& tips, const Node& node) {
  const Ref<Node> layer = tips.parent();
  if (!layer) return;
  static constexpr float margin = 20, topsLevelFrom = 320;
  const Size stage = stageSize(), size = tips.contentSize();
  const Rect world = node.worldBounds();
  const Point low = layer->fromWorld({world.x, world.y});
  const Point high = layer->fromWorld({world.right(), world.top()});
  const Point place{low.x <= stage.width / 2 ? high.x : low.x - size.width,
                    low.y >= topsLevelFrom ? high.y - size.height : low.y};
  auto inside = [](float at, float length, float whole) {
    return std::max(margin, std::min(at, whole - margin - length));
  };
  tips.setPosition(inside(place.x, size.width, stage.width),
                   inside(place.y, size.height, stage.height));
}

}  // namespace vyn
