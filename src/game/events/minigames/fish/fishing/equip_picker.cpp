#include "game/events/minigames/fish/fishing/equip_picker.h"

#include "base/windows/base_scene.h"
#include "base/windows/leaving.h"
#include "game/ui/window.h"

namespace vyn {

void showGear(Node& place, const FishingGear& gear, int64_t chosen, bool gray) {
  const Ref<Node> icon = make<Node>();
  icon->setName("icon");
  icon->setContentSize(place.contentSize());
  if (const Ref<Node> old = place.childByName("icon")) old->removeFromParent();
  place.addChild(icon);
  const int64_t left = gear.isUsedUp ? model<Fishing>().owned(gear, chosen) : 0;
  setItemBorder(*icon, gear.item(chosen), {.gray = gray, .num = left, .forceNum = gear.isUsedUp});
}

ChangeEquipWnd::ChangeEquipWnd(const FishingGear& gear) : gear_(gear), fishing_(model<Fishing>()) {
  loadRes("windows/events/minigames/fish/fishing/change_equip");
  // A tap anywhere beside it closes it.
  const Size stage = stageSize();
  Node& cover = add(make<Node>(), -1);
  cover.setName("cover");
  cover.setContentSize(stage * 2);
  cover.setAnchor(0.5f, 0.5f);
  onTap(cover, [this] { close(); }, {.scale = PressScale{}, .sound = "none"});
  interceptBack(*this, [this] { close(); });
  for (int place = 1; place <= 3; ++place) {
    onTap("equip_" + std::to_string(place), [this, place] { choose(place); });
  }
  show();
  const Ref<Node> panel = node("bg");
  const Point target = panel->position();
  panel->setPosition(target - Point{panel->contentSize().width, 0});
  panel->run(ease(Ease::SineOut, moveTo(0.3, target)));
}

void ChangeEquipWnd::show() {
  for (int place = 1; place <= 3; ++place) {
    const std::string number = std::to_string(place);
    showGear(*node("equip_" + number), gear_, place, fishing_.owned(gear_, place) == 0);
    setShown({{"bg_equip_select_" + number, place == fishing_.chosen(gear_)}});
  }
}

void ChangeEquipWnd::choose(int64_t place) {
  if (fishing_.owned(gear_, place) == 0 || place == fishing_.chosen(gear_)) return;
  fishing_.choose(gear_, place, ifOk([this] {
                    show();
                    close();
                  }));
}

void ChangeEquipWnd::close() {
  const Ref<Node> panel = node("bg");
  panel->run(ease(Ease::SineIn, moveBy(0.3, {-panel->contentSize().width, 0})));
  after(0.3, [this] { removeFromParent(); });
}

}  // namespace vyn
