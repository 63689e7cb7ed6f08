#include "game/events/anniversaries/fifth/feast_ranks.h"

#include "base/tables/translation.h"
#include "game/ui/dialogs/rank_window.h"

namespace vyn {

void openFeastRanks(BaseWindow& asker, const FeastRanks& ranks) {
  const auto places = std::make_shared<Value>();
  const auto load = [&asker, ranks, places](const Done& loaded) {
    ranks.load({asker, [places, loaded](int code, const Value& reply) {
                  if (code == error::OK) *places = reply;
                  loaded(code);
                }});
  };
  const auto ranking = [ranks, places](size_t) {
    return Ranking{.players = (*places)["rank_list"],
                   .person = "player_info",
                   .score = "point",
                   .scoreTitle = tr(ranks.scoreTitle),
                   .own = {{"rank", (*places)["self_rank"]}, {"point", ranks.ownPoints()}},
                   .unranked = "NO_RANK_TEXT"};
  };
  load(asker.ifOk([&asker, ranks, load, ranking] {
    openRankings(asker,
                 {.title = "FIFTH_ANNI_PARTY_TEXT_12",
                  .note = [] { return tr("FIFTH_ANNI_PARTY_RANK_NOTE"); },
                  .load = load,
                  .window = ranks.window},
                 {.ranking = ranking});
  }));
}

}  // namespace vyn
