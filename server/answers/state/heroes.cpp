#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
using vyn::mid;

// Wren, Bram, Kestrel, Mirelle and Old Marrow: the team that a new player leads.
INITIAL_VALUE("heros") {
  Value player;
  for (int hero : {10001001, 10001002, 10001007, 10001006, 10001012}) grantHero(player, hero);
  return player["heros"];
}
INITIAL_VALUE("last_hero") { return 5; }
INITIAL_VALUE("pets") { return Value::list(); }

ANSWER(mid::LOAD_HEROS) {
  if (const auto number = numberFromID(request["player_id"])) return {{"heros", heroesOf(*number)}};
  requireOwnID(request, player);
  return {{"heros", player["heros"]}, {"sort_type", player["hero_sort"].integer()}};
}
ANSWER(mid::PETS_GET) { return {{"pets", player["pets"]}}; }

ANSWER(mid::SET_LOCK_HERO) {
  heroOf(player, request["partner_id"]).set("is_lock", request["is_lock"].integer());
  return Value::record();
}

ANSWER(mid::SET_REP_HERO) {
  const int64_t chosen = heroOf(player, request["partner_id"])["partner_id"].integer();
  for (size_t i = 0; i < player["heros"].size(); ++i) {
    Value& hero = player.edit("heros").edit(i);
    hero.set("is_rep", hero["partner_id"].integer() == chosen);
  }
  return Value::record();
}

}  // namespace server
