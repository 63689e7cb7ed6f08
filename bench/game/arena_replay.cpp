#include <cstdio>
#include <ctime>

#include "base/storage/database.h"
#include "base/windows/setup.h"
#include "bench/frame.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/arenas/common/report_replay.h"
#include "game/battle/scene/battle_scene.h"
#include "names/CampaignType.h"
#include "server/answers/arenas/arena_division.h"

namespace vyn {
namespace {

// Five and a pet a side, from the reply's text to the corners of the first frame. The first time in
// a run, when no figure has been read yet.
double measureFirstFrameOfReplay() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(db::inMemory);
  db::init();
  setUpWindows();
  director().setContentScale(2);
  director().replaceScene(make<BaseScene>());
  PlayedFrame frame;
  frame();
  const Value report = server::fightOut(CampaignType::ARENA, server::arenaLadder.team(1),
                                        server::arenaLadder.team(8), 3);
  const std::string reply = toJson(server::reportList(toJson(report)));

  const std::clock_t start = std::clock();
  replayRecord(parseJson(reply).value(), false);
  for (int frames = 0; !BattleCreate::running(); ++frames) {
    if (frames > 60) throw Error("the replay doesn't begin");
    frame();
  }
  frame();
  const double time = 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  std::printf("a report of %zu kB is shown after %.1f milliseconds\n", reply.size() / 1000, time);
  endRun();
  return time / 100;
}

const Bench firstFrameOfReplay("from a report to its first frame against 100 milliseconds", 1,
                               measureFirstFrameOfReplay);

}  // namespace
}  // namespace vyn
