#pragma once

#include <string>
#include <vector>

namespace server {
class World;
}

namespace vyn {

// Where the details of an event that the client holds aren't the server's, a sentence for each.
// What actions elsewhere count is left out, since the client gets it when it loads the event again.
std::vector<std::string> eventDifferences(server::World& world);

}  // namespace vyn
