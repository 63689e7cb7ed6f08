#include <algorithm>

#include "base/data/lists.h"
#include "base/tables/item.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/events/festivals/christmas/christmas.h"
#include "game/items/backpack/item_action.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// One thing of the great fir can be handed in from the bag, for a smaller gift.
namespace vyn {
namespace {

bool hangsOnTree(int item) { return isInTable(christmas::onTree, item); }

void handInAlone(BackpackWindow& bag, int item) {
  for (const AwardStep& step : stepsOf(Activities::Christmas, christmas::window)) {
    if (step.cost.size() != 1 || step.cost[0].id != item) continue;
    if (!checkBagRoom(step.rewards())) return;
    return activityList().claim(Activities::Christmas, step, {},
                                bag.ifOk([&bag] { bag.updateItems(); }));
  }
  toast(tr("ACTIVITY_END"));
}

void askToHandIn(BackpackWindow& bag, int item) {
  const auto& name = tables::item->name;
  using namespace christmas;
  askBeforeUse(
      bag,
      tr("EXCHANGE_CHRISTMAS_ITEM", name(item), name(Ball), name(Flower), name(Box), name(Sock)),
      [&bag, item] { handInAlone(bag, item); });
}

const Registered<ItemAction> thingsOfTree{
    {ItemAction::ChristmasAward, hangsOnTree, askToHandIn, "BACKPACK_TEXT_3"}};

}  // namespace
}  // namespace vyn
