#include <chrono>

#include "base/models/events.h"
#include "base/program.h"
#include "base/storage/database.h"
#include "base/tables/translation.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activity_list.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "names/mid.h"
#include "server/veteran.h"
#include "tests/fakes/fake_network.h"

// What the events add to the login, on a device that has read none of their tables yet.
namespace vyn {
namespace {

// The server's reply for a player to whom all events are open.
Value replyOfLogin() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  server::World world(server::World::Settings{});
  server::makeVeteran(world);
  return world.ask(mid::RETRIEVE_TOKEN);
}

// The best of several runs, in milliseconds.
double timeOfLogin(const Value& reply) {
  double best = 1e9;
  for (int round = 0; round < 15; ++round) {
    endRun();
    files().setSearchFolders({contentFolder(), picturesFolder()});
    db::setFolder(db::inMemory);
    db::init();
    program().serverUrl = "http://server";
    setHttp(std::make_unique<FakeHttp>([](const HttpRequest&) { return HttpReply{200, "{}"}; }));
    setUpWindows();
    director().replaceScene(make<BaseScene>());
    director().advance(0);
    activityList();
    selfPlayer();
    tr("OK");  // in the game, the first window has loaded the texts by now
    const auto start = std::chrono::steady_clock::now();
    dispatchEvent(event::TOKEN, {{"params", reply}});
    director().advance(0);
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
    best = std::min(best, took.count());
  }
  return best;
}

Bench loginWithEvents("milliseconds that all events add to the login", 5, [] {
  const Value withAll = replyOfLogin();
  Value withNone = withAll;
  withNone.edit("detail").edit(std::to_string(mid::ACTIVITIES)).set("list", Value::list());
  const double added = timeOfLogin(withAll) - timeOfLogin(withNone);
  endRun();
  return added;
});

}  // namespace
}  // namespace vyn
