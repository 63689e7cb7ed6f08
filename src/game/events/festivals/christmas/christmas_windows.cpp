#include "base/pictures/effect.h"
#include "base/tables/item.h"
#include "base/windows/music.h"
#include "base/windows/rule_window.h"
#include "game/activities/centre/activity_list.h"
#include "game/events/festivals/christmas/christmas.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

using namespace christmas;

struct Place {
  Thing thing;
  std::string name;  // in the layout
};
const Place places[] = {{Box, "box"}, {Ball, "ball"}, {Sock, "sock"}, {Flower, "flower"}};

// "christmas_activity": the tree with what the player has found. Its lamps burn once all hangs
// there, and the star can be taken.
class ChristmasActivityWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(activityList());
    for (const Place& place : places) {
      setTexts({{"text_" + place.name, tables::item->name(place.thing)}});
      onTapInTime("gift_" + place.name, [this, place] { explain(place); });
    }
    onTapInTime("gift_star", [this] { takeStar(); });
    onTapInTime("button_hat", [this] { openWindow("exchange_item", {{"item", Item::of(Hat)}}); });
    addTopSidebar(*this, {.onRule = [this] { openWindow("christmas_rule"); }});
    showRewards(*node("star_rewards"), starStep().rewards());
    addEffect("effect_christmas2", *node("christmas_small_back_type2"));
    addEffect("effect_christmas", *node("node_effect"));
    playMusic(*this, "christmas_bgm");
  }

  void onTapInTime(const std::string& name, std::function<void()> action) {
    onTap(name,
          [action = std::move(action)] {
            if (Period::of(activityList().getActivityInfo(Activities::Christmas)).require())
              action();
          },
          {.scale = PressScale::to(1.3f), .limit = {5, 5}});
  }

  static void addEffect(const char* name, Node& parent) {
    const auto effect = createEffect(std::string("skeletons/ui_effect/effect_christmas/") + name);
    if (!effect) return;
    parent.addChild(effect);
    effect->play({}, true);
  }

  void showState() override {
    const bool isComplete = isTreeComplete();
    setShown({{"christmas_small_back_type2", isComplete},
              {"node_effect", isComplete},
              {"christmas_pic", !isComplete},
              {"button_hat", itemCount(Hat) > 0}});
    showRedPoint(*node("gift_star"), isComplete);
    for (const Place& place : places) {
      const int64_t count = itemCount(place.thing);
      setTexts({{"num_" + place.name, count}});
      node("gift_" + place.name)->setOpacity(count > 0 ? 255 : 90);
    }
  }

  void explain(const Place& place) {
    if (const Ref<BaseWindow> info = vyn::openWindow("show_item_info", {{"id", place.thing}})) {
      adaptToWorldPosition(*node("gift_" + place.name), *info);
      info->resetBlockLayer();
    }
  }

  static AwardStep starStep() { return activityList().stepOf(Activities::Christmas, starAward); }

  void takeStar() {
    const auto& name = tables::item->name;
    const std::string ball = name(Ball), flower = name(Flower), box = name(Box), sock = name(Sock);
    if (!isTreeComplete()) return toast(tr("COLLECT_CHRISTMAS_GIFT", ball, flower, box, sock));
    const AwardStep step = starStep();
    offer(*this,
          {.cost = step.cost,
           .brings = step.rewards(),
           .words = tr("EXCHANGE_CHRISTMAS_STAR", ball, flower, box, sock)},
          [step] { activityList().claim(Activities::Christmas, step); });
  }
};
WINDOW(ChristmasActivityWindow)

// "christmas_rule"
class ChristmasRuleWindow : public RuleWindow {
  void layout(const Value&) override {
    setTitle(tr("CHRISTMAS_TITLE"));
    addHeading(tr("CHRISTMAS_RULE_TEXT1"));
    addText(tr("CHRISTMAS_RULE_TEXT2"), '@');
    addHeading(tr("CHRISTMAS_RULE_TEXT3"));
    addText(tr("CHRISTMAS_RULE_TEXT4"), '@');
  }
};
WINDOW(ChristmasRuleWindow)

}  // namespace
}  // namespace vyn
