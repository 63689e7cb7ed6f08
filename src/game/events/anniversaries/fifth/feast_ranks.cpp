#include "game/events/anniversaries/fifth/feast_ranks.h"

#include "base/tables/translation.h"
#include "game/events/common/loaded_ranking.h"

namespace vyn {

void openFeastRanks(BaseWindow& asker, const FeastRanks& ranks) {
  openLoadedRanking(asker,
                    {.title = "FIFTH_ANNI_PARTY_TEXT_12",
                     .note = [] { return tr("FIFTH_ANNI_PARTY_RANK_NOTE"); },
                     .window = ranks.window},
                    std::cref(ranks.load), [ranks](const Value& reply) {
                      Ranking ranking =
                          rankingFromReply(reply, "point", tr(ranks.scoreTitle), ranks.ownPoints());
                      ranking.person = "player_info";
                      return ranking;
                    });
}

}  // namespace vyn
