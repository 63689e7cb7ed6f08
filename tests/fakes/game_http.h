#pragma once

#include "server/world.h"
#include "walks/web_requests.h"

namespace server {

// Asks the game's server without a wire: setHttp(std::make_unique<FakeHttp>(answersOf(world))).
inline std::function<engine::HttpReply(const engine::HttpRequest&)> answersOf(World& world) {
  return [&world](const engine::HttpRequest& sent) { return vyn::replyOf(world, sent); };
}

}  // namespace server
