#include "server/answers/coop/adventures.h"

#include "names/NoticeType.h"
#include "server/answers/social/friends.h"
#include "server/veteran.h"

namespace server {
namespace {

constexpr int adventureIsOver = 75'650;

const Registered<Errand> adventureFinished{
    {"adventure_finished", [](Value&, Game& game, const Value& plan) {
       pushNotice(game, vyn::NoticeType::ADVENTURE_EVENT_FINISH, {{"table_id", plan["table_id"]}});
     }}};

}  // namespace

Value activeAdventure(const Game& game, int kind) {
  const Value& info = game.player["adventures"][std::to_string(kind)];
  if (info["end_time"].integer() <= game.now()) throw Refusal{adventureIsOver};
  return info;
}

void finishAdventure(Game& game, int kind) {
  game.player.edit("adventures").remove(std::to_string(kind));
  plan(game.player, "adventure_finished", game.now() + 2, {{"table_id", kind}});
}

PREPARATION(adventure) {
  player.edit("adventures")
      .set(words[0].text(), {{"table_id", words[0].toInt()},
                             {"special_data", words[1].integer()},
                             {"end_time", game.now() + words[2].integer(3600)}});
}

}  // namespace server
