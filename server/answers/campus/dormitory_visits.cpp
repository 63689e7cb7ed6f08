#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/campus/dormitory/dorm.h"
#include "names/mid.h"
#include "server/answers/campus/houses.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/people.h"

namespace server {
using vyn::mid;
namespace {

Value dormitoryOf(Value& player, const Value& hostID) {
  using vyn::FunctionID;
  const Value houses = housesOf(player, hostID);
  const int64_t self = player["player_id"].integer();
  const std::vector<int> ofOthers{FunctionID::ID_DORM_NORMAL, FunctionID::ID_DORM_VILLA};
  return {{"house_list", houseList(player, houses)},
          {"open_functions", hostID.integer(self) == self ? openFunctions(player) : ofOthers}};
}

// Nobody praises or comments at home.
Value& visitedHouse(Value& player, const Value& request) {
  const int64_t self = player["player_id"].integer();
  if (request["host_id"].integer(self) == self) throw Refusal{notPossible};
  return houseOf(player, request);
}

Value sliceOf(const Value& list, const Value& request) {
  Value slice = Value::list();
  const auto start = static_cast<size_t>(std::max(request["start"].toInt(), 0));
  const auto max = static_cast<size_t>(std::max(request["offset"].toInt(20), 0));
  for (size_t i = start; i < list.size() && slice.size() < max; ++i) slice.add(list[i]);
  return slice;
}

// Somebody looks in each day, at one room after the other.
const Registered<AtNewDay> dailyVisitor{{[](Value& player, World& world, int64_t) {
  constexpr int visitors = 40;
  const int64_t day = dayOf(world.now());
  const auto room = static_cast<size_t>(day) % std::max<size_t>(player["houses"].size(), 1);
  const bool isOpen = isInTable(openFunctions(player), int{vyn::FunctionID::ID_DORM_NORMAL}) &&
                      player["houses"][room]["is_hide"].integer() == 0;
  if (isOpen) {
    visitorCalls(player.edit("houses").edit(room), static_cast<int>(day % visitors), world.now());
  }
}}};

// The best comments are listed apart from the others, but counted with them.
Value boardOf(const Value& house, const Value& request) {
  constexpr int praiseOfTheBest = 5;
  Value best = Value::list(), others = Value::list();
  for (const Value& comment : house["comments"]) {
    (comment["praise_num"].integer() >= praiseOfTheBest ? best : others).add(comment);
  }
  return {{"best_comments", best},
          {"comment_list", sliceOf(others, request)},
          {"comment_num", house["comments"].size()}};
}

size_t positionOfComment(const Value& house, const Value& request) {
  for (size_t i = 0; i < house["comments"].size(); ++i) {
    if (house["comments"][i]["comment_id"] == request["comment_id"]) return i;
  }
  throw Refusal{notPossible};
}

}  // namespace

ANSWER(mid::GET_HOUSE_LIST) { return dormitoryOf(player, request["host_id"]); }

ANSWER(mid::VISIT_RANDOM_HOUSE) {
  const Value host = neighbour(engine::dice().whole(8, 19));
  return {{"host_info", host}, {"house_infos", dormitoryOf(player, host["player_id"])}};
}

// A second tap takes the praise back.
ANSWER(mid::PRAISE_HOUSE) {
  const Value self = asOthersSee(player);
  Value& house = visitedHouse(player, request);
  const bool praises = house["is_has_praise"].integer() == 0;
  if (praises) {
    putInFront(house.edit("praises"), {{"player_info", self}, {"praise_time", world.now()}});
  } else {
    house.edit("praises").remove(size_t{0});
  }
  house.set("is_has_praise", praises ? 1 : 0);
  const Value reply{{"praise_num", house["praises"].size()},
                    {"is_has_praise", house["is_has_praise"]}};
  if (praises) countDeed(player, {"house_praised"});
  return reply;
}

ANSWER(mid::GET_DORM_PRAISE_LIST) {
  const Value& praises = ownHouse(player, request["house_id"])["praises"];
  return {{"praise_list", sliceOf(praises, request)}, {"total_num", praises.size()}};
}

ANSWER(mid::GET_DORM_COMMENT_LIST) { return boardOf(houseOf(player, request), request); }

ANSWER(mid::COMMENT_HOUSE) {
  const std::string content = request["content"].text();
  // The client cuts comments by their width: a wide last letter may exceed the limit by one.
  if (content.empty() || vyn::getTextLenNewTTF(content) > vyn::maxHouseCommentLength + 1) {
    throw Refusal{notPossible};
  }
  const Value self = asOthersSee(player);
  Value& house = visitedHouse(player, request);
  const int64_t id = house["last_comment_id"].integer() + 1;
  putInFront(house.set("last_comment_id", id).edit("comments"),
             {{"comment_id", id}, {"from_player_info", self}, {"content", content}});
  return boardOf(house, {});
}

ANSWER(mid::PRAISE_COMMENT) {
  Value& house = visitedHouse(player, request);
  Value& comment = house.edit("comments").edit(positionOfComment(house, request));
  const int change = comment["is_has_praise"].integer() == 0 ? 1 : -1;
  comment.set("is_has_praise", change > 0 ? 1 : 0);
  comment.set("praise_num", comment["praise_num"].integer() + change);
  return {{"comment_info", comment}, {"best_comments", boardOf(house, {})["best_comments"]}};
}

ANSWER(mid::DELETE_COMMENT) {
  Value& house = ownHouse(player, request["house_id"]);
  house.edit("comments").remove(positionOfComment(house, request));
  return Value::record();
}

}  // namespace server
