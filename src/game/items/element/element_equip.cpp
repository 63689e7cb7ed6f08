#include "game/items/element/element_equip.h"

#include "base/models/events.h"
#include "game/items/element/element_strth_table.h"
#include "game/state/backpack/element_equip_table.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(ElementEquip)
RECORD(ElementEquipRedMark, "elementEquipRedMark")

namespace {

int kindOf(int id) { return tables::elementEquip->equipType(tables::elementEquip->itemID(id)); }

// What taking a piece apart gives back. The reply doesn't say it.
auto yieldOf(int id, int level) {
  return [=](const Value&) {
    Value awards = Value::list();
    for (const auto& [item, count] : tables::elementStrth->yield(level, kindOf(id))) {
      awards.add({{"table_id", item}, {"item_num", count}});
    }
    return awards;
  };
}

}  // namespace

void ElementEquip::change(Ask& request, Hero& hero, Done done) {
  request
      .onOk([hero = Ref<Hero>(&hero)](const Value& reply) {
        hero->applyElementEquips(reply);
        dispatchEvent(event::HERO_ELEMENT_EQUIP_CHANGED);
      })
      .then(done.onlyOk());
}

void ElementEquip::equipElementItem(Hero& hero, int id, int slot, bool isInBag, Done done) {
  Ask request(*this, mid::ELEMENT_EQUIP,
              {{"partner_id", hero.getHeroID()}, {"equip_id", id}, {"equip_pos", slot}});
  if (isInBag) request.spend(tables::elementEquip->itemID(id), 1);
  change(request, hero, std::move(done));
}

void ElementEquip::strengthenElementItem(Hero& hero, int id, int level, Done done) {
  Ask request(*this, mid::ELEMENT_LEV_UP, {{"partner_id", hero.getHeroID()}, {"equip_id", id}});
  for (const auto& [item, count] : tables::elementStrth->cost(level, kindOf(id))) {
    request.spend(item, count);
  }
  change(request, hero, std::move(done));
}

void ElementEquip::takeOffElementItem(Hero& hero, int slot, Done done) {
  Ask request(*this, mid::ELEMENT_UNLOAD, {{"partner_id", hero.getHeroID()}, {"equip_pos", slot}});
  change(request, hero, std::move(done));
}

void ElementEquip::decomposeHeroElementItem(Hero& hero, int id, int level, Done done) {
  Ask request(*this, mid::ELEMENT_DESTORY_ON_PARTNER,
              {{"partner_id", hero.getHeroID()}, {"equip_id", id}});
  request.grant(yieldOf(id, level));
  change(request, hero, std::move(done));
}

void ElementEquip::decomposeBackpackElementItem(int id, Done done) {
  ask(mid::ELEMENT_DESTORY_IN_BACKPACK, {{"equip_id", id}})
      .spend(tables::elementEquip->itemID(id), 1)
      .grant(yieldOf(id, 0))
      .onOk([done](const Value& reply) {
        done(error::OK, reply);
        dispatchEvent(event::HERO_ELEMENT_EQUIP_CHANGED);
      });
}

std::optional<int> ElementEquipRedMark::getElementEquipRedMark(int64_t playerID,
                                                               int64_t partnerID) const {
  const Value row = marks_.get({{"playerID", playerID}, {"partnerID", partnerID}});
  return row.has("isShow") ? std::optional(row["isShow"].toInt()) : std::nullopt;
}

void ElementEquipRedMark::updateElementEquipRedMark(int64_t playerID, int64_t partnerID,
                                                    int isShow) {
  marks_.put({{"playerID", playerID}, {"partnerID", partnerID}}, {{"isShow", isShow}});
}

}  // namespace vyn
