#include "game/battle/hud/drop_boxes.h"

#include "base/pictures/effect.h"
#include "base/tables/battle_config.h"
#include "base/windows/base_scene.h"
#include "game/battle/rules/fighter/fighter.h"
#include "game/ui/window.h"

namespace vyn {

void DropBoxes::playDrop(const Fighter& fallen) {
  constexpr float side = 100, landing = 170, step = 80;
  const BattleConfigTable& config = *tables::battleConfig;
  const float edge = stageSize().width - side;
  const Point from{std::min(static_cast<float>(fallen.getX() * fieldScale_), edge),
                   static_cast<float>(fallen.getY() * fieldScale_)};
  float off = static_cast<float>(config.itemDropOffX);
  for (int itemID : fallen.record().dropItems) {
    Node& box = add(make<Node>());
    box.setName("drop");
    box.setTag(itemID);
    box.setContentSize({side, side});
    box.setPosition(from);
    if (auto shine =
            createEffect("skeletons/ui_effect/common_effect_shine_box/common_effect_shine_box")) {
      box.add(shine).setPosition(side / 2, side / 2);
      shine->play({}, true);
    }
    // Boxes that would pile up at the edge fall to the other side.
    const float aside = from.x + 2 * off <= edge ? off : -off;
    const std::vector<Point> way{
        {0, 0}, {aside, static_cast<float>(config.itemDropOffY)}, {2 * aside, landing - from.y}};
    box.run(sequence(splineBy(0.5, way),
                     call([this, &box] { onTap(box, [this, &box] { showAwardAction(box); }); })));
    off += step / 2;
  }
  if (!fallen.record().dropItems.empty()) playSound("battle_loot");
}

void DropBoxes::showAwardActions() {
  for (const Ref<Node>& box : std::vector(children())) showAwardAction(*box);
}

void DropBoxes::showAwardAction(Node& box) {
  const Ref<BattleTopWindow> top = top_.lock();
  if (!top) return;
  const Ref<Label> counter = top->getAwardLabel();
  Node& icon = top->add(make<Node>(), 10);
  icon.setContentSize({80, 80});
  icon.setAnchor(0.5f, 0.5f);
  setItemBorder(icon, box.tag());
  icon.setPosition(top->fromWorld(box.toWorld({50, 50})));
  icon.setScale(0);
  const Point goal = top->fromWorld(counter->toWorld({}));
  icon.run(sequence(together(scaleTo(0.2, 1), moveBy(0.2, {0, 50})), delay(0.3),
                    together(scaleTo(0.5, 0.2f), ease(Ease::SineIn, moveTo(0.5, goal))),
                    removeSelf()));
  counter->setText(std::to_string(++arrived_));
  box.removeFromParent();
}

}  // namespace vyn
