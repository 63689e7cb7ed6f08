#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/campus/dormitory/dorm.h"
#include "game/campus/dormitory/house_equipment.h"
#include "game/campus/dormitory/room/room_plan.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/progress/campaign_tables.h"
#include "names/SubRankType.h"
#include "names/SystemBroadcast.h"
#include "names/mid.h"
#include "server/answers/campus/houses.h"
#include "server/answers/modes/stages.h"
#include "server/answers/tasks/ranks.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/veteran.h"

// The player's own houses. Visits are in dormitory_visits.cpp.
namespace server {
using vyn::DormType, vyn::HouseRecord, vyn::mid;
namespace {

constexpr int furnitureRefused = 76001;

int comfortOf(const Value& house) {
  return vyn::RoomPlan(HouseRecord::from(house).size(), house["record"]).getTotalComfort();
}

Value rankingByComfort(const Value& player) {
  int64_t comfort = 0;
  for (const Value& house : player["houses"]) comfort += comfortOf(house);
  return rankingByScore(player, vyn::SubRankType::DORM_COMFORT_RANK, comfort, 3000);
}
const Registered<OwnRanking> comfortRanking{
    {vyn::SubRankType::DORM_COMFORT_RANK, rankingByComfort}};

void countFurniture(const Value& record, std::map<int, int64_t>& counts) {
  for (const Value& panel : record) {
    for (const auto& [key, children] : panel.fields()) ++counts[vyn::resolveKey(key).item_id];
  }
}

// Writes into a hero's record where it lives; an empty `house` means nowhere.
void tellHero(Value& player, const Value& id, const Value& house, Value& reply) {
  Value& hero = heroOf(player, id);
  if (hero["house_equips"].empty())
    hero.set("house_equips", std::vector<int>(vyn::houseEquipSlots));
  const Value info{{"house_id", house["house_id"].integer()},
                   {"house_table_id", house["table_id"].integer()},
                   {"house_comfort", comfortOf(house)},
                   {"house_expand_lev", house["expand_lev"].integer()},
                   {"house_equips", hero["house_equips"]}};
  for (const auto& [name, field] : info.fields()) hero.set(name, field);
  reply.edit("changed_heroes").set(id.text(), info);
}

// The reply after a house has changed.
Value tellOfHouse(Value& player, const Value house, Value reply = {}) {
  for (const Value& id : house["partner_ids"]) tellHero(player, id, house, reply);
  return reply.set("house_info", houseInfo(player, house));
}

// Those in the lounge get the experience of each full hour.
Value payLounge(Value& player, const Value& houseID, int64_t now) {
  constexpr int64_t hour = 3600;
  Value& house = ownHouse(player, houseID);
  const int64_t since = house["exp_time"].integer(now), hours = (now - since) / hour;
  if (HouseRecord::from(house).kind() != DormType::LOUNGE || hours < 1) return {};
  house.set("exp_time", since + hours * hour);
  const int64_t exp = hours * static_cast<int64_t>(vyn::loungeExp(comfortOf(house)));
  Value reply;
  for (const Value& id : Value(house["partner_ids"])) {
    const Ref<Hero> hero = loadHero(player, id);
    const int64_t before = hero->getExp();
    hero->addExp(exp, levelCap(player));
    if (hero->getExp() <= before) continue;
    saveGrowth(player, *hero);
    reply.edit("exp_partners").add({{"partner_id", id}, {"exp", hero->getExp()}});
  }
  return reply;
}

void completeExpansion(Value& house, World& world) {
  house.set("expand_lev", house["expand_lev"].integer() + 1).set("expand_start_time", 0);
  const Value& owner = world.player;
  const Value news{{"msg_type", vyn::SystemBroadcast::DORM_EXPAND},
                   {"region_id", owner["region"]},
                   {"player_name", owner["player_name"]}};
  world.push(owner["region"].toInt(), mid::ACTIVITY_BROADCAST, {{"msg", news}});
}

bool canStandThere(const vyn::RoomPlan& plan, int panel, const vyn::FurnitureKey& key) {
  const vyn::FurnitureAttrs piece = vyn::resolveKey(key);
  if (!vyn::isPlacedKey(key)) return false;
  if (!vyn::tables::dormFurnitureItem->has(piece.item_id)) return true;  // limited only in number
  if (piece.panel() != panel || !plan.find(key)) return false;
  const vyn::RoomCell cell = piece.cell(), last = plan.geometry().getItemMaxCoord(piece);
  return !vyn::isRootItem(key) ||
         (cell.x >= 0 && cell.y >= 0 && cell.x <= last.x && cell.y <= last.y);
}

// The first piece that the player hasn't got or that is out of place. What the house has had
// already may stay.
std::optional<std::string> wrongKeyOf(const Value& player, const Value& house,
                                      const Value& record) {
  std::map<int, int64_t> had, inAllHouses, placed;
  countFurniture(house["record"], had);
  for (const Value& other : player["houses"]) countFurniture(other["record"], inAllHouses);
  const vyn::RoomPlan plan(HouseRecord::from(house).size(), record);
  for (int panel : vyn::dormPanels) {
    for (const auto& [key, children] : record[panel - 1].fields()) {
      const int item = vyn::resolveKey(key).item_id;
      const int64_t owned = vyn::tables::dormFurnitureItem->has(item) ? itemCount(player, item) : 0;
      if (++placed[item] > had[item] + std::max<int64_t>(owned - inAllHouses[item], 0)) return key;
      if (!house["record"][panel - 1].has(key) && !canStandThere(plan, panel, key)) return key;
    }
  }
  for (const auto& [item, count] : had) {
    // A dresser that was taken out could never be brought back.
    const bool isDresser = vyn::tables::dormFurnitureItem->isDresser(item);
    if (isDresser && placed[item] < count) throw Refusal{notPossible};
  }
  return {};
}

}  // namespace

ANSWER(mid::OPEN_HOUSE) {
  const int key = request["item_id"].toInt(), kind = vyn::tables::dormHouseKey->type(key);
  const int floor = request["floor"].toInt(), pos = request["pos"].toInt();
  const auto building = std::ranges::find(vyn::dormBuildings, kind, &vyn::DormBuilding::kind);
  const std::vector<int>& rows = vyn::tables::dormHouse->getIds();
  const auto row =
      std::ranges::find_if(rows, [key](int id) { return vyn::tables::dormHouse->key(id) == key; });
  std::vector<HouseRecord> neighbours;
  for (const Value& house : player["houses"]) {
    if (HouseRecord::from(house).kind() == kind) neighbours.push_back(HouseRecord::from(house));
  }
  if (building == std::end(vyn::dormBuildings) || row == rows.end() ||
      !isInTable(openFunctions(player), building->function) || floor < 1 ||
      floor > vyn::floorsOf(neighbours).count || pos < 1 || pos > vyn::roomsOnFloor(floor) ||
      vyn::houseAt(neighbours, floor, pos)) {
    throw Refusal{notPossible};
  }
  takeItem(player, key, 1);
  const Value house = newHouse(std::ssize(player["houses"].items()) + 1, *row, floor, pos);
  player.edit("houses").add(house);
  return {{"house_info", houseInfo(player, house)}};
}

ANSWER(mid::GET_HOUSE_DETAIL) {
  Value& house = houseOf(player, request);
  const Value detail{{"house_id", house["house_id"]}, {"record", house["record"]}};
  const int64_t self = player["player_id"].integer();
  if (request["host_id"].integer(self) != self) return {{"house_detail", detail}};

  const HouseRecord info = HouseRecord::from(house);
  if (info.expand_start_time > 0 && info.expansionEnd() <= world.now())
    completeExpansion(house, world);
  Value reply = payLounge(player, info.house_id, world.now());
  std::map<int, int64_t> inUse;
  for (const Value& any : player["houses"]) countFurniture(any["record"], inUse);
  for (const auto& [item, count] : inUse)
    reply.edit("item_record").set(std::to_string(item), count);
  return tellOfHouse(player, ownHouse(player, info.house_id), reply.set("house_detail", detail));
}

ANSWER(mid::SAVE_FURNITURES) {
  const Value& record = request["furniture_record"];
  Value& house = ownHouse(player, request["house_id"]);
  if (!record.isList() || record.size() != std::size(vyn::dormPanels)) throw Refusal{notPossible};
  if (const auto key = wrongKeyOf(player, house, record)) {
    return {{"error_code", furnitureRefused}, {"wrong_key", *key}};
  }
  const Value reply = tellOfHouse(player, house.set("record", record));
  countDeed(player, {"house_furnished"});
  return reply;
}

// A hero lives in one house only, so moving in may empty a bed elsewhere.
ANSWER(mid::ENTER_HERO) {
  const HouseRecord info = HouseRecord::from(ownHouse(player, request["house_id"]));
  const std::vector<int> ids = request["partner_ids"].integers();
  if (info.coolTime(world.now()) > 0 || std::ssize(ids) > info.heroNumLimit() ||
      std::ranges::any_of(ids, [&](int id) { return std::ranges::count(ids, id) > 1; })) {
    throw Refusal{notPossible};
  }
  // A hero who is moved out of the lounge keeps the experience of the hours there.
  Value reply;
  for (const Value& house : Value(player["houses"])) {
    const Value paid = payLounge(player, house["house_id"], world.now());
    for (const Value& gain : paid["exp_partners"]) reply.edit("exp_partners").add(gain);
  }
  for (const Value& house : Value(player["houses"])) {
    const bool isTarget = house["house_id"].integer() == info.house_id;
    std::vector<int> stay = house["partner_ids"].integers();
    for (int id : isTarget ? stay : std::vector<int>()) tellHero(player, id, {}, reply);
    if (isTarget || !std::erase_if(stay, [&](int id) { return isInTable(ids, id); })) continue;
    const Value left = ownHouse(player, house["house_id"]).set("partner_ids", stay);
    reply.edit("changed_houses").set(house["house_id"].text(), houseInfo(player, left));
  }
  Value& house = ownHouse(player, info.house_id).set("partner_ids", ids);
  house.set("last_enter_time", world.now()).set("exp_time", world.now());
  return tellOfHouse(player, house, reply);
}

ANSWER(mid::HOUSE_EQUIP) {
  const Value house = ownHouse(player, request["house_id"]);
  const Ref<Hero> hero = loadHero(player, house["partner_ids"][0]);
  const int slot = request["index"].toInt(), item = vyn::nth(hero->getDormItemList(), slot);
  if (item <= 0 || slot > hero->getStar() || !vyn::mayUseDresser(*hero) ||
      vyn::nth(hero->getHouseEquips(), slot) != 0 ||
      hero->getLevel() < vyn::tables::item->level(item)) {
    throw Refusal{notPossible};
  }
  takeItem(player, item, 1);
  hero->setHouseEquip(slot, item);
  heroOf(player, hero->getHeroID()).set("house_equips", hero->getHouseEquips());
  return tellOfHouse(player, house);
}

ANSWER(mid::CHANGE_HOUSE_NAME) {
  const std::string name = request["house_name"].text();
  if (name.empty() || vyn::getTextLen(name) > vyn::maxHouseNameLength) throw Refusal{notPossible};
  return tellOfHouse(player, ownHouse(player, request["house_id"]).set("house_name", name));
}

ANSWER(mid::HIDE_HOUSE) {
  Value& house = ownHouse(player, request["house_id"]);
  return tellOfHouse(player, house.set("is_hide", 1 - house["is_hide"].integer()));
}

ANSWER(mid::START_EXPAND_HOUSE) {
  const HouseRecord info = HouseRecord::from(ownHouse(player, request["house_id"]));
  if (!info.isCanExpand() || info.expand_start_time > 0) throw Refusal{notPossible};
  const int level = info.expansions() + 1;
  const vyn::DormExpandTable& expansions = *vyn::tables::dormExpand;
  for (const Gift& price : giftsOf(expansions.costItems(level), expansions.costNums(level))) {
    takeItem(player, price.item, price.count);
  }
  return tellOfHouse(player, ownHouse(player, info.house_id).set("expand_start_time", world.now()));
}

ANSWER(mid::FINISH_EXPAND_HOUSE) {
  const HouseRecord info = HouseRecord::from(ownHouse(player, request["house_id"]));
  if (info.expand_start_time <= 0) throw Refusal{notPossible};
  pay(player, "crystal", vyn::skipExpansionPrice(info.expansionEnd() - world.now()));
  completeExpansion(ownHouse(player, info.house_id), world);
  return tellOfHouse(player, ownHouse(player, info.house_id));
}

ANSWER(mid::BUY_GLUE) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  const int times = player["buy_glue_times"].toInt() + 1;
  if (player["glue"].integer() >= misc.glueBuyLimit ||
      times > vyn::tables::vip->numGlue(player["vip"].integer())) {
    throw Refusal{notPossible};
  }
  pay(player, "crystal", vyn::tables::refreshCost->buyGlueCost(times));
  earn(player, "glue", misc.glueBuyNumber);
  player.set("buy_glue_times", times);
  return {{"buy_glue_times", times}};
}

