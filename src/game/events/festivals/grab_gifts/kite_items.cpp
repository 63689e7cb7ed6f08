#include "game/activities/centre/activity_list.h"
#include "game/items/backpack/item_action.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

bool isKiteItem(int item) { return item >= 50001091 && item <= 50001093; }

void useKiteItem(BackpackWindow&, int) {
  if (activityList().isActivityOpen(Activities::Kite)) return openFeature("kite");
  toast(tr("ACTIVITY_END"));
}

const Registered<ItemAction> kiteItems{{ItemAction::Kite, isKiteItem, useKiteItem}};

}  // namespace
}  // namespace vyn
