#pragma once

#include <gtest/gtest.h>

#include "base/windows/window_manager.h"
#include "names/mid.h"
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
class VeteranTest : public testing::Test, protected Playthrough {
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

  // The server's record of the player.
  Value& player() { return world().player; }
  int64_t held(int item);  // on the server
  // So many of it: before the login, or behind the client's back.
  void keep(int item, int64_t count);
  int letters(std::string_view title);  // of this title in the mailbox
  // The params of each such request since the last start, oldest first.
  std::vector<Value> asked(int mid);
  // Asks past the client, and answers the code with which the server refuses; 0 when it doesn't.
  int refusalOf(int mid, const Value& request = {});
  void expectSameBelongings();
};

}  // namespace vyn
