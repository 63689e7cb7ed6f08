#include "base/tables/misc.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "exclusive_buy_result": the `items` of a parcel come out one after the other.
class ExclusiveBuyResultWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    addBlockLayer({.color = {0, 0, 0, 220}, .closes = false});
    Node& container = *node("container");
    const Size room = container.contentSize();
    if (const Ref<SpineEffect> rays = createEffect(effectPath("common_effect_summon10"))) {
      rays->setPosition(room.width / 2, room.height / 2 - 50);
      container.addChild(rays, 1);
      rays->play({}, true);
    }
    std::vector<Reward> items = rewardsOf(params["items"]);
    items.resize(std::min(items.size(), maxItems));
    const auto count = static_cast<float>(items.size());
    const float step = std::min(200.f, room.width / std::max(count, 1.f));
    for (const Reward& item : items) {
      const float offset = static_cast<float>(slots_.size()) - (count - 1) / 2;
      addSlot(item, step).setPosition(room.width / 2 + offset * step, room.height / 2 + 10);
    }
  }

  void didOpen(const Value&) override { reveal(0); }

 private:
  static constexpr size_t maxItems = 6;

  static std::string effectPath(const std::string& name) {
    return "skeletons/ui_effect/" + name + "/" + name;
  }

  Node& addSlot(const Reward& item, float width) {
    constexpr float side = 104;
    const Ref<Node> slot = make<Node>();
    slot->setName("item_" + std::to_string(slots_.size() + 1));
    slot->setContentSize({side, side});
    slot->setAnchor(0.5f, 0.5f);
    item.showIcon(*slot);
    addTips(*slot, {{"id", item.id}});
    Label& name = slot->add(make<Label>(item.name()));
    name.setStyle("gain");
    name.setFontSize(22);
    name.setWrapWidth(width - 10);
    name.setAlign(Align::Center);
    name.setAnchor(0.5f, 1);
    name.setPosition(side / 2, -14);
    slot->setScale(0);
    node("container")->addChild(slot, 100);
    addName(slot);
    slots_.push_back(slot);
    return *slot;
  }

  void reveal(size_t place) {
    if (place == slots_.size()) return;
    const double seconds = tables::misc->stoneSummonDuration;
    playSound("draw_item_sound");
    if (const Ref<SpineEffect> burst = createEffect(effectPath("common_effect_bag2"))) {
      burst->setPosition(slots_[place]->position());
      burst->setScale(0);
      node("container")->addChild(burst, 2);
      burst->run(scaleTo(seconds, 1));
      burst->play([burst = burst.get()] { burst->setVisible(false); });
    }
    slots_[place]->run(sequence(scaleTo(seconds, 1), call([this, place] { reveal(place + 1); })));
  }

  std::vector<Ref<Node>> slots_;
};

WINDOW(ExclusiveBuyResultWindow)

}  // namespace
}  // namespace vyn
