#include "game/ui/rewards/gain_sound.h"

#include "base/tables/media.h"

namespace vyn {

void playGainSound(const Value& award) {
  const auto isOf = [&award](const char* money) {
    return award[money].integer() > 0 || award["type"].text() == money;
  };
  playSound(isOf("mana") ? "coin" : isOf("crystal") ? "gain_crystal" : "gain_item");
}

}  // namespace vyn
