#pragma once

#include "base/models/on_login.h"
#include "base/storage/database.h"
#include "base/time/server_time.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "tests/helpers/folder.h"
#include "tests/helpers/game_http.h"
#include "tests/support/game_test.h"
#include "tests/support/served_player.h"

namespace vyn {

// The game with the answers of its real server. The player there can be changed at any time; the
// client hears of it with the next reply.
//
//   player().set("energy", 5);
//   logIn();
//   sleep(360);
//   EXPECT_EQ(selfPlayer().getEnergy(), 6);
class PlayedGame : public GameTest, protected ServedPlayer {
 protected:
  PlayedGame() {
    db::setFolder(ownFolder());
    db::init();
    server.otherwise = server::answersOf(world);
    // This player is of those to whom no guide explains a new window.
    server.on(mid::GET_PLAYER_GROUP_BY_KEY, {{"group", "B"}});
    selfPlayer().readPicNotice = 1;  // and has had the greetings of the day
    selfPlayer();
  }

  void logIn() {
    selfPlayer().logIn({{"sid", "ann"}, {"region", 3}}, doneIfOk(*owner, dispatchLogin));
    director().advance(0);
  }
  // Answers the reply.
  Value ask(int mid, Value params = {}) {
    Value answer;
    Ask(*owner, mid, std::move(params)).then({*owner, [&](int, const Value& reply) {
                                                answer = reply;
                                              }});
    director().advance(0);
    return answer;
  }
  // Does something to the player on the server, and lets the client hear of it.
  template <class Deed>
  void change(Deed deed) {
    deed(player());
    ask(mid::FUNCTION_CLICK);
  }

  // Lets much time pass at once, as it does while the game lies in a pocket.
  void sleep(double seconds) { director().advance(seconds); }

  server::Game world{{.now = [] { return static_cast<int64_t>(clock().wall()); }}};
  Ref<Object> owner = make<Object>();

 private:
  server::Game& served() override { return world; }
};

}  // namespace vyn
