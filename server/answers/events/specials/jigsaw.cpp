// The torn pictures. The details keep how far each type of piece has come as `counts`, and which
// pieces lie in their places as `put`.

#include "game/events/specials/jigsaw/jigsaw_tables.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/crowd.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid;
namespace jigsaw = vyn::jigsaw;

template <int activity>
ServedActivity pictureOf() {
  return {.id = activity,
          .begin = [](const Value&, Game&) -> Value {
            return {{"put", std::vector<int>(jigsaw::pieces)},
                    {"is_awards", std::vector<int>(jigsaw::rewards(activity).ids().size())}};
          },
          .tell =
              [](Value& details, const Value& player, Game&) {
                // Pieces that were found and forgotten still pay their rows at the end.
                const bool isOver = player["activities"][std::to_string(activity)].has("is_over");
                Value infos = Value::list(), reached = Value::list();
                for (int id = 1; id <= jigsaw::pieces; ++id) {
                  const int type = jigsaw::table(activity).type(id);
                  Value piece{{"jigsaw_id", id},
                              {"count", details["counts"][std::to_string(type)].integer()},
                              {"is_put", details["put"][id - 1].toInt()}};
                  if (isOver && jigsaw::isReady(activity, piece)) piece.set("is_put", 1);
                  infos.add(piece);
                }
                for (int id : jigsaw::rewards(activity).ids()) {
                  const std::vector<int>& pieces = jigsaw::rewards(activity).pieceIds(id);
                  reached.add(std::ranges::all_of(
                      pieces, [&](int piece) { return jigsaw::isPut(infos[piece - 1]); }));
                }
                details.set("jig_infos", infos).set("can_award", reached);
              }};
}
const Registered<ServedActivity> pictures[] = {Registered(pictureOf<Activities::Jigsaw>()),
                                               Registered(pictureOf<Activities::Jigsaw2>())};

void tellOfPicture(Game& game, const Value& player) {
  const std::string text = player["player_name"].text() + " has put the whole picture together!";
  game.push(game.player["region"].toInt(), mid::BROCAST_FINISH_JIGSAW,
            {{"msg", {{"content", text}}}});
}

Value putPiece(Game& game, int activity, int id) {
  playedDetails(game, activity);
  const Value infos = activityRecord(game, activity)["details"]["jig_infos"];
  if (id < 1 || id > jigsaw::pieces || !jigsaw::isReady(activity, infos[id - 1])) {
    throw Refusal{notPossible};
  }
  Value& put = playedDetails(game, activity).edit("put");
  put.edit(static_cast<size_t>(id - 1)) = 1;
  if (std::ranges::count(put.integers(), 0) == 0) tellOfPicture(game, game.player);
  return Value::record();
}

Value load(Game& game, int activity) {
  const Value record = activityRecord(game, activity);
  return record ? record : Value::record();
}

ANSWER(mid::Load_Jigsaw_Info) { return load(game, Activities::Jigsaw); }
ANSWER(mid::LOAD_JIGSAW2_INFO) { return load(game, Activities::Jigsaw2); }
ANSWER(mid::Put_Jigsaw) { return putPiece(game, Activities::Jigsaw, request["jigsaw_id"].toInt()); }
ANSWER(mid::PUT_JIGSAW2) {
  return putPiece(game, Activities::Jigsaw2, request["jigsaw_id"].toInt());
}

const Registered<EachSecond> picturesOfOthers{{[](Value&, Game& game) {
  for (int activity : {Activities::Jigsaw, Activities::Jigsaw2}) {
    const Crowd others{.seed = activity, .perHour = 3};
    for (const Crowd::Deed& done : others.latest(game.now() - 1, game.now(), 1)) {
      if (isActivityPlayed(game, activity)) tellOfPicture(game, done.person());
    }
  }
}}};

// Of both pictures, as far as they are open.
PREPARATION(all_pieces_found) {
  for (int activity : {Activities::Jigsaw, Activities::Jigsaw2}) {
    if (!isActivityOpen(game, activity)) continue;
    for (int id = 1; id <= jigsaw::pieces; ++id) {
      constexpr int enough = 100'000;
      const std::string type = std::to_string(jigsaw::table(activity).type(id));
      activityDetails(game, activity).edit("counts").set(type, enough);
    }
  }
}
// "given fights_for_pieces 1410": the second type has come as far as twenty.
PREPARATION(fights_for_pieces) {
  activityDetails(game, words[0].toInt()).edit("counts").set("2", 20);
}

}  // namespace
}  // namespace server
