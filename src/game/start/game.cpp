#include "game/start/game.h"

#include "base/assets/asset_loader.h"
#include "base/assets/version_files.h"
#include "base/models/events.h"
#include "base/pictures/picture_budget.h"
#include "base/program.h"
#include "base/requests/backend.h"
#include "base/storage/error_log.h"
#include "base/tables/misc.h"
#include "base/version.h"
#include "base/windows/setup.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/device/notifications.h"
#include "engine/device/sound.h"
#include "engine/files/files.h"
#include "engine/graphics/read_ahead.h"
#include "game/start/loading_scene.h"
#include "game/start/rescue.h"
#include "game/start/screen_setup.h"
#include "game/start/update_scene.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr const char* platformNames[] = {"windows", "linux", "mac", "android", "ios", "ios"};

// For a missing file the first line is enough, so that the report is the same wherever it's missed.
std::string logOf(const std::string& trace) {
  if (trace.starts_with(missingFile)) return trace.substr(0, trace.find('\n'));
  return std::string("platform: ") + platformNames[host().platform()] + "\n" + trace;
}

// Stores what is to be reported to the servers. Before the records are open there is only the
// console.
void report(const Value& info, bool isCrash) {
  if (!db::isOpen()) return;
  db::record<ErrorLog>().add(logOf(info["traceback"].text()), isCrash, info["dump_file"].text());
}

}  // namespace

void startRun() {
  const std::string updates = versionUpdatePath();
  makeFolder(updates);
  host().addSkipBackupAttributeToItemAtPath(updates);
  // What was fetched later counts first, then what updates brought, then what the app came with.
  std::vector<std::string> folders = files().searchFolders();
  folders.insert(folders.begin(), {updates + "res/web/", updates + "res/"});
  files().setSearchFolders(std::move(folders));
  db::setFolder(host().documentFolder());
  setUpWindows();
  director().onFailedScene(offerRescue);
  doOrRescue("the start", UpdateScene::run);
}

Game& Game::get() { return singleton<Game>(); }

void Game::run() {
  // The new files of an update aren't known yet: the next start sees to that.
  if (VersionFiles::needsSeed()) return host().restartOrExit();
  readAhead(*this);
  program().version = version();
  registerEngineEvents();
  setupScreen();
  director().replaceScene(make<LoadingScene>());
  host().keepScreenOn(true);
}

void Game::registerEngineEvents() {
  EngineNotificationCenter::get().setHandler([](int type, const Value& info) {
    if (type == EngineNotificationType::CRASH) report(info, true);
    if (type == EngineNotificationType::ERROR_REPORT) report(info, false);
    if (type == EngineNotificationType::LOW_MEMORY) dropUnusedPictures();
  });
}

void Game::setupScreen() {
  const MiscTable& misc = *tables::misc;
  setUpScreen(
      {.framesPerSecond = misc.fps,
       .design = {static_cast<float>(misc.designWidth), static_cast<float>(misc.designHeight)},
       .narrowBelow = misc.minimumResolutionRatio,
       .pixelsPerUnit = static_cast<float>(misc.contentScaleFactor)});
}

void Game::onEnterBackground() {
  sound().pause();
  if (!isDesktop()) dropUnusedPictures();
  dispatchEvent(event::APP_ENTER_BACKGROUND_EVENT);
}

void Game::onEnterForeground() {
  sound().resume();
  backend().askQuietly([] { dispatchEvent(event::APP_ENTER_FOREGROUND_EVENT); });
}

}  // namespace vyn
