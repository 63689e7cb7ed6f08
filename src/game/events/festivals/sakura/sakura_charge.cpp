#include "game/activities/centre/award_rule.h"
#include "game/events/festivals/sakura/sakura_charge_table.h"
#include "names/Activities.h"

namespace vyn {

static const Registered<AwardSteps> sakuraChargeSteps{
    {Activities::SakuraCharge, [](const ActivityFacts& facts) {
       const ActivitySakuraChargeTable& table = *tables::activitySakuraCharge;
       return ladder(facts["is_awards"], facts["charge_count"].integer(), table, table.recharge);
     }}};

}  // namespace vyn
