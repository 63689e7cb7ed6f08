#include "game/events/common/row_prizes.h"

#include "game/ui/rewards/dimmed.h"
#include "game/ui/rewards/reward_row.h"

namespace vyn {

void showRowPrizes(LayoutHost& host, EventModel& event, std::function<std::vector<Claim>()> rows,
                   float align, const std::string& list) {
  showClaims(host, {.rows = std::move(rows),
                    .claim = [&event](const Claim& row, Done done) { event.claim(row.id, done); },
                    .list = list,
                    .decorate =
                        [align](LayoutHost& cell, const Claim& row) {
                          showRewards(*cell.node("rewards"), row.rewards,
                                      {.gap = 8, .align = align});
                          setDimmed(*cell.node("rewards"), row.isClaimed);
                          cell.setShown({{"claim", row.isReady()},
                                         {"waiting", !row.isReady() && !row.isClaimed},
                                         {"done", row.isClaimed}});
                        }});
}

}  // namespace vyn
