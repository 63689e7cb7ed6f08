#include "game/events/common/loaded_ranking.h"

namespace vyn {

void openLoadedRanking(Object& asker, ReadyFrame frame, std::function<void(Done)> ask,
                       std::function<Ranking(const Value& reply)> ranking) {
  const auto latest = std::make_shared<Value>();
  frame.load = [&asker, ask, latest](const Done& loaded) {
    ask(loaded.after(asker, [latest](const Value& reply) { *latest = reply; }));
  };
  frame.load(doneIfOk(asker, [&asker, frame, latest, ranking] {
    openRankings(asker, frame, {.ranking = [latest, ranking](size_t) { return ranking(*latest); }});
  }));
}

Ranking rankingFromReply(const Value& reply, const char* score, std::string scoreTitle) {
  return {.players = reply["rank_list"],
          .score = score,
          .scoreTitle = std::move(scoreTitle),
          .own = reply["own"]};
}

Ranking rankingFromReply(const Value& reply, const char* score, std::string scoreTitle,
                         int64_t ownScore) {
  Ranking ranking = rankingFromReply(reply, score, std::move(scoreTitle));
  ranking.own = {{"rank", reply["self_rank"]}, {score, ownScore}};
  return ranking;
}

}  // namespace vyn
