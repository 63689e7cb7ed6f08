#pragma once

#include "base/vyn.h"
#include "engine/network/http.h"

namespace server {
class World;
}

namespace vyn {

// What a web request asks, with its "mid".
Value paramsOf(const HttpRequest& request);
// What the server would send back, without any network.
HttpReply replyOf(server::World& world, const HttpRequest& request);

}  // namespace vyn
