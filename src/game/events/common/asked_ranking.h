#pragma once

#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"

namespace vyn {

// A ranking that has to be asked for: before its window opens, and again when it may be old.
//
//   openAskedRanking(*this, "summer_ranks", [this](Done done) { summer_.askRanks(done); },
//                    [this] { return Ranking{.players = summer_.ranks()["rank_list"]}; });
inline void openAskedRanking(Object& asker, const char* window, std::function<void(Done)> ask,
                             std::function<Ranking()> ranking) {
  const auto open = [&asker, window, ask, ranking](int code, const Value&) {
    if (code != error::OK) return;
    openRankings(asker, {.title = "RANKING_LIST", .load = ask, .window = window},
                 {.ranking = [ranking](size_t) { return ranking(); }});
  };
  ask({asker, open});
}

// The usual one: the reply has rank_list and self_rank.
inline Ranking usualRanking(const Value& reply, const char* score, std::string scoreTitle,
                            int64_t own) {
  return {.players = reply["rank_list"],
          .score = score,
          .scoreTitle = std::move(scoreTitle),
          .own = {{"rank", reply["self_rank"]}, {score, own}},
          .unranked = "NO_RANK_TEXT"};
}

}  // namespace vyn
