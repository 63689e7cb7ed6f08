#pragma once

#include <utility>

#include "tests/fixtures/veteran_test.h"

namespace vyn {

// Plays the stages of an event's map.
class EventMapTest : public VeteranTest {
 protected:
  explicit EventMapTest(std::string map) : map_(std::move(map)) {}

  // From the open panel of a stage back to the map. The team of the last fight is still chosen.
  void fight(const std::string& how) {
    play("start, wait 1");
    if (!std::exchange(hasTeam_, true)) play("list_layer[1], list_layer[2], list_layer[3]");
    play("button_battle, fight_out " + how + ", until battle_" + how + ", wait 3, btn_return");
    play("until " + map_ + ", wait 1");
  }

 private:
  const std::string map_;
  bool hasTeam_ = false;
};

}  // namespace vyn
