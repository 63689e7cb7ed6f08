#pragma once

#include <string>

#include "base/registered.h"

namespace server {
class World;

// A page for the player's browser, at settings().address and its path:
//
//   const Registered<WebPage> actors{{.path = "/voices", .html = pageOfActors}};
struct WebPage {
  std::string path;
  std::string (*html)(World& world);
};

}  // namespace server
