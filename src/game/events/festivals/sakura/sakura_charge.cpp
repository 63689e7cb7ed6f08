#include "game/activities/centre/activity.h"
#include "game/events/festivals/sakura/sakura_charge_table.h"
#include "names/Activities.h"

namespace vyn {

static const Registered<Activity> sakuraCharge{
    {.id = Activities::SakuraCharge,
     .counts = {{"charge_count", deed::charged}},
     .steps = stepsBy(tables::activitySakuraCharge, &ActivitySakuraChargeTable::recharge,
                      "charge_count")}};

}  // namespace vyn
