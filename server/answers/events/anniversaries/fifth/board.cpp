#include "game/events/anniversaries/fifth/board/board_tables.h"

#include "engine/core/random.h"
#include "game/activities/draws/prize_pool.h"
#include "names/mid.h"
#include "server/answers/events/anniversaries/fifth/feast.h"
#include "server/belongings.h"
#include "server/veteran.h"

// The board game of A Hundred Presents. The details keep it as `mono_info`: the cell `pos`, the
// throws that are left (move_time) and the lap (round).
namespace server {
namespace {

using vyn::mid, vyn::nth;

const vyn::FifthAnniMonopolyMisc& boardMisc() { return *vyn::tables::fifthAnniMonopolyMisc; }

const Registered<ServedActivity> boardGame{
    {.id = feast,
     .begin = [](const Value&, World& world) -> Value {
       return {{"mono_info", {{"pos", 1}, {"move_time", boardMisc().throwsADay}, {"round", 1}}},
               {"day_of_throws", dayOf(world.now())}};
     },
     // Days of absence bring their throws, too.
     .newDay =
         [](Value& details, const Value&, World& world) {
           const int64_t today = dayOf(world.now());
           const int64_t days = today - details["day_of_throws"].integer(today - 1);
           Value& info = details.set("day_of_throws", today).edit("mono_info");
           const int64_t left = info["move_time"].integer();
           const int64_t more =
               std::min<int64_t>(left + days * boardMisc().throwsADay, boardMisc().maxThrows);
           info.set("move_time", std::max(left, more));
         }}};

// One of the outcomes of a cell's kind, counted from 1.
int outcomeOn(int kind) {
  vyn::PrizePool pool;
  for (int weight : vyn::tables::fifthAnniMonopolyAward->weight(kind)) {
    pool.prizes.push_back({static_cast<int>(pool.prizes.size()) + 1, 1.0 * weight});
  }
  Value kept = Value::record();
  const std::vector<int> drawn = pool.draw(kept, 1);
  return drawn.empty() ? 0 : drawn.front();
}

// Grants what a stop on the cell brings, and returns it as one leg of the move.
Value legTo(Value& player, int cell, int steps, bool bringsExtra) {
  const int kind = vyn::tables::fifthAnniMonopolyMap->typeId(cell);
  const int outcome = outcomeOn(kind);
  Value awards = Value::list();
  const auto add = [&](int gift) {
    if (gift == 0) return;
    for (const Value& award : grantGift(player, gift)) awards.add(award);
  };
  add(nth(vyn::tables::fifthAnniMonopolyAward->param(kind), outcome));
  if (bringsExtra) add(boardMisc().gift);
  return {{"move", steps}, {"award_id", outcome}, {"awards", awards}};
}

// A throw beyond the start stops there, too.
ANSWER(mid::FIFTH_ANNI_MONOPOLY_MOVE) {
  const Value info = playableDetails(world, feast)["mono_info"];
  if (info["move_time"].toInt() < 1) throw Refusal{notPossible};
  const int face = engine::dice().whole(1, 6);
  const int toStart = boardMisc().cells + 1 - info["pos"].toInt();
  const Value moved = vyn::afterThrow(info, face);
  playableDetails(world, feast).set("mono_info", moved);

  const int to = moved["pos"].toInt(), lap = moved["round"].toInt();
  const bool isRound = lap > info["round"].toInt();
  Value legs = Value::list();
  if (isRound) legs.add(legTo(player, 1, toStart, boardMisc().lapsToGift(lap) == 0));
  if (!isRound || to > 1) legs.add(legTo(player, to, isRound ? face - toStart : face, false));
  return {{"move_info", legs}};
}

// "given board 18 5 3": the figure stands on this cell, with this many throws left, in this lap.
PREPARATION(board) {
  playableDetails(world, feast)
      .set("mono_info", {{"pos", words[0].toInt()},
                         {"move_time", words[1].toInt()},
                         {"round", words[2].toInt(1)}});
}

}  // namespace
}  // namespace server
