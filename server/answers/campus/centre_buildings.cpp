// The event centre's buildings: their upgrades, the workshops, the administration and the cabinet.

#include "server/answers/campus/centre_buildings.h"

#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "names/ConsumeItemType.h"
#include "names/EventCentreBuildingType.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::mid;

using CentrePlace = vyn::EventCentreBuildingType;

Value idleBuilding(int lev) {
  return {{"lev", lev}, {"start_time", 0}, {"need_time", 0}, {"new_evolve", 0}};
}

Value& buildingOf(Value& player, int type) {
  if (!vyn::tables::eventCentreTable->has(type)) throw Refusal{notPossible};
  return player.edit("buildings").edit(std::to_string(type));
}

// For an upgrade and a study alike.
bool isUnderWay(const Value& work) { return work["start_time"].integer() > 0; }
int64_t secondsLeftOf(const Value& work, int64_t now) {
  return work["start_time"].integer() + work["need_time"].integer() - now;
}

// Gives it all back, and says so in the reply.
Value withRefund(Value reply, Value& player, const vyn::CentreAmounts& cost) {
  earnCentre(player, cost);
  for (const vyn::CentreAmount& amount : cost) {
    reply.edit("return_res_id").add(amount.money->resource);
    reply.edit("return_res_num").add(amount.count);
  }
  return reply;
}

void raiseBuilding(Value& player, int type) {
  const int lev = centreLevel(player, type) + 1;
  buildingOf(player, type) = idleBuilding(lev).set("new_evolve", 1);
  if (type != CentrePlace::BOOKSHELF) return;
  player.set("book_shelf_lev", lev);
  for (size_t i = 0; i < player["heros"].size(); ++i) {
    player.edit("heros").edit(i).set("book_shelf_lev", lev);
  }
}

// -- Making

Value idleTable(int made = 0) { return {{"is_making", 0}, {"make_item", made}}; }

Value& makingOf(Value& player, int type) {
  if (type != CentrePlace::DESK && type != CentrePlace::PETROOM) throw Refusal{notPossible};
  return player.edit(type == CentrePlace::DESK ? "desk_info" : "pet_cabin_info");
}

int64_t makingLeft(const Value& making, int64_t now) {
  return making["make_start_time"].integer() + making["make_need_time"].integer() - now;
}

Value& runningMaking(Value& player, int type, int64_t now) {
  settleCentre(player, now);
  Value& making = makingOf(player, type);
  if (making["is_making"].toInt() != 1) throw Refusal{notPossible};
  return making;
}

Value makingReply(Value& player, int type, int64_t now) {
  settleCentre(player, now);
  Value reply = makingOf(player, type);
  return reply.set("building_info", buildingOf(player, type));
}

void beginMaking(Value& player, int type, int item, int64_t now) {
  settleCentre(player, now);
  const int lev = centreLevel(player, type);
  if (!(makingOf(player, type) == idleTable()) || !isInTable(vyn::itemsMadeIn(type, lev), item)) {
    throw Refusal{notPossible};
  }
  payCentre(player, vyn::makingCost(item));
  makingOf(player, type) = {{"is_making", 1},
                            {"item_id", item},
                            {"make_start_time", now},
                            {"make_need_time", vyn::makingSeconds(type, lev, item)}};
  countDeed(player, {.name = "centre_making", .kind = type, .id = item});
}

// -- The cabinet

Value idleCabinet() {
  return {
      {"cur_learn_skill", 0}, {"start_time", 0}, {"need_time", 0}, {"recent_complete_skill", 0}};
}

int bookSkillLevel(const Value& player, int skill) {
  return player["book_skills"][std::to_string(skill)].toInt();
}

Value skillsOfBook(const Value& player, int book) {
  Value skills = Value::record();
  for (int skill : vyn::tables::cabinetBookTable->skillId(book)) {
    skills.set(std::to_string(skill), {{"lev", bookSkillLevel(player, skill)}});
  }
  return skills;
}

// The record of the hero who learns it; null when the player lacks that hero.
Value* pupilOf(Value& player, int skill) {
  const int wanted = vyn::tables::cabinetSkillTable->partner(skill);
  for (size_t i = 0; i < player["heros"].size(); ++i) {
    if (vyn::getOriginHeroId(player["heros"][i]["table_id"].toInt()) == wanted) {
      return &player.edit("heros").edit(i);
    }
  }
  return nullptr;
}

