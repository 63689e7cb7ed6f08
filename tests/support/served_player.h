#pragma once

#include <string_view>

#include "server/game.h"

namespace vyn {

// What tests say of the player as the server keeps it, however they play the client.
class ServedPlayer {
 protected:
  virtual ~ServedPlayer() = default;
  virtual server::Game& served() = 0;

  Value& player() { return served().player; }
  int64_t held(int item);
  // So many of it: before the login, or behind the client's back.
  void keep(int item, int64_t count);
  int letters(std::string_view title);  // of this title in the mailbox
  // Asks past the client, and answers the code with which the server refuses; 0 when it doesn't.
  int refusalOf(int mid, const Value& request = {});
};

}  // namespace vyn
