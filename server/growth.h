#pragma once

#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/whole_record.h"
#include "server/belongings.h"

// Heroes and pets grow on the server by the client's own rules. An answer makes the object from the
// player's record, lets it take its step, and keeps what it has become:
//
//   Ref<Hero> hero = loadHero(player, request["partner_id"]);
//   hero->addExp(300, levelCap(player));
//   saveGrowth(player, *hero);
namespace server {
using engine::Ref;
using vyn::Hero, vyn::Pet, vyn::Unit;

// Both refuse for one that the player doesn't have.
Ref<Hero> loadHero(Value& player, const Value& partnerID);
Ref<Pet> loadPet(Value& player, const Value& petID);
// The wholeRecord() of each of the player's heroes: unlike those that are kept, they contain its
// power.
Value wholeHeroes(const Value& player);
Value& petOf(Value& player, const Value& petID);  // its record, to read and to change
// Stars, level, experience, colour, skills, equipment and its enchanting.
void saveGrowth(Value& player, const Unit& unit);

// Another player's hero, from the params of Hero::fromTable(). Unlike a monster it has only the
// skills that are open to it.
Ref<Hero> generateHero(int tableID, const Value& params);

// A new pet's record. It begins to hatch.
Value& grantPet(Value& player, int tableID, int64_t now);
// A new piece of spirit equipment, which may name the partner_id of its wearer. Returns its number.
int64_t grantSpirit(Value& player, int item, int level = 0, int64_t wearer = 0);

int levelCap(const Value& player);  // of the player's heroes and pets
// Experience, up to that level.
void gainUnitExp(Value& player, Unit& unit, int64_t exp);

// -- Steps that heroes and pets share. Each takes its price, or refuses.

void drinkExp(Value& player, Unit& unit, const Value& drink);  // {item_id, item_num}
void wearFromBag(Value& player, Unit& unit, int slot);
// Makes and wears what the player can afford; with `all`, nothing less than all of it.
void autoEquip(Value& player, Unit& unit, bool all);
// Returns the materials that its enchanting gives back.
Value promote(Value& player, Unit& unit, int lastColor);
// The slots and counts of a request that trains skills.
std::vector<std::pair<int, int>> skillSteps(const Value& request);

// The paid way to the last level of enchanting, for a request with partner_id and equip_index.
Value enchantFully(const Value& request, Value& player);

}  // namespace server
