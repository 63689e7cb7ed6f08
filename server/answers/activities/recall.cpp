#include "base/tables/misc.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/people.h"
#include "server/veteran.h"

// A round lasts as long as an absence that counts, so that a returning player begins a new one.
namespace server {
using vyn::Activities;

namespace {

constexpr int longAbsence = 14;

const Registered<ServedActivity> comingBack{
    {.id = Activities::Recall,
     .days = longAbsence,
     .begin = [](const Value&, World&) -> Value {
       return {{"base_info", {{"recalled_player", 0}}}};
     },
     .tell =
         [](Value& details, const Value& player, World&) {
           details.edit("base_info").set("recall_time", player["recall_time"].integer());
         },
     // It would puzzle newcomers.
     .isOpen =
         [](const Value&, const Value& player) {
           return player["recall_time"].integer() > 0 ||
                  player["lev"].integer() >= vyn::tables::misc->activityRecallShowLevel;
         },
     .end = [](const Value&, Value& player) { player.set("recall_time", 0); }}};

// The old round ends first, and with it an earlier return. The next one begins with this day, and
// with the missions for returning players.
void noteReturn(Value& player, World& world) {
  activityRecord(world, Activities::Recall);
  editRound(player, Activities::Recall) = {};
  player.set("recall_time", world.now());
}
const Registered<AtNewDay> returns{{[](Value& player, World& world, int64_t passed) {
  if (passed >= longAbsence && player.has("activities")) noteReturn(player, world);
}}};

}  // namespace

ANSWER(vyn::mid::RECALL_PLAYER_SURE) {
  Value& info = activityDetails(world, Activities::Recall).edit("base_info");
  const Value& caller = request["recalled_player"];
  const bool mayName =
      player["recall_time"].integer() > 0 && info["recalled_player"].integer() == 0;
  if (!mayName || !otherWithID(caller)) throw Refusal{notPossible};
  info.set("recalled_player", caller.integer());
  return Value::record();
}

PREPARATION(long_away) { noteReturn(player, world); }

}  // namespace server
