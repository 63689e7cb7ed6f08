#include "server/answers/campus/houses.h"

#include "base/text/text.h"
#include "game/campus/dormitory/room/furniture_key.h"
#include "game/state/attributes/house_tables.h"
#include "names/DormType.h"
#include "server/belongings.h"
#include "server/changes.h"
#include "server/people.h"

namespace server {
namespace {

constexpr int blueRoom = 1, villa = 2, lounge = 3, greenRoom = 5;
constexpr int firstFurniture = 50160000, dresser = 50160003;

// Keys without the start that all ids of furniture share: "4#1#1#0|12#1#1#0".
Value panelOf(const std::vector<std::string>& shortKeys) {
  vyn::PanelMap map;
  for (const std::string& shortKey : shortKeys) {
    vyn::FurnitureKey key;
    for (const std::string& part : vyn::split(shortKey)) {
      vyn::FurnitureAttrs piece = vyn::resolveKey(part);
      piece.item_id += firstFurniture;
      piece.parent_key = key;
      key = vyn::getKeyByAttrs(piece);
    }
    map[key];
    if (!vyn::isRootItem(key)) map[vyn::resolveKey(key).parent_key].push_back(key);
  }
  return vyn::getFormationMap(map);
}

Value madeUpHouses(int number) {
  Value houses = Value::list();
  int pos = 0;
  for (int tableID : {lounge, blueRoom, greenRoom, blueRoom, villa}) {
    const int id = static_cast<int>(houses.size()) + 1;
    const bool isRoom = tableID == blueRoom || tableID == greenRoom;
    Value house = newHouse(id, tableID, 1, isRoom ? ++pos : 1);
    house.set("record", furnishedRecord(number + id, tableID != lounge));
    house.set("is_hide", id == 4 ? 1 : 0);
    for (int guest = 0; guest < 2; ++guest) {
      house.edit("partner_infos")
          .add({{"partner_id", id * 2 + guest},
                {"table_id", 10001001 + (number + id * 2 + guest) % 12},
                {"lev", 30 + id},
                {"color", 4 + id},
                {"star", 3}});
    }
    addVisitors(house, 3, 0);  // their time isn't shown
    houses.add(house);
  }
  return houses;
}

Value& findHouse(Value& houses, const Value& id) {
  for (size_t i = 0; i < houses.size(); ++i) {
    if (houses[i]["house_id"].integer() == id.integer()) return houses.edit(i);
  }
  throw Refusal{notPossible};
}

// What the player leaves there is kept. The rest is made up again at the next visit.
const Registered<AfterAnswer> leaveOthers{{[](Value& player, World&) {
  const Value visited = player["visited_houses"];
  for (const auto& [host, houses] : visited.fields()) {
    if (!houses.isList()) continue;
    const Value before = madeUpHouses(Value(host).toInt());
    player.edit("visited_houses")
        .set(host, houses == before ? Value() : changesBetween(before, houses));
  }
}}};

}  // namespace

INITIAL_VALUE("houses") {
  return Value::list({newHouse(1, lounge, 1, 1), newHouse(2, greenRoom, 1, 1)});
}

Value& housesOf(Value& player, const Value& hostID) {
  if (hostID.isNothing() || hostID.integer() == player["player_id"].integer()) {
    return player.edit("houses");
  }
  const std::optional<int> number = numberFromID(hostID);
  if (!number) throw Refusal{notPossible};
  Value& houses = player.edit("visited_houses").edit(std::to_string(*number));
  if (houses.isList()) return houses;
  const Value before = madeUpHouses(*number);
  return houses = houses ? withChanges(before, houses) : before;
}

Value& houseOf(Value& player, const Value& request) {
  Value& house = findHouse(housesOf(player, request["host_id"]), request["house_id"]);
  const int64_t self = player["player_id"].integer();
  if (request["host_id"].integer(self) != self && house["is_hide"].integer() == 1) {
    throw Refusal{notPossible};
  }
  return house;
}

Value& ownHouse(Value& player, const Value& houseID) {
  return findHouse(player.edit("houses"), houseID);
}

Value newHouse(int64_t id, int tableID, int floor, int pos) {
  const int last = vyn::tables::dormHouse->areaWidth(tableID) - 1;
  Value furniture = Value::record();
  if (vyn::tables::dormHouse->maintype(tableID) != vyn::DormType::LOUNGE) {
    furniture.set(vyn::getKeyByAttrs({dresser, vyn::RoomCell{1, last}}), "");
  }
  return {
      {"house_id", id},   {"table_id", tableID},
      {"floor", floor},   {"pos", pos},
      {"house_name", ""}, {"is_hide", 0},
      {"expand_lev", 0},  {"record", Value::list({furniture, Value::record(), Value::record()})}};
}

Value furnishedRecord(int taste, bool hasDresser) {
  const bool isAiry = taste % 2 == 0;
  std::vector<std::string> floor{isAiry ? "21#1#1#0" : "22#1#1#0",
                                 isAiry ? "1#10#10#0" : "2#10#10#0",
                                 "8#9#12#0",
                                 "8#9#12#0|16#1#1#0",
                                 "7#5#12#0",
                                 "19#4#4#0",
                                 "4#5#5#0",
                                 "4#5#5#0|13#2#2#0",
                                 "4#5#5#0|14#1#1#0",
                                 "5#5#7#0",
                                 "5#7#5#1",
                                 "6#12#5#1",
                                 "15#12#8#0",
                                 "11#12#2#0"};
  if (hasDresser) floor.push_back("3#2#12#0");
  return Value::list({panelOf(floor),
                      panelOf({isAiry ? "23#1#1#0" : "24#1#1#0", "17#9#3#0", "20#3#5#0"}),
                      panelOf({"17#5#3#1", "18#9#4#1"})});
}

void putInFront(Value& list, const Value& entry) {
  Value::List entries = list.items();
  entries.insert(entries.begin(), entry);
  list = entries;
}

static bool isBy(const Value& writer, const Value& person) {
  return writer["player_id"] == person["player_id"];
}

// Visitors who come again have praised already, and replace their old comment.
void visitorCalls(Value& house, int number, int64_t now) {
  constexpr const char* lines[] = {"So cosy! May I move in?",
                                   "Where did you get that lamp?",
                                   "I came for the tea and stayed for the sofa.",
                                   "The rug really holds the room together.",
                                   "Your window has the best view of the lake.",
                                   "I knocked twice. Your cat let me in.",
                                   "It smells of cinnamon here. Don't change a thing!",
                                   "I counted the cushions. Eleven!",
                                   "That chair squeaks a little song.",
                                   "I will dream of this bookshelf.",
                                   "Even my plant wanted to stay.",
                                   "Who chose the curtains? Well done!",
                                   "Next time I'll bring biscuits."};
  const Value visitor = neighbour(20 + number);
  const Value& praises = house["praises"];
  if (std::ranges::none_of(
          praises, [&](const Value& praise) { return isBy(praise["player_info"], visitor); })) {
    putInFront(house.edit("praises"), {{"player_info", visitor}, {"praise_time", now}});
  }
  Value::List others = house["comments"].items();
  std::erase_if(others,
                [&](const Value& comment) { return isBy(comment["from_player_info"], visitor); });
  house.set("comments", others);
  const int64_t id = house["last_comment_id"].integer() + 1;
  const char* words =
      lines[static_cast<size_t>(house["house_id"].integer() + id) % std::size(lines)];
  putInFront(house.set("last_comment_id", id).edit("comments"),
             {{"comment_id", id},
              {"from_player_info", visitor},
              {"content", words},
              {"praise_num", number == 3 ? 8 : 0}});
}

void addVisitors(Value& house, int count, int64_t now) {
  for (int number = count; number > 0; --number) visitorCalls(house, number, now - number * 5000);
}

Value houseInfo(const Value& player, const Value& house) {
  Value info = house;
  for (const char* kept :
       {"record", "partner_ids", "praises", "comments", "last_comment_id", "exp_time"}) {
    info.remove(kept);
  }
  for (const Value& id : house["partner_ids"]) {
    for (const Value& hero : player["heros"]) {
      if (hero["partner_id"] == id) info.edit("partner_infos").add(hero);
    }
  }
  return info.set("praise_num", house["praises"].size());
}

Value houseList(const Value& player, const Value& houses) {
  Value list = Value::record();
  for (const Value& house : houses) {
    const int kind = vyn::tables::dormHouse->maintype(house["table_id"].toInt());
    list.edit(std::to_string(kind)).add(houseInfo(player, house));
  }
  return list;
}

}  // namespace server
