#include "tests/support/server_alone.h"

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {

ServerAlone::Tables::Tables() { engine::files().setSearchFolders({engine::contentFolder()}); }

ServerAlone::ServerAlone() { makeVeteran(game); }
ServerAlone::~ServerAlone() { engine::endRun(); }

Value ServerAlone::tryTo(int mid, Value params) {
  return game.ask(mid, params.set("token", token));
}

Value ServerAlone::ask(int mid, const Value& params) {
  const Value reply = tryTo(mid, params);
  EXPECT_EQ(reply["error_code"].toInt(), 0) << mid;
  return reply;
}

void ServerAlone::sleep(int days) {
  game.moveClock(days * 86'400);
  game.passTime();
}

int64_t ServerAlone::held(int item) const { return itemCount(game.player, item); }

}  // namespace server
