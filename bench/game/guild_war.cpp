#include "game/guild/war/guild_war.h"

#include <chrono>

#include "base/storage/database.h"
#include "base/windows/base_scene.h"
#include "base/windows/setup.h"
#include "bench/frame.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/guild/members/self_guild.h"
#include "game/ui/window.h"
#include "names/GuildWarStep.h"

// The war's map while the flags march and while they fight. It is redrawn each second.
namespace vyn {
namespace {

double slowestFrameOfWarMap() {
  constexpr int frames = 600, runs = 3;
  constexpr int64_t now = 1'800'000'000;
  files().setSearchFolders({contentFolder(), picturesFolder()});
  db::setFolder(db::inMemory);
  db::init();
  setUpWindows();
  director().replaceScene(make<BaseScene>());
  director().advance(0);
  serverTime().resetServerTime(now);
  model<SelfGuild>().guild_id = 1;
  GuildWar& war = model<GuildWar>();
  war.isEnrollWar = 1;
  war.warStep = GuildWarStep::WALK;
  war.warStartTime = now;
  war.warEndTime = now + 600;
  war.warEnemy = GuildWar::Enemy();
  openWindow("guild_war");
  PlayedFrame frame;
  for (int i = 0; i < 60; ++i) frame();
  if (!WindowManager::get().isWindowOpen("guild_war")) throw Error("the map hasn't opened");

  // The best of several runs leaves out what the machine did meanwhile.
  double best = unlimited;
  for (int run = 0; run < runs; ++run) {
    double slowest = 0;
    for (int i = 0; i < frames; ++i) {
      war.warStep = i < frames / 2 ? GuildWarStep::WALK : GuildWarStep::FIGHT;
      const auto start = std::chrono::steady_clock::now();
      frame();
      const std::chrono::duration<double, std::milli> took =
          std::chrono::steady_clock::now() - start;
      slowest = std::max(slowest, took.count());
    }
    best = std::min(best, slowest);
  }
  endRun();
  return relativeToVertexWork(best / 1000);
}

Bench warMap("the slowest frame of the guild war's map", 7, slowestFrameOfWarMap);

}  // namespace
}  // namespace vyn
