#include <chrono>

#include "base/windows/setup.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/battle/view/battle_view.h"
#include "game/modes/incubus/defence.h"
#include "names/CampaignType.h"

// The endless defence with a full field: five heroes against its largest waves, a tick each frame.
namespace vyn {
namespace {

double frameOfFullDefence() {
  constexpr int frames = 900, firstFullWave = 9;
  files().setSearchFolders({contentFolder(), picturesFolder()});
  setUpWindows();
  std::vector<double> times;
  {
    Battle battle({.rules = BattleRules::of(CampaignType::INCUBUS), .seed = 1, .waves = {{}}});
    Defence defence(battle,
                    {.trial = 4, .partner = 80132004, .benchSize = 999, .leftEntry = {100, 290}});
    const Ref<Scene> scene = make<Scene>();
    BattleView& view =
        scene->add(make<BattleView>(battle, std::vector<std::string>{"images/maps/shxm.png"}));
    director().replaceScene(scene);
    PlayedFrame frame;
    while (times.size() < frames && !defence.isWin()) {
      const bool isFull = defence.wave() >= firstFullWave;
      for (const Fighter* enemy : battle.team(TeamType::B)) {
        battle.updateHp(*enemy, isFull ? enemy->getHpLimit() : 0);
      }
      for (const Fighter* mate : battle.team(TeamType::A)) {
        battle.updateHp(*mate, mate->getHpLimit());
      }
      if (!defence.isHeroMax()) {
        const int called = defence.aliveTeamates();
        defence.summon(monsterRecord(10001001 + called, {{"level", 80}, {"color", 7}}),
                       {800.0 + 100 * called, 400});
      }
      const auto start = std::chrono::steady_clock::now();
      defence.tick();
      view.handleEvents(battle.takeEvents());
      view.interpolate(1);
      frame();
      const std::chrono::duration<double, std::milli> took =
          std::chrono::steady_clock::now() - start;
      if (isFull) times.push_back(took.count());
    }
    view.removeFromParent();
  }
  endRun();
  std::ranges::sort(times);
  return relativeToVertexWork(times.at(times.size() * 99 / 100) / 1000);
}

Bench fullDefence("99 frames in 100 of a full endless defence", 200, frameOfFullDefence);

}  // namespace
}  // namespace vyn
