#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <vector>

#include "base/windows/window_manager.h"
#include "tests/helpers/fake_server.h"

namespace vyn {

// Plays the real game without a screen: real tables, layouts, windows and models. Only the clock
// and the far end of the wire are ours.
//
//   TEST_F(GameTest, TheFourthTicketCostsWhatItsRowSays) {
//     server.on(mid::ARENA_BUY_TICKET, {{"left_time", 5}});
//     open("arena");
//     tap("change_button");
//     EXPECT_EQ(text("common_alert/text"), "Purchase 4 costs 100 crystals");
//   }
//
// A place is a node of the last window that has one of this name, "window/node" or "list[2]/node"
// (walks/finger.h).
class GameTest : public testing::Test {
 protected:
  GameTest();
  ~GameTest() override;

  // Both let the windows come in and the server answer before they return.
  Ref<BaseWindow> open(std::string_view window, Value params = {});
  // Through the player's finger: fails when the node is hidden or something covers it.
  void tap(std::string_view place);

  // What a label or a button says.
  std::string text(std::string_view place);
  bool isShown(std::string_view place);
  Ref<Node> node(std::string_view place);  // empty when there is none
  static bool isOpen(std::string_view window);

  // Frame by frame, with a server that answers.
  void passTime(double seconds);

  // Refuses with {{"error_code", 7}} and stays silent with HttpReply().
  FakeServer server;
  // What went wrong so far. At the end there must be none: a test takes those that it expects.
  std::vector<std::string> mistakes;

 private:
  void settle();
};

}  // namespace vyn
