#include "game/activities/wishes/ranked_activity.h"
#include "game/events/festivals/grab_gifts/grab_gifts.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/item_rows.h"

namespace vyn {

static std::vector<Reward> prizeOfGenerous(int band) {
  const RedPacketsRankAwardTable& table = *tables::redPacketsRankAward;
  std::vector<Reward> prize = getFormatItemsByIdNums(table.itemId(band), table.itemNum(band));
  if (const int crystals = table.crystal(band); crystals > 0) {
    prize.push_back({CRYSTAL_ICON, crystals});
  }
  return prize;
}

static const Registered<RankedActivity> generous{
    {.id = Activities::RedEnvelope,
     .score = "gifts.crystals_sent",
     .scoreTitle = "ENVELOPE_RANK_SCORE",
     .best = 900,
     .middle = 180,
     .bands = []() -> const Bands& { return tables::redPacketsRankAward->bands; },
     .prize = prizeOfGenerous,
     .load = [](const Done& loaded) { model<RedEnvelope>().getRankInfo(loaded); }}};

}  // namespace vyn
