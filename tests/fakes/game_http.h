#pragma once

#include "server/game.h"
#include "walks/web_requests.h"

namespace server {

// Asks the game's server without a wire: setHttp(std::make_unique<FakeHttp>(answersOf(game))).
inline std::function<engine::HttpReply(const engine::HttpRequest&)> answersOf(Game& game) {
  return [&game](const engine::HttpRequest& sent) { return vyn::replyOf(game, sent); };
}

}  // namespace server
