#pragma once

#include "base/requests/request.h"
#include "game/ui/dialogs/rank_window.h"

namespace vyn {

// A ranking that the server tells as {rank_list, own}: asks for it, shows it in the window of that
// name, and asks anew when it may be old.
//
//   openServerRanking(*this, regatta_.getRanks, "regatta_rank",
//                     {.score = "races", .scoreTitle = tr("REGATTA_RACES")});
void openServerRanking(BaseWindow& asker, const Request<>& request, const std::string& window,
                       Ranking shown);

}  // namespace vyn
