#include "base/tables/item.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/scene/director.h"
#include "engine/scene/sprite.h"
#include "game/ui/icons/item_icon.h"

// 200 item icons with backgrounds, frames and counts, as a full bag opens with them, compared with
// 200 plain sprites. Each icon is about seven nodes and a text.
namespace {
using namespace vyn;

constexpr int icons = 200;

double measure() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  director().setContentScale(2);
  auto item = [](int i) { return 50010011 + i % 18 * 10 + i / 18 % 6; };
  double ratio = slowdown(
      [&] {
        Ref<Node> bag = make<Node>();
        for (int i = 0; i < icons; ++i) {
          Node& slot = bag->add(make<Node>());
          slot.setContentSize({90, 90});
          setItemBorder(slot, item(i), {.num = 2 + i});
        }
      },
      [&] {
        Ref<Node> bag = make<Node>();
        for (int i = 0; i < icons; ++i) bag->add(make<Sprite>(tables::item->icon(item(i))));
      });
  endRun();
  return ratio;
}

Bench figure("200 item icons against plain sprites", 20, measure);

}  // namespace