void finishStudy(Value& player) {
  const int skill = player["cabinet_info"]["cur_learn_skill"].toInt();
  const int level = bookSkillLevel(player, skill) + 1;
  player.edit("book_skills").set(std::to_string(skill), level);
  if (Value* hero = pupilOf(player, skill)) {
    hero->edit("skill_book_info").set(std::to_string(skill), level);
  }
  player.set("cabinet_info", idleCabinet().set("recent_complete_skill", skill));
}

int runningStudy(Value& player, int64_t now) {
  settleCentre(player, now);
  if (!isUnderWay(player["cabinet_info"])) throw Refusal{notPossible};
  return player["cabinet_info"]["cur_learn_skill"].toInt();
}

}  // namespace

int centreLevel(const Value& player, int building) {
  return player["buildings"][std::to_string(building)]["lev"].toInt();
}

void payCentre(Value& player, const vyn::CentreAmounts& cost) {
  for (const vyn::CentreAmount& amount : cost) pay(player, amount.money->field, amount.count);
}

void earnCentre(Value& player, const vyn::CentreAmounts& amounts) {
  for (const vyn::CentreAmount& amount : amounts) earn(player, amount.money->field, amount.count);
}

void settleCentre(Value& player, int64_t now) {
  const auto isDue = [now](const Value& work) {
    return isUnderWay(work) && secondsLeftOf(work, now) <= 0;
  };
  for (int type = CentrePlace::CABINET; type <= CentrePlace::PETROOM; ++type) {
    if (isDue(player["buildings"][std::to_string(type)])) raiseBuilding(player, type);
  }
  for (int type : {CentrePlace::DESK, CentrePlace::PETROOM}) {
    Value& making = makingOf(player, type);
    if (making["is_making"].toInt() == 1 && makingLeft(making, now) <= 0) {
      making = idleTable(making["item_id"].toInt());
    }
  }
  if (isDue(player["cabinet_info"])) finishStudy(player);
}

INITIAL_VALUE("buildings") {
  Value buildings;
  for (int type = CentrePlace::CABINET; type <= CentrePlace::PETROOM; ++type) {
    buildings.set(std::to_string(type), idleBuilding(1));
  }
  return buildings;
}
INITIAL_VALUE("desk_info") { return idleTable(); }
INITIAL_VALUE("pet_cabin_info") { return idleTable(); }
INITIAL_VALUE("cabinet_info") { return idleCabinet(); }
DAILY_RESET("recycle_energy_used") { return 0; }
DAILY_RESET("conversions") { return Value::record(); }

VETERAN(eventCentre, Features) {
  buildingOf(player, CentrePlace::ADMIN) = idleBuilding(3);
  buildingOf(player, CentrePlace::BOARD) = idleBuilding(2);
  player.set("magic_exp", 5000);
  const vyn::ItemTable& items = *vyn::tables::item;
  for (int item : items.ids()) {
    if (items.subType(item) != vyn::ConsumeItemType::ACTIVITY_CENTER_ITEM) continue;
    takeItem(player, item, itemCount(player, item));
  }
}

// "given building 5 1": its type and its level.
PREPARATION(building) { buildingOf(player, words[0].toInt()) = idleBuilding(words[1].toInt()); }

// "given book_skill 1 2": a skill of a book, and its level.
PREPARATION(book_skill) {
  player.edit("book_skills").set(words[0].text(), words[1]);
  if (Value* hero = pupilOf(player, words[0].toInt())) {
    hero->edit("skill_book_info").set(words[0].text(), words[1]);
  }
}

// -- Upgrades

ANSWER(mid::GET_BUILDING_LIST) {
  settleCentre(player, world.now());
  return {{"building_list", player["buildings"]},
          {"desk_info", player["desk_info"]},
          {"pet_cabin_info", player["pet_cabin_info"]},
          {"cabinet_info", player["cabinet_info"]}};
}

