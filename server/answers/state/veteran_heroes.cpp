#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "names/AwakeTwiceStage.h"
#include "names/SKILL_INDEX.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
namespace {

// How far one of the veteran's heroes or pets has come.
struct Career {
  int tableID, star, level, color;
  int worn;  // slots, from the first on
};

void follow(const Career& career, Value& record, Value& player) {
  record.set("table_id", career.tableID).set("star", career.star);
  record.set("lev", career.level).set("color", career.color);
  const Ref<Unit> unit = record.has("pet_id") ? Ref<Unit>(Pet::from(record)) : Hero::from(record);
  unit->setExp(unit->totalExp(career.level - 1) + unit->getAddExp() / 3, career.level);
  for (int slot = 1; slot <= career.worn; ++slot) unit->wear(slot);
  for (int slot = 1; slot <= vyn::SKILL_INDEX::TotalNum; ++slot) {
    const int held = unit->getSkillLevel(slot);
    if (held > 0) unit->setSkillLevel(slot, std::max(held, career.level * 4 / 5));
  }
  saveGrowth(player, *unit);
}

Value& recordOfHero(Value& player, int tableID) {
  for (const Value& hero : player["heros"]) {
    if (hero["table_id"].toInt() == tableID) return heroOf(player, Value(hero["partner_id"]));
  }
  return heroOf(player, grantHero(player, tableID)["partner_id"]);
}

// The first of them has all that a hero can have.
void equipWrenFully(Value& player) {
  const int64_t id = recordOfHero(player, 11001001)["partner_id"].integer();
  Value spirits = Value::list();
  for (int item : {50061001, 50061002, 50061003, 50061004, 50061025, 50061026}) {
    spirits.add(grantSpirit(player, item, 12, id));
  }
  heroOf(player, id)
      .set("spirit_equip", spirits)
      .set("fumos", Value::list({700, 300, 300, 100, 100, 0}))
      .set("inscript_items", Value::list({50016701, 50016702, 50016703}))
      .set("element_equips", Value::list({5, 2, 6, 14}))
      .set("element_levels", Value::list({6, 4, 2, 1}))
      .set("element_bak_equips", Value::list({5, 2, 6, 14, 7}))
      .set("element_bak_levels", Value::list({6, 4, 2, 1, 3}))
      .set("skin_ids", {{"10002101", -1}})
      .set("practice_attr", Value::list({64, 31, 72}))
      .set("evo_stage", 2)
      .set("evo_attr_points", {{"30", 15}, {"5", 9}})
      .set("favor_degree", 84)
      .set("is_like", 1);
}

}  // namespace

// From nearly new to fully grown. Pip, Tovi, Caspian and Nettie are left to be summoned.
VETERAN(heroes, Belongings) {
  constexpr Career careers[] = {
      {11001001, 5, 100, 16, 6}, {11001002, 5, 90, 13, 4}, {10001006, 5, 85, 12, 0},
      {10001007, 4, 80, 11, 6},  {10001012, 4, 72, 10, 3}, {11001005, 4, 75, 12, 2},
      {10001009, 5, 60, 8, 6},   {10001003, 3, 48, 7, 5},  {10001016, 5, 40, 5, 2},
      {10001010, 2, 26, 4, 0},   {10001011, 2, 12, 2, 3},  {10001013, 1, 3, 1, 0},
      {9001001, 6, 80, 1, 5}};
  for (const Career& career : careers) {
    const int first = vyn::tables::hero->beforeAwaken(career.tableID);
    Value& record = recordOfHero(player, first != 0 ? first : career.tableID);
    if (career.tableID == 11001001) record.set("twice_awake_stage", vyn::AwakeTwiceStage::COMPLETE);
    follow(career, record, player);
  }
  equipWrenFully(player);
  recordOfHero(player, 9001001).set("equips", Value::list({13, 6, 3, 1, 1, 0}));
  recordOfHero(player, 10001010)
      .set("skin_ids", {{"10002110", -1}})
      .set("current_skin_id", 10002110);
  for (int item : {50061005, 50061011, 50061012, 50061013, 50061014, 50061021}) {
    grantSpirit(player, item, 0, 0);
  }
}

// Moth is left to be hatched.
VETERAN(pets, Belongings) {
  for (const Career& career : {Career{11003001, 4, 80, 11, 2}, Career{10003002, 2, 30, 4, 1}}) {
    Value& pet = grantPet(player, career.tableID, world.now() - 30 * vyn::OneDaySec);
    follow(career, pet.set("is_born", 1).set("is_show", 1), player);
  }
}

}  // namespace server
