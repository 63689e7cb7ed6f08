#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/exchanges/exchange_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The Doll Maker's Window: he takes old dolls back for other things.
namespace vyn {
namespace {

int oldDoll() { return tables::misc->getValue("activity_torvane_doll_item").toInt(); }

const Registered<Activity> dollShop{
    {.id = Activities::DollShop,
     .steps =
         [](const ActivityFacts&) {
           const ActivityTorvaneDollShopTable& table = *tables::activityTorvaneDollShop;
           AwardSteps steps;
           for (int row : table.ids()) {
             steps.push_back({.id = row,
                              .text = tables::item->name(table.itemID(row)),
                              .items = {{table.itemID(row), table.itemNum(row)}},
                              .cost = {{oldDoll(), table.dollCost(row)}},
                              .limit = std::max(table.buyLimit(row), 0),
                              .counter = "is_awards." + std::to_string(row)});
           }
           return steps;
         },
     .status =
         [](const Value&) {
           return tr("DRAW_TICKETS", tables::item->name(oldDoll()), itemCount(oldDoll()));
         }}};

}  // namespace
}  // namespace vyn
