#pragma once

#include <gtest/gtest.h>

#include <string>

#include "server/game.h"

namespace server {

// The server without a client, and a veteran who asks it: for what many days of play bring.
class ServerAlone : public testing::Test {
  struct Tables {
    Tables();
  } tables_;  // the game needs them

 protected:
  ServerAlone();
  ~ServerAlone() override;

  // The reply, whatever it is.
  Value tryTo(int mid, Value params = Value::record());
  // This must succeed.
  Value ask(int mid, const Value& params = Value::record());
  void sleep(int days = 1);
  int64_t held(int item) const;

  Game game{{.now = [] { return int64_t{1'798'400'000}; }}};
  const std::string token = game.newToken();
};

}  // namespace server
