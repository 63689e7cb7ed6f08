#include "walks/compare_belongings.h"

#include <set>

#include "game/state/player/self_player.h"
#include "server/growth.h"

namespace vyn {
namespace {

// A server's record goes through a unit as well, which fills in what it leaves out.
Value growthOf(const Value& params) {
  Value growth;
  for (const char* field : {"table_id", "star", "lev", "exp", "color", "equips", "skills"}) {
    growth.set(field, params[field]);
  }
  return growth;
}

Value clientsMoney() {
  SelfPlayer& player = selfPlayer();
  Value money = player.changingFields();
  money.set("energy", player.getEnergy()).set("skill_point", player.getSkillPoint());
  money.set("spirit_energy", player.getSpiritEnergy()).remove("invitation");
  money.remove("social");  // the same as the friendship coins
  return money.set("lev", player.lev).set("exp", player.exp);
}

Value serversMoney(const Value& player) {
  const Value kinds = clientsMoney();
  Value money;
  for (const auto& [name, amount] : kinds.fields()) money.set(name, player[name]);
  return money;
}

Value clientsItems() {
  Value items;
  for (const auto& entry : selfPlayer().getBackpack().getItems()) {
    items.set(std::to_string(entry.itemID), entry.itemNum);
  }
  return items;
}

Value serversItems(const Value& player) {
  Value items;
  for (const Value& item : player["items"]) items.set(item["table_id"].text(), item["item_num"]);
  return items;
}

Value spiritsIn(const Value& records) {
  Value spirits;
  for (const Value& record : records) spirits.set(record["spirit_id"].text(), record["table_id"]);
  return spirits;
}

Value clientsSpirits() {
  Value records = Value::list();
  for (const auto& [id, record] : selfPlayer().getBackpack().getSpiritItems()) records.add(record);
  return spiritsIn(records);
}

template <class Units>
Value byNumber(const Units& units, const char* number) {
  Value all;
  for (const auto& unit : units) {
    const Value params = unit->toParams();
    all.set(params[number].text(), growthOf(params).set("force", unit->getZhandouli()));
  }
  return all;
}

template <class Kind>
std::vector<Ref<Kind>> unitsFrom(const Value& records) {
  std::vector<Ref<Kind>> units;
  for (const Value& record : records) units.emplace_back(make<Kind>())->populate(record);
  return units;
}

const Registered<Belonging> ownMoney{{"money", clientsMoney, serversMoney}};
const Registered<Belonging> ownItems{{"item", clientsItems, serversItems}};
const Registered<Belonging> ownSpirits{
    {"spirit equipment", clientsSpirits,
     [](const Value& player) { return spiritsIn(player["spirits"]); }}};
const Registered<Belonging> ownHeroes{
    {"hero", [] { return byNumber(selfPlayer().getHeros(), "partner_id"); },
     [](const Value& player) {
       return byNumber(unitsFrom<Hero>(server::wholeHeroes(player)), "partner_id");
     }}};
const Registered<Belonging> ownPets{
    {"pet", [] { return byNumber(selfPlayer().getPets(), "pet_id"); },
     [](const Value& player) { return byNumber(unitsFrom<Pet>(player["pets"]), "pet_id"); }}};

}  // namespace

Value belongingsOfClient() {
  Value all;
  for (const Belonging& kind : Registered<Belonging>::all()) all.set(kind.name, kind.ofClient());
  return all;
}

Value belongingsOf(const Value& player) {
  Value all;
  for (const Belonging& kind : Registered<Belonging>::all()) {
    all.set(kind.name, kind.ofServer(player));
  }
  return all;
}

std::vector<std::string> differencesBetween(const Value& client, const Value& server,
                                            const std::string& name) {
  if (!client.isRecord() && !server.isRecord()) {
    const Value here = client ? client : 0, there = server ? server : 0;
    if (here == there) return {};
    return {name + "is " + toJson(here) + " on the client and " + toJson(there) + " on the server"};
  }
  std::set<std::string> fields;
  for (const Value* side : {&client, &server}) {
    for (const auto& [field, value] : side->fields()) fields.insert(field);
  }
  std::vector<std::string> all;
  for (const std::string& field : fields) {
    const auto found = differencesBetween(client[field], server[field], name + field + " ");
    all.insert(all.end(), found.begin(), found.end());
  }
  return all;
}

}  // namespace vyn
