#pragma once

#include "game/ui/dialogs/rank_window.h"

namespace vyn {

// A ranking that has to be asked for: before its window opens, and again when it may be old.
//
//   openAskedRanking(*this, {.title = "RANKING_LIST", .window = "regatta_ranks"},
//                    std::cref(regatta_.getRanks), [](const Value& reply) {
//                      return usualRanking(reply, "races", tr("REGATTA_RACES"));
//                    });
void openAskedRanking(Object& asker, ReadyFrame frame, std::function<void(Done)> ask,
                      std::function<Ranking(const Value& reply)> ranking);

// The usual one: the reply has `rank_list`, and `own` as {rank, score}.
Ranking usualRanking(const Value& reply, const char* score, std::string scoreTitle);
// Or it has only the place, as `self_rank`.
Ranking usualRanking(const Value& reply, const char* score, std::string scoreTitle,
                     int64_t ownScore);

}  // namespace vyn