ANSWER(mid::UPGRADE_BUILDING) {
  settleCentre(player, world.now());
  const int type = request["type"].toInt(), lev = centreLevel(player, type);
  if (isUnderWay(buildingOf(player, type)) || lev >= vyn::tables::eventCentreTable->maxLev(type)) {
    throw Refusal{notPossible};
  }
  const vyn::BuildingLevelTable& levels = vyn::buildingLevels(type);
  if (centreLevel(player, levels.typeRequest(lev)) < levels.functionRequestLevel(lev)) {
    throw Refusal{notPossible};
  }
  payCentre(player, vyn::upgradeCost(type, lev));
  Value reply =
      buildingOf(player, type).set("start_time", world.now()).set("need_time", levels.time(lev));
  countDeed(player, {.name = "centre_upgrade", .kind = type});
  return reply.set("type", type);
}

ANSWER(mid::CANCEL_EVOLVE_BUILDING) {
  settleCentre(player, world.now());
  const int type = request["type"].toInt();
  if (!isUnderWay(buildingOf(player, type))) throw Refusal{notPossible};
  const Value building = buildingOf(player, type).set("start_time", 0).set("need_time", 0);
  return withRefund({{"building_info", building}}, player,
                    vyn::upgradeCost(type, building["lev"].toInt()));
}

ANSWER(mid::SPEED_UP_BUILDING) {
  settleCentre(player, world.now());
  const int type = request["type"].toInt();
  const Value building = buildingOf(player, type);
  if (!isUnderWay(building)) throw Refusal{notPossible};
  pay(player, "crystal", vyn::centreSpeedUpPrice(secondsLeftOf(building, world.now())));
  raiseBuilding(player, type);
  return buildingOf(player, type);
}

ANSWER(mid::CONFIRM_BUILDING_UPGRADE) {
  buildingOf(player, request["type"].toInt()).set("new_evolve", 0);
  return Value::record();
}

// -- The desk and the pet room

ANSWER(mid::GET_DESKP_INFO) { return makingReply(player, CentrePlace::DESK, world.now()); }
ANSWER(mid::GET_PET_ROOM_INFO) { return makingReply(player, CentrePlace::PETROOM, world.now()); }

ANSWER(mid::MAKE_ITEM) {
  beginMaking(player, CentrePlace::DESK, request["item_id"].toInt(), world.now());
  return Value::record();
}

ANSWER(mid::MAKE_PET_ITEM) {
  beginMaking(player, CentrePlace::PETROOM, request["item_id"].toInt(), world.now());
  return Value::record();
}

ANSWER(mid::CANCEL_MAKE_ITEM) {
  Value& making = runningMaking(player, request["building_type"].toInt(), world.now());
  const int item = std::exchange(making, idleTable())["item_id"].toInt();
  return withRefund(Value::record(), player, vyn::makingCost(item));
}

ANSWER(mid::ACCELERATE_MAKE_ITEM) {
  const int glue = request["num"].toInt();
  if (glue < 1) throw Refusal{notPossible};
  takeItem(player, vyn::tables::misc->eventCentreAccelerateItem, glue);
  Value& making = runningMaking(player, request["building_type"].toInt(), world.now());
  const auto saved = static_cast<int64_t>(glue * vyn::tables::misc->eventCentreAccelerateTime);
  making.set("make_start_time", making["make_start_time"].integer() - saved);
  return Value::record();
}

ANSWER(mid::CONFIRM_MAKE_ITEM) {
  settleCentre(player, world.now());
  Value& making = makingOf(player, request["building_type"].toInt());
  const int item = making["make_item"].toInt();
  if (item == 0) throw Refusal{notPossible};
  making = idleTable();
  grant(player, {{item, vyn::tables::eventCentreRecipeTable->count(item)}});
  return Value::record();
}

// -- Recycling and the administration

ANSWER(mid::GET_RECYCLE_INFO) {
  settleCentre(player, world.now());
  const Value building = buildingOf(player, CentrePlace::TRASH);
  return {{"building_info", building}, {"used_energy", player["recycle_energy_used"]}};
}

// With luck a piece gives twice as much.
ANSWER(mid::RECYCLE_ITEMS) {
  const vyn::EventCentreRecycleTable& levels = *vyn::tables::eventCentreRecycleTable;
  const int item = request["item_id"].toInt(), lev = centreLevel(player, CentrePlace::TRASH);
  const int64_t count = request["item_num"].toInt();
  const int64_t used =
      player["recycle_energy_used"].integer() + count * vyn::recyclingEnergy(lev, item);
  if (count < 1 || used > levels.energyLimit(lev) || !isInTable(levels.recountItem(lev), item)) {
    throw Refusal{notPossible};
  }
  takeItem(player, item, count);
  player.set("recycle_energy_used", used);
  int crits = 0;
  for (int i = 0; i < count; ++i) crits += engine::dice().whole(1, 100) <= levels.critUp(lev);
  const int resource = vyn::tables::eventCentreResolveTable->resource(item);
  const int gain =
      vyn::tables::eventCentreResolveTable->amount(item) * static_cast<int>(count + crits);
  earnCentre(player, vyn::centreAmounts({resource}, {gain}));
  countDeed(player, {.name = "centre_recycled", .id = item, .count = count});
  return {{"resolve_types", Value::list({resource})},
          {"resolve_nums", Value::list({gain})},
          {"resolve_crits", Value::list({crits})}};
}

