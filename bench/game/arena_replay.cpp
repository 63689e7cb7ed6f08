#include <cstdio>
#include <ctime>

#include "base/names/constants.h"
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

// Five heroes and a pet on each side.
std::string reportOfRound(int campaignType, int round) {
  return toJson(server::simulateFight(campaignType, server::arenaLadder.team(1, round),
                                      server::arenaLadder.team(8, round), 3));
}

void showEmptyScene() {
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(db::inMemory);
  db::init();
  setUpWindows();
  director().setContentScale(2);
  director().replaceScene(make<BaseScene>());
  PlayedFrame()();
}

// From the reply's text to the vertices of the first frame. When it runs alone, no figure has been
// read before.
double timeToFirstFrame(const std::string& reply, void (*replay)(const Value& reports)) {
  PlayedFrame frame;
  const std::clock_t start = std::clock();
  replay(parseJson(reply).value());
  for (int frames = 0; !BattleCreate::running(); ++frames) {
    if (frames > 60) throw Error("the replay doesn't begin");
    frame();
  }
  frame();
  const double time = 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  std::printf("a reply of %zu kB is shown after %.1f milliseconds\n", reply.size() / 1000, time);
  endRun();
  return relativeToVertexWork(time / 1000);
}

double measureFirstFrameOfReplay() {
  showEmptyScene();
  return timeToFirstFrame(toJson(server::reportList(reportOfRound(CampaignType::ARENA, 0))),
                          [](const Value& report) { replayRecord(report, false, false); });
}

// Without the time for which the loading screen stays on purpose.
double measureFirstFrameOfMatch() {
  showEmptyScene();
  Value rounds;
  for (int round = 0; round < 3; ++round) {
    rounds.add({{"content", reportOfRound(CampaignType::SUPER_ARENA, round)}});
  }
  return timeToFirstFrame(toJson(rounds), [](const Value& reports) {
    // The record's window reads each round too, to see that the match is whole.
    for (const Value& report : reports) keep(recordReplayParams(report));
    const BattleParams peak{{"campaignType", CampaignType::SUPER_ARENA},
                            {"battleID", MapBattleID::PEAK_ARENA}};
    pushBattleScene(matchReplayParams(reports, {}, peak).value());
  });
}

const Bench firstFrameOfReplay("from a report to its first frame", 9000,
                               [] { return bestOfThree(measureFirstFrameOfReplay); });
const Bench firstFrameOfMatch("from a peak match's reports to the first frame", 6000,
                              [] { return bestOfThree(measureFirstFrameOfMatch); });

}  // namespace
}  // namespace vyn
