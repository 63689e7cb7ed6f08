#include "game/items/element/element_equip.h"

#include "base/models/events.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(ElementEquip)
RECORD(ElementEquipRedMark, "elementEquipRedMark")

void ElementEquip::change(Hero& hero, int mid, Value params, Done done) {
  ask(mid, params.set("partner_id", hero.getHeroID()))
      .onOk([hero = Ref<Hero>(&hero)](const Value& reply) {
        hero->takeElementEquips(reply);
        dispatchEvent(event::HERO_ELEMENT_EQUIP_CHANGED);
      })
      .then(done, Ask::OnlyOk);
}

void ElementEquip::equipElementItem(Hero& hero, int id, int slot, Done done) {
  change(hero, mid::ELEMENT_EQUIP, {{"equip_id", id}, {"equip_pos", slot}}, done);
}

void ElementEquip::strengthenElementItem(Hero& hero, int id, Done done) {
  change(hero, mid::ELEMENT_LEV_UP, {{"equip_id", id}}, done);
}

void ElementEquip::takeOffElementItem(Hero& hero, int slot, Done done) {
  change(hero, mid::ELEMENT_UNLOAD, {{"equip_pos", slot}}, done);
}

void ElementEquip::decomposeHeroElementItem(Hero& hero, int id, Done done) {
  change(hero, mid::ELEMENT_DESTORY_ON_PARTNER, {{"equip_id", id}}, done);
}

void ElementEquip::decomposeBackpackElementItem(int id, Done done) {
  ask(mid::ELEMENT_DESTORY_IN_BACKPACK, {{"equip_id", id}}).onOk([done](const Value& reply) {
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
