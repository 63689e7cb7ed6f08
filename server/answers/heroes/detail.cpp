#include "base/text/text.h"
#include "game/state/hero/growth_tables.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
namespace {

size_t placeOfHero(const Value& player, const Value& tableID) {
  const Value::List& heroes = player["heros"].items();
  const auto found = std::ranges::find(heroes, tableID.toInt(),
                                       [](const Value& hero) { return hero["table_id"].toInt(); });
  if (found == heroes.end()) throw Refusal{notPossible};
  return found - heroes.begin();
}

}  // namespace

// Of the two books about Wren, one is on the shelf and the other half found.
VETERAN(hero_books, Features) {
  constexpr int lamplighter = 50119001, pageOfRounds = 50119012;
  for (int item : {lamplighter, lamplighter + 1, pageOfRounds}) {
    takeItem(player, item, itemCount(player, item));
  }
  grant(player, {{lamplighter, 1}, {pageOfRounds, 4}});
}

// "given hero_has 10001013 star 2", "given hero_has 10001013 equips 1|1|0|0|0|0"
PREPARATION(hero_has) {
  const std::vector<int> numbers = vyn::splitToNumber(words[2].text(), '|');
  Value& hero = player.edit("heros").edit(placeOfHero(player, words[0]));
  hero.set(words[1].text(), numbers.size() == 1 ? Value(numbers[0]) : Value(numbers));
  if (words[1].text() == "lev") hero.set("exp", vyn::tables::partnerExp->totalExp(numbers[0] - 1));
}

// "given hero 10001162 3": adds the hero if the player lacks it, and sets its stars.
PREPARATION(hero) {
  const Value hero = grantHero(player, words[0].toInt());
  heroOf(player, hero["partner_id"]).set("star", words[1].integer());
}

// "given without_hero 9001001"
PREPARATION(without_hero) { player.edit("heros").remove(placeOfHero(player, words[0])); }

}  // namespace server
