#include "base/windows/window_manager.h"
#include "engine/scene/input.h"
#include "walks/walk.h"

// "play_claw": a game at the claw machine for a coin, up to what it brings.
namespace vyn {
namespace {

constexpr int dolls = 12, firstInFront = 8;

Ref<Node> placeOf(const char* name, int doll) {
  return findPlace(format("fourth_anni_ufocatcher/%s_%d", name, doll));
}

int litDoll() {
  int doll = dolls;
  while (doll > 0 && !placeOf("bg_doll_select", doll)->visible()) --doll;
  return doll;
}

bool isOver() { return WindowManager::get().isWindowOpen("alert_award"); }

// Pushes the rocker until the light has come to this doll.
void steerTo(Playthrough& game, int doll) {
  constexpr float push = 70;
  const Point rocker = findPlace("fourth_anni_ufocatcher/rocker")->worldBounds().middle();
  input().touchBegan(theFinger, rocker);
  for (int steps = 150; steps > 0 && litDoll() != doll && !isOver(); --steps) {
    if (const int lit = litDoll()) {
      const float across = placeOf("doll", doll)->position().x - placeOf("doll", lit)->position().x;
      const int away = (lit >= firstInFront) - (doll >= firstInFront);
      const Point way{across == 0 ? 0 : std::copysign(push, across),
                      push * static_cast<float>(away)};
      input().touchMoved(theFinger, rocker + way);
    }
    game.passTime(1. / 30);
  }
  input().touchEnded(theFinger, rocker);
}

void playClawStep(Playthrough& game, Words) {
  if (textAt("fourth_anni_ufocatcher/btn_one") == tr("ACTIVITY_ANNI_UFOCATCHER_TIP7")) {
    if (textAt("txt_coin_num") == "x0") throw Error("there is no claw coin left");
    game.tap("btn_one");
    game.tap("common_alert/right");
    game.passTime(0.5);
  }
  constexpr int max = 60;  // also those while the claw is on its way
  for (int grab = 0; grab < max; ++grab) {
    steerTo(game, grab * 5 % dolls + 1);
    if (isOver()) return;
    game.tap("btn_one");
    game.passTime(1);
  }
  throw Error("the game at the claw machine doesn't end");
}

const Registered<WalkStep> playClaw{{"play_claw", playClawStep}};

}  // namespace
}  // namespace vyn
