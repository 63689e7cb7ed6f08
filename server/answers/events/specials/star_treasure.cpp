// Stars in the Shadow. The details keep the whole floor as `hidden` and which of its cells were
// lifted; the client only learns of those.

#include "game/events/specials/star_treasure/star_treasure.h"

#include "engine/core/random.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/crowd.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid;
namespace stars = vyn::starTreasure;

// A floor has some holes, but the last one has none.
std::vector<int> newFloor(int floor) {
  constexpr int holes = 3;
  std::vector<int> cells = vyn::tables::starTreasureExplore->specialItem(floor);
  if (floor < stars::lastFloor()) cells.insert(cells.end(), holes, stars::hole);
  const vyn::StarTreasureItemTable& items = *vyn::tables::starTreasureItem;
  std::vector<double> weights;
  for (int id : items.ids()) weights.push_back(items.ratio(id));
  while (std::ssize(cells) < stars::cells) {
    cells.push_back(items.ids()[engine::dice().weighted(weights)]);
  }
  engine::dice().shuffle(cells);
  return cells;
}

void enterFloor(Value& details, int floor) {
  Value status = Value::record();
  for (int item : vyn::tables::starTreasureExplore->specialItem(floor)) {
    status.set(std::to_string(item), 0);
  }
  details.set("current_floor", floor)
      .set("max_floor", std::max(floor, details["max_floor"].toInt()))
      .set("award_status", status)
      .set("hidden", newFloor(floor))
      .set("lifted", std::vector<int>(stars::cells));
}

const Registered<ServedActivity> starsInTheShadow{
    {.id = Activities::StarTreasure,
     .begin = [](const Value&, World&) -> Value {
       Value details{{"records", Value::list()}};
       enterFloor(details, 1);
       return details;
     },
     .tell =
         [](Value& details, const Value&, World&) {
           Value map = Value::list();
           for (int cell = 0; cell < stars::cells; ++cell) {
             const bool isLifted = details["lifted"][cell].toInt() != 0;
             map.add(isLifted ? details["hidden"][cell].toInt() : stars::shadow);
           }
           details.set("shadow_map", map);
           details.remove("hidden");
           details.remove("lifted");
           details.remove("records");
         }}};

Value grantCell(Value& player, int floor, int cell) {
  if (stars::isSpecial(cell)) return grant(player, {{cell, stars::specialCount(floor, cell)}});
  const vyn::StarTreasureItemTable& items = *vyn::tables::starTreasureItem;
  if (cell == stars::hole || items.type(cell) == vyn::StarTreasureItemTable::Nothing) {
    return Value::list();
  }
  return grant(player, {{items.itemId(cell), items.itemNum(cell)}});
}

void addTo(Value& awards, const Value& found) {
  for (size_t i = 0; i < awards.size(); ++i) {
    if (awards[i]["table_id"] != found["table_id"]) continue;
    const int64_t before = awards[i]["item_num"].integer();
    awards.edit(i).set("item_num", before + found["item_num"].integer());
    return;
  }
  awards.add(found);
}

void keepRecord(Value& details, const Value& awards) {
  if (awards.empty()) return;
  const int floor = details["current_floor"].toInt();
  Value& records = details.edit("records");
  const size_t last = records.size() - 1;
  if (records.empty() || records[last]["floor"].toInt() != floor) {
    records.add({{"floor", floor}, {"awards", awards}});
    return;
  }
  for (const Value& award : awards) addTo(records.edit(last).edit("awards"), award);
}

// The floor's part of a reply.
Value floorNow(World& world) {
  return detailsNow(world, Activities::StarTreasure,
                    {"shadow_map", "max_floor", "current_floor", "award_status"});
}

ANSWER(mid::STAR_TREASURE_INFO) {
  return {{"details", activityRecord(world, Activities::StarTreasure)["details"]}};
}

// A lamp lifts the shadow, a spade digs a hole, and without a tool the player goes down a hole.
ANSWER(mid::STAR_TREASURE_NEXT) {
  const int cell = request["cell"].toInt() - 1, tool = request["tool"].toInt();
  const Value details = playableDetails(world, Activities::StarTreasure);
  if (cell < 0 || cell >= stars::cells) throw Refusal{notPossible};
  const int floor = details["current_floor"].toInt();
  const bool isLifted = details["lifted"][cell].toInt() != 0;
  if (tool == 0) {
    if (!isLifted || details["hidden"][cell].toInt() != stars::hole) throw Refusal{notPossible};
    enterFloor(playableDetails(world, Activities::StarTreasure), floor + 1);
    return floorNow(world);
  }
  const bool digs = tool == stars::spade();
  if (isLifted || (!digs && tool != stars::lamp()) || (digs && floor >= stars::lastFloor())) {
    throw Refusal{notPossible};
  }
  takeItem(player, tool, 1);
  const int found = details["hidden"][cell].toInt();
  const Value awards = grantCell(player, floor, found);

  Value& kept = playableDetails(world, Activities::StarTreasure);
  const auto place = static_cast<size_t>(cell);
  kept.edit("lifted").edit(place) = 1;
  if (digs) kept.edit("hidden").edit(place) = stars::hole;
  if (stars::isSpecial(found)) kept.edit("award_status").set(std::to_string(found), 1);
  keepRecord(kept, awards);
  return floorNow(world).set("awards", awards);
}

ANSWER(mid::STAR_TREASURE_RESTART) {
  enterFloor(playableDetails(world, Activities::StarTreasure), 1);
  return floorNow(world);
}

ANSWER(mid::STAR_TREASURE_BUY) {
  playableDetails(world, Activities::StarTreasure);
  const vyn::StarTreasureShopTable& shop = *vyn::tables::starTreasureShop;
  const int id = request["id"].toInt();
  if (!shop.getSellPrice(id)) throw Refusal{notPossible};
  const std::vector<Gift> goods{{shop.getItem(id), shop.getItemNum(id)}};
  requireRoom(player, goods);
  pay(player, "crystal", *shop.getSellPrice(id));
  grant(player, goods);
  return Value::record();
}

ANSWER(mid::STAR_TREASURE_RECORD) {
  const Value own = activityDetails(world, Activities::StarTreasure)["records"];
  const vyn::StarTreasureExploreTable& floors = *vyn::tables::starTreasureExplore;
  constexpr int max = 20;
  const Crowd finders{.seed = Activities::StarTreasure, .perHour = 2};
  Value others = Value::list();
  for (const Crowd::Deed& found : finders.latest(world.now() - OneDaySec, world.now(), max)) {
    const int floor = found.number(1, static_cast<int>(floors.ids().size()));
    const int item = floors.specialItem(floor).front();
    others.add(
        {{"player_name", found.person()["player_name"]},
         {"floor", floor},
         {"awards", {{{"table_id", item}, {"item_num", stars::specialCount(floor, item)}}}}});
  }
  return {{"self_record", own}, {"world_record", others}};
}

}  // namespace
}  // namespace server