// Once the dormitory is open, the later stages also hold what its rooms need.
static const Registered<ExtraDrops> furnitureDrops{{[](const Value& player, int stage) {
  constexpr int firstChapter = 3, featherPillow = 50033001;
  std::vector<Gift> found;
  if (vyn::tables::campaign->chapter(stage) < firstChapter ||
      !isInTable(openFunctions(player), int{vyn::FunctionID::ID_DORM_NORMAL})) {
    return found;
  }
  engine::Dice& dice = engine::dice();
  const vyn::ItemTable& items = *vyn::tables::item;
  const int furniture = dice.drawOne(vyn::tables::dormFurnitureItem->getIds());
  if (const int drawing = vyn::tables::dormFurnitureItem->paper(furniture)) {
    found.push_back({vyn::nth(items.compose(drawing), 1), 2});
    found.push_back({dice.drawOne(items.compose(furniture)), 3});
  }
  if (dice.chance(0.05)) found.push_back({dice.drawOne(vyn::tables::dormHouseKey->ids()), 1});
  if (dice.chance(0.2)) found.push_back({vyn::tables::misc->expandCostItem, 1});
  if (dice.chance(0.05)) found.push_back({featherPillow, 1});
  return found;
}}};

// A lived-in blue room, a villa and a lounge; the green room is left to be furnished.
VETERAN(dormitory, Features) {
  constexpr int blueRoom = 1, villa = 2;
  player.set("glue", 60);
  const int64_t room = std::ssize(player["houses"].items()) + 1;
  player.edit("houses").add(newHouse(room, blueRoom, 1, 2)).add(newHouse(room + 1, villa, 1, 1));
  ownHouse(player, 1).set("record", furnishedRecord(0, false));
  ownHouse(player, room + 1).set("record", furnishedRecord(1, true));
  Value& home = ownHouse(player, room).set("record", furnishedRecord(0, true));
  addVisitors(home.set("house_name", "The nest"), 23, world.now());

  std::map<int64_t, std::vector<int>> residents{{room, {9001001, 10001010, 10001016}},
                                                {1, {10001011, 10001013}}};
  for (const auto& [id, tableIDs] : residents) {
    Value& house = ownHouse(player, id).set("exp_time", world.now() - 3 * 3600);
    for (int tableID : tableIDs) {
      for (const Value& hero : player["heros"]) {
        if (hero["table_id"] == tableID) house.edit("partner_ids").add(hero["partner_id"]);
      }
    }
    tellOfHouse(player, house);
  }
  for (int furniture : {50160001, 50160004, 50160005, 50160011}) {
    grant(player, {{vyn::tables::dormFurnitureItem->paper(furniture), 1}});
  }
}

// "given expanding 600": the veteran's villa is ready in that many seconds.
PREPARATION(expanding) {
  for (const Value& house : Value(player["houses"])) {
    if (!HouseRecord::from(house).isCanExpand()) continue;
    const int64_t start = world.now() + words[0].integer() - vyn::tables::dormExpand->costTimes(1);
    ownHouse(player, house["house_id"]).set("expand_start_time", start);
  }
}

}  // namespace server
