#include "names/mid.h"
#include "server/game.h"

namespace server {
using vyn::mid;

ANSWER(mid::GET_PRACTICE_INFO) { return {{"last_time", player["practice_time"].integer()}}; }

}  // namespace server
