#include "game/events/common/server_ranking.h"

namespace vyn {

void openServerRanking(BaseWindow& asker, const Request<>& request, const std::string& window,
                       Ranking shown) {
  const auto ranks = std::make_shared<Value>();
  const auto load = [&asker, &request, ranks](const Done& loaded) {
    request({asker, [ranks, loaded](int code, const Value& reply) {
               if (code == error::OK) *ranks = reply;
               loaded(code, reply);
             }});
  };
  const auto ranking = [ranks, shown](size_t) {
    Ranking now = shown;
    now.players = (*ranks)["rank_list"];
    now.own = (*ranks)["own"];
    now.unranked = "NO_RANK_TEXT";
    return now;
  };
  load(asker.ifOk([&asker, window, load, ranking] {
    openRankings(asker, {.title = "RANKING_LIST", .load = load, .window = window},
                 {.ranking = ranking});
  }));
}

}  // namespace vyn
