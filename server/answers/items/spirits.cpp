#include "game/items/spirit/spirits.h"

#include "game/state/hero/spirit_tables.h"
#include "names/mid.h"
#include "server/growth.h"

namespace server {
using vyn::mid;

namespace {

size_t placeOfSpirit(const Value& player, const Value& id) {
  for (size_t i = 0; i < player["spirits"].size(); ++i) {
    if (player["spirits"][i]["spirit_id"].integer() == id.integer()) return i;
  }
  throw Refusal{notPossible};
}

Value& spiritOf(Value& player, const Value& id) {
  return player.edit("spirits").edit(placeOfSpirit(player, id));
}

// Puts a piece, or 0, into a hero's slot. Adds the hero and both pieces to the reply.
void putSpirit(Value& player, int64_t wearer, int slot, int64_t id, Value& reply) {
  Value::List worn = heroOf(player, wearer)["spirit_equip"].items();
  worn.resize(vyn::spirit::slots, 0);
  const int64_t before = std::exchange(worn[slot - 1], id).integer();
  heroOf(player, wearer).set("spirit_equip", worn);
  reply.edit("wearers").add({{"partner_id", wearer}, {"spirit_equip", worn}});
  if (before != 0) reply.edit("changed").add(spiritOf(player, before).set("is_equip", 0));
  if (id != 0) reply.edit("changed").add(spiritOf(player, id).set("is_equip", wearer));
}

// A dismissed hero wears nothing any more.
int64_t wearerOf(const Value& player, const Value& piece) {
  const int64_t wearer = piece["is_equip"].integer();
  const bool isThere = std::ranges::any_of(player["heros"], [wearer](const Value& hero) {
    return hero["partner_id"].integer() == wearer;
  });
  return isThere ? wearer : 0;
}

}  // namespace

ANSWER(mid::HUNQI_EQUIP) {
  const int slot = request["pos"].toInt();
  const int64_t id = request["spirit_id"].integer();
  if (slot < 1 || slot > vyn::spirit::slots) throw Refusal{notPossible};
  Value reply = Value::record();
  if (id != 0) {
    const Value piece = spiritOf(player, id);
    if (vyn::spirit::slotOf(piece) != slot) throw Refusal{notPossible};
    if (const int64_t before = wearerOf(player, piece)) putSpirit(player, before, slot, 0, reply);
  }
  putSpirit(player, request["partner_id"].integer(), slot, id, reply);
  return reply;
}

ANSWER(mid::HUNQI_STRENGTHEN) {
  const int64_t stones = vyn::spirit::stonesToStrengthen(spiritOf(player, request["spirit_id"]));
  if (stones <= 0) throw Refusal{notPossible};
  pay(player, "spirit_stone", stones);
  Value& piece = spiritOf(player, request["spirit_id"]);
  const int level = piece["lev"].toInt() + 1;
  const double main =
      vyn::tables::spirit->mainTotalValue(vyn::spirit::rowOf(piece), piece["main"].toInt(), level);
  piece.set("exp", piece["exp"].integer() + stones).set("lev", level).set("main_attr_value", main);
  return {{"changed", Value::list({piece})}};
}

ANSWER(mid::HUNQI_LOCK) {
  Value& piece = spiritOf(player, request["spirit_id"]);
  piece.set("is_lock", request["is_lock"].integer() != 0 ? 1 : 0);
  return {{"changed", Value::list({piece})}};
}

ANSWER(mid::HUNQI_DISSOLVE) {
  const Value piece = spiritOf(player, request["spirit_id"]);
  if (wearerOf(player, piece) != 0 || piece["is_lock"].integer() != 0) throw Refusal{notPossible};
  player.edit("spirits").remove(placeOfSpirit(player, piece["spirit_id"]));
  earn(player, "spirit_stone", vyn::spirit::stonesOfDissolving(piece));
  return {{"removed", Value::list({piece["spirit_id"]})}};
}

}  // namespace server
