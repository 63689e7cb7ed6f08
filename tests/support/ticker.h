#pragma once

#include <string>
#include <vector>

#include "game/state/player/self_player.h"
#include "names/event.h"

namespace vyn {

// Keeps what crosses the top of home from now on. It is made after the login.
struct Ticker {
  Ticker() {
    listen(event::SHOW_BROADCAST, *owner,
           [this](const Event& event) { news.push_back(event.params()["msg"].text()); });
  }
  // Whether the player's name and then this was told.
  bool hasTold(const std::string& feat) const {
    return std::ranges::any_of(news, [&](const std::string& line) {
      return line.find(selfPlayer().playerName + " " + feat) != line.npos;
    });
  }

  Ref<Object> owner = make<Object>();
  std::vector<std::string> news;
};

}  // namespace vyn