ANSWER(mid::GET_ADMIN_INFO) { return {{"info", player["conversions"]}}; }

ANSWER(mid::ADMIN_CONVERSION) {
  settleCentre(player, world.now());
  const int from = request["from_type"].toInt(), to = request["to_type"].toInt();
  const std::string pair = vyn::conversionPairKey(from, to);
  const int made = player["conversions"][pair].toInt(), needed = vyn::conversionSourceLevel(from);
  if (needed == 0 || needed > centreLevel(player, CentrePlace::ADMIN) || from == to ||
      !vyn::isConversionTarget(to) || made >= vyn::ConversionTable::limit) {
    throw Refusal{notPossible};
  }
  const int row = vyn::ConversionTable::rowOf(to, made);
  payCentre(player, vyn::centreAmounts({from}, {vyn::tables::conversionTable->from(row, from)}));
  earnCentre(player, vyn::centreAmounts({to}, {vyn::tables::conversionTable->resource(row)}));
  player.edit("conversions").set(pair, made + 1);
  return Value::record();
}

// -- The cabinet

ANSWER(mid::GET_CABINET_INFO) {
  settleCentre(player, world.now());
  Value books;
  for (int book : vyn::tables::cabinetBookTable->ids()) {
    books.set(std::to_string(book), skillsOfBook(player, book));
  }
  return {{"book_info", books}, {"cabinet_info", player["cabinet_info"]}};
}

ANSWER(mid::LEARN_SKILL) {
  settleCentre(player, world.now());
  const vyn::CabinetSkillTable& skills = *vyn::tables::cabinetSkillTable;
  const int skill = request["skill_id"].toInt(), level = bookSkillLevel(player, skill) + 1;
  const int book = skills.skillbook(skill), star = vyn::tables::cabinetBookTable->star(book);
  const int lev = centreLevel(player, CentrePlace::CABINET);
  const auto isUnlearned = [&](int before) { return bookSkillLevel(player, before) == 0; };
  if (isUnderWay(player["cabinet_info"]) || itemCount(player, book) == 0 || level > star ||
      star > vyn::tables::cabinetTable->itemLevel(lev) || !pupilOf(player, skill) ||
      std::ranges::any_of(skills.lastSkill(skill), isUnlearned)) {
    throw Refusal{notPossible};
  }
  payCentre(player, vyn::bookStudyCost(skill, level));
  player.edit("cabinet_info")
      .set("cur_learn_skill", skill)
      .set("start_time", world.now())
      .set("need_time", vyn::bookStudySeconds(lev, skill, level));
  countDeed(player, {.name = "centre_study", .id = skill});
  return {{"cabinet_info", player["cabinet_info"]}};
}

ANSWER(mid::GIVE_UP_LEARN_SKILL) {
  const int skill = runningStudy(player, world.now());
  player.set("cabinet_info", idleCabinet());
  return withRefund({{"cabinet_info", idleCabinet()}}, player,
                    vyn::bookStudyCost(skill, bookSkillLevel(player, skill) + 1));
}

ANSWER(mid::SPEED_UP_SKILL) {
  const int book = vyn::tables::cabinetSkillTable->skillbook(runningStudy(player, world.now()));
  pay(player, "crystal",
      vyn::centreSpeedUpPrice(secondsLeftOf(player["cabinet_info"], world.now())));
  finishStudy(player);
  return {{"cabinet_info", player["cabinet_info"]},
          {"book_id", book},
          {"book_info", skillsOfBook(player, book)}};
}

ANSWER(mid::CABINET_SKILL_CONFIRM) {
  player.edit("cabinet_info").set("recent_complete_skill", 0);
  return Value::record();
}

}  // namespace server
