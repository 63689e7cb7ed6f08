#include "game/activities/wishes/ranked_activity.h"
#include "game/events/festivals/grab_gifts/gift_event.h"

namespace vyn {

static const Registered<RankedActivity> generous{
    {.id = Activities::RedEnvelope,
     .score = "gifts.crystals_sent",
     .scoreTitle = "ENVELOPE_RANK_SCORE",
     .best = 900,
     .middle = 180,
     .bands = []() -> const Bands& { return tables::redPacketsRankAward->bands; },
     .prize = [](int band) { return prizeOf(*tables::redPacketsRankAward, band); }}};

}  // namespace vyn
