#pragma once

#include "game/ui/dialogs/rank_window.h"

namespace vyn {

// A ranking that is loaded from the server: before its window opens, and again when it may be old.
//
//   openLoadedRanking(*this, {.title = "RANKING_LIST", .window = "regatta_ranks"},
//                     std::cref(regatta_.getRanks), [](const Value& reply) {
//                       return rankingFromReply(reply, "races", tr("REGATTA_RACES"));
//                     });
void openLoadedRanking(Object& asker, ReadyFrame frame, std::function<void(Done)> ask,
                       std::function<Ranking(const Value& reply)> ranking);

// From a reply that has `rank_list`, and `own` as {rank, score}.
Ranking rankingFromReply(const Value& reply, const char* score, std::string scoreTitle);
// The same for a reply that has only the player's rank, as `self_rank`.
Ranking rankingFromReply(const Value& reply, const char* score, std::string scoreTitle,
                         int64_t ownScore);

}  // namespace vyn
