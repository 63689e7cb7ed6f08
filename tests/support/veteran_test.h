#pragma once

#include <gtest/gtest.h>

#include "base/windows/window_manager.h"
#include "names/mid.h"
#include "tests/support/served_player.h"
#include "walks/walk.h"

namespace vyn {

// Plays the veteran by taps, against the real server (walks/playthrough.h has all that it can do):
//
//   TEST_F(VeteranTest, BoughtGoldIsStillThereTomorrow) {
//     player().set("mana", 0);               // on the server, before the login
//     walkTo("golden_hand");
//     play("use_btn, wait 1");               // steps, as walks write them
//     EXPECT_EQ(text("golden_hand/left"), "14/15");
//     sleep(24 * 3600);
//     restart();
//   }
//
// At its end a test fails by itself when a mistake was logged, a text or an answer was missing, or
// the client's belongings aren't the server's.
class VeteranTest : public testing::Test, protected Playthrough, protected ServedPlayer {
 protected:
  VeteranTest() : Playthrough(Records::InFiles) {}
  void TearDown() override;

  // Both log in first, if nothing has yet. A walk goes home first.
  void walkTo(std::string_view walk);
  void play(std::string_view steps);

  static std::string text(std::string_view place) { return textAt(place); }
  static Ref<Node> node(std::string_view place) { return findPlace(place); }
  static bool isShown(std::string_view place) { return node(place) && node(place)->isShown(); }
  static bool isOpen(std::string_view window) { return WindowManager::get().isWindowOpen(window); }

  // The next such request gets this reply and doesn't reach the server. A function makes the reply
  // when it is asked for.
  void answer(int mid, const Value& reply);
  // The params of each such request since the last start, oldest first.
  std::vector<Value> asked(int mid);
  void expectSameBelongings();

 private:
  server::Game& served() override { return world(); }
};

}  // namespace vyn
