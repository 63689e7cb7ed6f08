// The torn pictures. The details keep how far each type of piece has come as `counts`, and which
// pieces lie in their places as `put`.

#include "game/events/specials/jigsaw/jigsaw_tables.h"
#include "names/NoticeType.h"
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
          .begin = [](const Value&, World&) -> Value {
            return {{"put", std::vector<int>(jigsaw::pieces)},
                    {"is_awards", std::vector<int>(jigsaw::rewards(activity).ids().size())}};
          },
          .tell =
              [](Value& details, const Value& player, World&) {
                // Pieces that were found and forgotten still pay their rows at the end.
                const bool isOver = keptRound(player, activity).has("is_over");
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
                details.remove("counts");
                details.remove("put");
              }};
}
const Registered<ServedActivity> pictures[] = {Registered(pictureOf<Activities::Jigsaw>()),
                                               Registered(pictureOf<Activities::Jigsaw2>())};

// Tells the client how far a type of piece has come, as soon as that grows.
void tellCounts(const Value& known, World& world, int activity, int notice) {
  const auto countsOf = [activity](const Value& player) -> const Value& {
    return keptRound(player, activity)["details"]["counts"];
  };
  for (const auto& [type, count] : countsOf(world.player).fields()) {
    if (count.integer() <= countsOf(known)[type].integer()) continue;
    world.pushNotice(notice, {{"type", Value(type).toInt()}, {"count", count}});
  }
}
const Registered<OnClientSync> grownCounts{{[](const Value& known, World& world) {
  tellCounts(known, world, Activities::Jigsaw, vyn::NoticeType::JIGSAW_CHANGE);
  tellCounts(known, world, Activities::Jigsaw2, vyn::NoticeType::JIGSAW2_CHANGE);
}}};

void tellOfPicture(World& world, const Value& player) {
  const std::string text = player["player_name"].text() + " has put the whole picture together!";
  world.push(world.player["region"].toInt(), mid::BROCAST_FINISH_JIGSAW,
             {{"msg", {{"content", text}}}});
}

Value putPiece(World& world, int activity, int id) {
  playableDetails(world, activity);
  const Value infos = activityRecord(world, activity)["details"]["jig_infos"];
  if (id < 1 || id > jigsaw::pieces || !jigsaw::isReady(activity, infos[id - 1])) {
    throw Refusal{notPossible};
  }
  Value& put = playableDetails(world, activity).edit("put");
  put.edit(static_cast<size_t>(id - 1)) = 1;
  if (!isInTable(put.integers(), 0)) tellOfPicture(world, world.player);
  return Value::record();
}

ANSWER(mid::Load_Jigsaw_Info) {
  return {{"details", activityRecord(world, Activities::Jigsaw)["details"]}};
}
ANSWER(mid::LOAD_JIGSAW2_INFO) {
  return {{"details", activityRecord(world, Activities::Jigsaw2)["details"]}};
}
ANSWER(mid::Put_Jigsaw) {
  return putPiece(world, Activities::Jigsaw, request["jigsaw_id"].toInt());
}
ANSWER(mid::PUT_JIGSAW2) {
  return putPiece(world, Activities::Jigsaw2, request["jigsaw_id"].toInt());
}

const Registered<EachSecond> picturesOfOthers{{[](Value&, World& world) {
  for (int activity : {Activities::Jigsaw, Activities::Jigsaw2}) {
    const Crowd others{.seed = activity, .perHour = 3};
    for (const Crowd::Deed& done : others.latest(world.now() - 1, world.now(), 1)) {
      if (isActivityPlayable(world, activity)) tellOfPicture(world, done.person());
    }
  }
}}};

// Of both pictures, as far as they are open.
PREPARATION(all_pieces_found) {
  for (int activity : {Activities::Jigsaw, Activities::Jigsaw2}) {
    if (!isActivityOpen(world, activity)) continue;
    for (int id = 1; id <= jigsaw::pieces; ++id) {
      constexpr int enough = 100'000;
      const std::string type = std::to_string(jigsaw::table(activity).type(id));
      activityDetails(world, activity).edit("counts").set(type, enough);
    }
  }
}
// "given fights_for_pieces 1410": the second type has come as far as twenty.
PREPARATION(fights_for_pieces) {
  activityDetails(world, words[0].toInt()).edit("counts").set("2", 20);
}

}  // namespace
}  // namespace server
