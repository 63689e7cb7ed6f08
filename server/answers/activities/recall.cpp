#include "names/Activities.h"
#include "server/answers/activities/running.h"
#include "server/veteran.h"

namespace server {
namespace {

const Registered<RunningActivity> comingBack{
    {.id = vyn::Activities::Recall, .tell = [](Value& details, const Value& player, Game&) {
       details.edit("base_info").set("recall_time", player["recall_time"].integer());
     }}};

const Registered<AtNewDay> noteReturn{{[](Value& player, Game& game, int64_t passed) {
  constexpr int longAbsence = 14;
  if (passed >= longAbsence && player.has("activities")) player.set("recall_time", game.now());
}}};

}  // namespace

PREPARATION(long_away) { player.set("recall_time", game.now()); }

}  // namespace server
