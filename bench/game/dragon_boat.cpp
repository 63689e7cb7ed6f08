#include <chrono>

#include "base/storage/database.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/events/festivals/dragon_boat/first/race_window.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

// With all three rivals in view, each with a crew of three.
double millisecondsOfRacing() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(db::inMemory);
  db::init();
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);
  Value team = Value::list();
  for (int hero : {10001001, 10001002, 10001005}) {
    selfPlayer().addHeroWithHeroInfo({{"partner_id", hero}, {"table_id", hero}, {"lev", 1}});
    team.add(hero);
  }
  const auto race = openWindow("dragon_boat_boating", {{"team", team}, {"boatID", 1}})
                        .as<DragonBoatBoatingWindow>();
  const std::vector<Rower> crew{{10001006, 10001006}, {10001007, 10001007}, {10001008, 10001008}};
  for (int boat = 2; boat <= 4; ++boat) {
    const std::string picture = "windows/activities/1060/boat" + std::to_string(boat) + ".png";
    BoatView& rival = race->node("match_player_container")->add(make<BoatView>(picture, crew));
    rival.setPosition(static_cast<float>(300 * boat - 200), 200);
    rival.setScale(0.5f);
    rival.showName("Windy wren");
    rival.setWake(Wake::Fast);
  }
  PlayedFrame frame;
  constexpr int frames = 300;
  for (int i = 0; i < frames; ++i) frame();  // the countdown
  double best = unlimited;
  for (int round = 0; round < 5; ++round) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < frames; ++i) frame();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    best = std::min(best, time.count() / frames);
  }
  endRun();
  return relativeToVertexWork(best / 1000);
}

const Bench racing("a frame of the boat race", 6, millisecondsOfRacing);

}  // namespace
}  // namespace vyn
