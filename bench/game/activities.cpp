#include <chrono>
#include <filesystem>

#include "base/program.h"
#include "base/storage/database.h"
#include "base/time/server_time.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "bench/bench.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_marks.h"
#include "game/activities/centre/activity_records.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "tests/fakes/fake_network.h"

// The activity centre in a very busy season.
namespace vyn {
namespace {

// Offers 120 activities that the player has seen, of those that have award rules. The first one
// leads the list, so that the centre shows its page however many there are.
class BusySeason {
 public:
  static constexpr int first = Activities::GROW_UP, count = 120;

  BusySeason() {
    std::string rows = "id\tname\tis_show\tlevel_req\tseque\n";
    for (int id = first; id < first + count; ++id) {
      rows += std::to_string(id) + "\tActivity\t1\t0\t" + std::to_string(id) + "\n";
    }
    writeFile(folder_ + "tables/zz_bench/activity.tsv", rows);
    files().setSearchFolders({folder_, contentFolder(), picturesFolder()});
    db::setFolder(folder_);
    db::init();
    program().serverUrl = "http://server";
    setHttp(std::make_unique<FakeHttp>([](const HttpRequest&) { return HttpReply{200, "{}"}; }));
    setUpWindows();
    director().replaceScene(make<BaseScene>());
    serverTime().resetServerTime(now);
    for (int id = first; id < first + count; ++id) {
      db::record<ActivitiesIds>().setActivitiesIds(selfPlayer().playerID, id);
    }
  }
  ~BusySeason() {
    endRun();
    std::filesystem::remove_all(folder_);
  }

  static void run(int activities) {
    const Value details{{"is_awards", "1|1|0|0"}, {"charge_count", 10}, {"consume_count", 10}};
    Value list = Value::list();
    for (int id = first; id < first + activities; ++id) {
      list.add({{"table_id", id},
                {"is_open", 1},
                {"days", 7},
                {"start_time", now - 200'000},
                {"end_time", now + 200'000},
                {"details", details}});
    }
    activityList().onLoadActivities({{"list", list}});
    director().advance(0);
  }

 private:
  static constexpr int64_t now = 1'700'000'000;
  const std::string folder_ = std::filesystem::temp_directory_path() / "activities_bench/";
};

// The best of many, in milliseconds.
double bestTime(const std::function<void()>& work) {
  double best = 1e9;
  for (int round = 0; round < 50; ++round) {
    const auto start = std::chrono::steady_clock::now();
    work();
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
    best = std::min(best, took.count());
  }
  return best;
}

Bench centreOpening("opening the activity centre with 120 activities against 10", 2, [] {
  BusySeason season;
  auto timeWith = [](int activities) {
    BusySeason::run(activities);
    return bestTime([] {
      openWindow("activities");
      director().advance(0);
      closeWindow("activities", {.immediately = true});
    });
  };
  return timeWith(BusySeason::count) / timeWith(10);
});

Bench redMarks("the red marks of 120 activities against a millisecond", 1, [] {
  BusySeason season;
  BusySeason::run(BusySeason::count);
  return bestTime([] { activityMarks().refreshRedMark(); });
});

}  // namespace
}  // namespace vyn
