#include "game/home/reminders/message_push.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

// Full energy, full skill points, and a team that is back from its search.
INITIAL_VALUE("message_pushes") { return Value::list({3, 8, 10}); }

static Value switchReminder(const Value& request, Value& player, bool on) {
  const int kind = request["message_type"].toInt();
  if (!vyn::tables::messagePush->has(kind)) throw Refusal{notPossible};
  std::vector<int> kinds = player["message_pushes"].integers();
  std::erase(kinds, kind);
  if (on) kinds.push_back(kind);
  player.set("message_pushes", kinds);
  return Value::record();
}

ANSWER(mid::MESSAGE_PUSH_ADD) { return switchReminder(request, player, true); }
ANSWER(mid::MESSAGE_PUSH_REMOVE) { return switchReminder(request, player, false); }

}  // namespace server
