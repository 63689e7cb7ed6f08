#include <cstdio>
#include <ctime>

#include "base/figures/floats.h"
#include "base/figures/hero_animation.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/HeroClass.h"

// One frame of a dozen fighters with everything that a fight attaches to them: moving bars, a buff,
// and a number that floats up every half second. Compared with transforming as many vertices.
namespace {
using namespace vyn;

constexpr int fighters = 12;

// Strikes, walks and falls, again and again.
void fight(HeroAnimation& hero, int turn) {
  auto next = [&hero, turn] { fight(hero, turn + 1); };
  hero.setHPProgress(static_cast<float>(turn % 5) / 5, true);
  playFloats(hero, {floatingNumber("#1234", "battle_float_physical_baoji", hero.headPoint())},
             popAndRise());
  if (turn % 6 == 4) {
    hero.walk(false, next);
  } else if (turn % 6 == 5) {
    hero.die(next);
  } else {
    hero.attack(turn % 3 + 1, {.onComplete = next});
  }
}

double measure() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  director().setContentScale(2);
  Ref<Scene> scene = make<Scene>();
  director().replaceScene(scene);
  for (int i = 0; i < fighters; ++i) {
    auto& hero = scene->add(make<HeroAnimation>(10001001 + i, 10001001 + i, 1.f, true));
    hero.setPosition(100 + 95 * static_cast<float>(i), 300);
    hero.flipX(i % 2 == 1);
    hero.showHeaderView(HeroClass::FIRE, 40 + i);
    hero.setActionProgress(0.7f, false);
    hero.setArrowVisible(i % 4 == 0);
    hero.addBuffs({{.tableID = 1, .resource = make<Skeleton>("skeletons/effects/blessing")}});
    fight(hero, i);
  }
  PlayedFrame frame;
  frame();
  constexpr int frames = 1200;
  const std::clock_t start = std::clock();
  for (int i = 0; i < frames; ++i) frame();
  const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  std::printf("a fighter takes %.1f microseconds a frame, a dozen %.2f of its 16.7 milliseconds\n",
              1e6 * seconds / frames / fighters, 1e3 * seconds / frames);

  const double ratio = frame.slowdownOverVertexWork();
  scene = nullptr;
  endRun();
  return ratio;
}

const Bench figure("a dozen fighters a frame", 40, measure);

}  // namespace
