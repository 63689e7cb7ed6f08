#include "names/mid.h"
#include "server/game.h"

namespace server {
using vyn::mid;

ANSWER(mid::LOAD_ANNOUNCE) {
  const Value welcome = {
      {"title", "Welcome"},
      {"contents",
       Value::list({"The lanterns are lit, and the academy is open to everyone who wants to learn.",
                    "Tap the heroes on your terrace.", "{#c0503c#They like to talk.}"})}};
  const Value places = {
      {"title", "What is where"},
      {"contents", Value::list({"The isles around the academy open one after the other while you "
                                "rise: the shop first, then the arena, then the guild.",
                                "Each of them says on its sign when it will be your turn."})}};
  return {{"contents", Value::list({welcome, places})}};
}

}  // namespace server
