#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

INITIAL_VALUE("used_codes") { return Value::list(); }

// LANTERN brings items, WELCOME a hero. Each works once.
ANSWER(mid::REDEEM_CODE) {
  const std::string code = request["code"].text();
  const std::vector<std::string> used = player["used_codes"].texts();
  const bool isKnown = code == "LANTERN" || code == "WELCOME";
  if (!isKnown || isInTable(used, code)) throw Refusal{notPossible};

  Value awards = grant(player, {{50001013, 10}, {50091002, 3}});
  if (code == "WELCOME") awards.add(grantHero(player, 10001013));
  player.edit("used_codes").add(code);
  return {{"awards", awards}};
}

}  // namespace server
