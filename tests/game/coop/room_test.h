#pragma once

#include "base/tables/translation.h"
#include "tests/fixtures/veteran_test.h"
#include "walks/wire.h"

namespace vyn {

class RoomTest : public VeteranTest {
 protected:
  RoomTest() { waitForWednesday(); }
  void resetAll() {
    VeteranTest::resetAll();
    waitForWednesday();
  }

  static bool isToasted(const char* key) {
    return static_cast<bool>(node("toast/\"" + tr(key) + "\""));
  }
  // Taps the invitation that somebody posts for a room of this ChatTextType.
  void followOffer(int type) {
    player().set("chat_is_quiet", true);
    walkTo("chat");
    play("prepare room_offer " + std::to_string(type) + ", tag_btn5, lines[1]/chat_content");
  }
  // The first hero who is still free.
  void pickFor(int slot) {
    tap("bottom_item_" + std::to_string(slot));
    int place = 1;
    while (isShown("units[" + std::to_string(place) + "]/picked")) ++place;
    tap("units[" + std::to_string(place) + "]/pick");
  }

 private:
  // Illusions rest on Mondays. The server's new day begins here, so that it doesn't reset what a
  // test sets next.
  void waitForWednesday() {
    play("at wednesday 07:00");
    world().passTime();
  }
};

}  // namespace vyn
