#include "game/items/spirit/spirits.h"

#include "base/names/constants.h"
#include "game/state/hero/spirit_tables.h"
#include "game/state/player/self_player.h"
#include "names/AttributeType.h"
#include "names/HeroType.h"

namespace vyn {

MODEL(Spirits)

void Spirits::wear(const Hero& hero, int slot, int64_t spirit, Done done) {
  change(mid::HUNQI_EQUIP, {{"partner_id", hero.getHeroID()}, {"pos", slot}, {"spirit_id", spirit}},
         done);
}

void Spirits::strengthen(int64_t spirit, Done done) {
  change(mid::HUNQI_STRENGTHEN, {{"spirit_id", spirit}}, done);
}

void Spirits::lock(int64_t spirit, bool isLocked, Done done) {
  change(mid::HUNQI_LOCK, {{"spirit_id", spirit}, {"is_lock", isLocked ? 1 : 0}}, done);
}

void Spirits::dissolve(int64_t spirit, Done done) {
  change(mid::HUNQI_DISSOLVE, {{"spirit_id", spirit}}, done);
}

// Each reply lists the pieces that have changed or gone, and what their heroes wear now.
void Spirits::change(int mid, Value params, Done done) {
  const auto removed = [](const Value& reply) {
    Value pieces = Value::list();
    for (const Value& id : reply["removed"]) pieces.add({{"spirit_id", id}});
    return pieces;
  };
  ask(mid, std::move(params))
      .spend(removed)
      .grant("changed", Show::Nobody)
      .onOk([](const Value& reply) {
        for (const Value& wearer : reply["wearers"]) {
          std::vector<int64_t> worn;
          for (const Value& id : wearer["spirit_equip"]) worn.push_back(id.integer());
          if (const Ref<Hero> hero = selfPlayer().getHero(wearer["partner_id"].integer())) {
            hero->setSpiritEquips(std::move(worn));
          }
        }
      })
      .then(done);
}

int spirit::rowOf(const Value& piece) {
  return tables::spiritEquip->modelId(piece["table_id"].toInt());
}

int spirit::slotOf(const Value& piece) { return tables::spirit->pos(rowOf(piece)); }

bool spirit::isUsefulTo(const Value& piece, const Hero& hero) {
  using Type = AttributeType;
  const int raised = tables::spirit->main(rowOf(piece), piece["main"].toInt());
  const int type = hero.getHeroType();
  if (raised == Type::AD || raised == Type::AP) {
    return (raised == Type::AP) == (type == HeroType::WISE);
  }
  return raised > Type::AGILE || raised == type;
}

int64_t spirit::stonesToStrengthen(const Value& piece) {
  const int level = piece["lev"].toInt();
  if (level >= HunqiMaxLev) return 0;
  return tables::spiritStrth->maxExp(tables::spirit->star(rowOf(piece)), level + 1) -
         piece["exp"].integer();
}

// Half of what went into it comes back.
int64_t spirit::stonesOfDissolving(const Value& piece) {
  return tables::spirit->exp(rowOf(piece)) + piece["exp"].integer() / 2;
}

}  // namespace vyn
