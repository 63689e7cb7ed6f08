#pragma once

#include <gtest/gtest.h>

#include "base/model.h"
#include "base/program.h"
#include "base/server_time.h"
#include "engine/places.h"
#include "game/player/self_player.h"
#include "server/belongings.h"
#include "tests/helpers/fake_network.h"
#include "tests/helpers/fake_prompts.h"
#include "tests/helpers/game_http.h"

namespace vyn {

// The game's models and its real server in one program, without a wire. The server's player can be
// changed at any time; the client hears of it with the next reply.
//
//   server.player.set("energy", 5);
//   logIn();
//   passTime(360);
//   EXPECT_EQ(selfPlayer().getEnergy(), 6);
class PlayedGame : public testing::Test {
 protected:
  static constexpr int64_t start = 1'700'000'000;

  PlayedGame() {
    files().setSearchFolders({contentFolder()});
    clock().setWall(start);
    program().serverUrl = server.settings().address + "/api";
    setHttp(std::make_unique<FakeHttp>(server::answersOf(server)));
    FakePrompts::install();
    selfPlayer();
  }
  ~PlayedGame() override { endRun(); }

  void logIn() { ask(mid::RETRIEVE_TOKEN, {{"sid", "ann"}, {"region", 3}}); }
  // Sends a question and lets the reply arrive.
  Value ask(int mid, Value params = {}) {
    Value answer;
    Ask(*owner, mid, std::move(params)).then({*owner, [&](int, const Value& reply) {
                                                answer = reply;
                                              }});
    answerAll();
    return answer;
  }
  // Lets the replies to what was sent so far arrive.
  void answerAll() { director().advance(0); }
  void passTime(double seconds) { director().advance(seconds); }

  server::Game server{{.now = [] { return static_cast<int64_t>(clock().wall()); }}};
  Ref<Object> owner = make<Object>();
};

}  // namespace vyn
