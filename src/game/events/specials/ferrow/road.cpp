#include "game/events/specials/ferrow/road.h"

#include <cmath>

#include "base/tables/misc.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

namespace vyn::ferrow {

void equaliseStrength(Unit& copy) { HeroStandard{}.apply(copy); }

Ref<Unit> lentMember(int tableID, bool isPet) {
  constexpr int stars = 5;
  const Ref<Unit> lent = isPet ? Ref<Unit>(Pet::uncollected(tableID, {{"star", stars}}))
                               : Ref<Unit>(Hero::uncollected(tableID, {{"star", stars}}));
  equaliseStrength(*lent);
  return lent;
}

void rest(Value& member) {
  member.set("hp", member["max_hp"]).set("mp", 0).set("is_reborn", 0).set("health", Unhurt);
}

Value atHome(const Value& members) {
  Value party = Value::list();
  for (Value member : members) {
    if (member["is_friend"]) continue;
    rest(member);
    party.add(member);
  }
  return party;
}

int pointOn(const Value& map) {
  int reached = 0;
  for (int point = 1; const Value& one : map["points"]) {
    if (const int state = one["state"].toInt(); state == Here || state == Passed) reached = point;
    ++point;
  }
  return reached;
}

void meet(Value& details, int event) {
  details.edit("base_info").set("event_id", event);
  const Value& map = details["map_info"];
  int point = pointOn(map);
  if (entryAt(map["points"], point)["state"].toInt() != Here) ++point;
  if (point > std::ssize(map["points"])) return;
  setField(details, "map_info.points." + std::to_string(point),
           {{"event_id", event}, {"state", Here}});
}

const std::vector<int>& nextDialogues(int event, int dialogue) {
  return dialogue == 0 ? tables::ferrowMazeEvent->dialog(event)
                       : tables::ferrowEventDialog->next(dialogue);
}

int skillOfParty(const Value& members, int type) {
  int best = 0;
  for (const Value& member : members) {
    if (!isFighter(member) || !isAlive(member)) continue;
    const int skill = tables::ferrowHero->ferrowSkill(member["table_id"].toInt());
    if (tables::ferrowSkill->type(skill) != type) continue;
    if (nth(tables::ferrowSkill->num(skill), 1) > nth(tables::ferrowSkill->num(best), 1)) {
      best = skill;
    }
  }
  return best;
}

int bonusOfParty(const Value& members, int type) {
  return nth(tables::ferrowSkill->num(skillOfParty(members, type)), 1);
}

int amountOf(const Value& members, int dialogue) {
  const int type = tables::ferrowEventDialog->skillType(dialogue);
  const int bonus = type == 0 ? 0 : bonusOfParty(members, type);
  const int percent = type == FerrowSkillTable::Guard ? 100 - bonus : 100 + bonus;
  return static_cast<int>(
      std::lround(tables::ferrowEventDialog->resultNum(dialogue) * percent / 100.0));
}

int chanceToAvoid(const Value& members, int event) {
  const int chance = tables::ferrowMazeEvent->rate(event);
  return chance == 0 ? 0 : std::min(chance + bonusOfParty(members, FerrowSkillTable::Sneak), 100);
}

int priceOfProvision(const Value& members, int item) {
  return tables::ferrowShop->cost(item) * (100 - bonusOfParty(members, FerrowSkillTable::Trader)) /
         100;
}

std::optional<int64_t> priceOfHelpers(int count, bool arePets) {
  const std::vector<int>& prices =
      arePets ? tables::misc->ferrowForestHelperPetCost : tables::misc->ferrowForestHelperCost;
  if (count > std::ssize(prices)) return {};
  int64_t sum = 0;
  for (int helper = 1; helper <= count; ++helper) sum += nth(prices, helper);
  return sum;
}

std::optional<int64_t> priceOfHelpers(const Value& members) {
  int heroes = 0, pets = 0;
  for (const Value& member : members) {
    heroes += member["partner_type"].toInt() == LentHero;
    pets += member["partner_type"].toInt() == LentPet;
  }
  const auto forHeroes = priceOfHelpers(heroes, false), forPets = priceOfHelpers(pets, true);
  if (!forHeroes || !forPets) return {};
  return *forHeroes + *forPets;
}

int priceOfGuide(int point) {
  const std::map<int, int> costs = tables::ferrowSweepExploreCost->getCostInfo(roadLength + 1);
  const auto found = costs.find(point + 1);
  return found == costs.end() ? 0 : found->second;
}

}  // namespace vyn::ferrow
