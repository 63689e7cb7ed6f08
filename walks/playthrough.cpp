#include "walks/playthrough.h"

#include <unistd.h>

#include <filesystem>

#include "base/names/names.h"
#include "base/program.h"
#include "base/storage/database.h"
#include "base/time/server_time.h"
#include "base/version.h"
#include "base/windows/setup.h"
#include "base/windows/window_manager.h"
#include "desktop/play_money.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/graphics/read_ahead.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "game/home/home_button.h"
#include "game/start/game.h"
#include "game/start/loading_scene.h"
#include "game/state/player/self_player.h"
#include "server/veteran.h"
#include "walks/compare_belongings.h"
#include "walks/compare_events.h"
#include "walks/deterministic_runs.h"
#include "walks/walk.h"

namespace vyn {
namespace {

// In memory where the machine has such a disk, since saving waits for it.
std::string newScratchFolder() {
  const bool hasQuickDisk = access("/dev/shm", W_OK) == 0;
  std::string path = std::string(hasQuickDisk ? "/dev/shm" : "/tmp") + "/vyn_walk_XXXXXX";
  if (!mkdtemp(path.data())) throw Error("can't create the folder " + path);
  return path + "/";
}

// Opens no browser and leaves the clipboard alone.
class QuietHost : public DesktopHost {
 public:
  using DesktopHost::DesktopHost;
  void copyText(const std::string&) override {}
  bool isDebug() const override { return isDeveloper; }

  bool isDeveloper = false;

 private:
  void browse(const std::string&) override {}
};

// "as_developer PLACE" taps as in a debug run, in which the chat takes commands.
void asDeveloperStep(Playthrough& game, Words words) {
  auto& device = static_cast<QuietHost&>(host());
  device.isDeveloper = true;
  game.tap(words[0]);
  device.isDeveloper = false;
}
const Registered<WalkStep> asDeveloper{{"as_developer", asDeveloperStep, 1}};

std::shared_ptr<const engine::FileIndex::Entries> knownFiles;

}  // namespace

Playthrough::Playthrough(Records records)
    : records_(records),
      folder_(newScratchFolder()),
      missingTexts_({[this](std::string_view key) {
        problems_.insert("the text " + std::string(key) + " is missing");
      }}),
      refusedResults_({[this] { noteRefusedResult(); }}) {
  resetAll();
}

Playthrough::~Playthrough() {
  endThisRun();
  onError({});
  std::filesystem::remove_all(folder_);
}

// -- Beginnings

void Playthrough::resetAll(Who who) {
  endThisRun();
  problems_.clear();
  device_ = folder_ + std::to_string(getpid()) + "/";
  std::filesystem::remove_all(device_);
  makeRunsDeterministic();
  beginRun(clock().wall());
  world_.emplace(server::World::Settings());
  static Value veteran;  // is made once, and copied
  if (who == Who::Veteran && !veteran) {
    server::makeVeteran(*world_);
    veteran = world_->player;
  }
  if (who == Who::Veteran) world_->player = veteran;
  reseedDice();
  wire_ = make<Wire>(*world_);
}

void Playthrough::forgetFiles() { knownFiles = nullptr; }

void Playthrough::beginRun(double wall) {
  onError([this](const std::string& sentence, const std::string& trail) {
    problems_.insert("error: " + sentence + "\n" + trail);
  });
  setHost(std::make_unique<QuietHost>(DesktopHost::Settings{.folder = device_}));
  files().setSearchFolders({contentFolder(), picturesFolder()});
  if (!knownFiles) knownFiles = learnFiles(files().searchFolders());
  fileIndex().fill(files().searchFolders(), knownFiles);
  clock().setWall(wall);
}

void Playthrough::endThisRun() {
  endRun();
  wire_ = {};
  hasStarted_ = false;
  held_.reset();
  checkedExchanges_ = 0;
}

// As the game itself begins once its files are current.
void Playthrough::start() {
  if (std::exchange(hasStarted_, true)) return;
  setBridge(std::make_unique<PlayMoneyStore>());
  program().serverUrl = world_->settings().address + "/api";
  program().version = version();
  db::setFolder(records_ == Records::InMemory ? db::inMemory : host().documentFolder());
  db::init();
  setUpWindows();
  director().setFrameSize(screen_);
  Game::setupScreen();
  director().replaceScene(make<LoadingScene>());
  waitUntil([] { return WindowManager::get().isWindowOpen("login"); }, "the login");
  settle();
}

void Playthrough::logIn() {
  start();
  selfPlayer().readPicNotice = 1;
  tap("login/start");
  passTime(1);
  goHome();
}

void Playthrough::restart() {
  kill();
  logIn();
}

void Playthrough::restartServer() {
  server::World::Settings settings = world_->settings();
  if (settings.folder.empty()) {
    settings.folder = device_ + "server";
    std::filesystem::create_directories(settings.folder);
    server::SaveFile(settings.folder + "/player.json").save(world_->state());
  }
  wire_->disconnect();
  world_.emplace(settings);
}

void Playthrough::saveTo(const std::string& folder) const {
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder + "/server");
  std::filesystem::copy(device_, folder + "/device", std::filesystem::copy_options::recursive);
  server::SaveFile(folder + "/server/player.json").save(world_->state());
}

void Playthrough::resumeFrom(const std::string& folder, double moment) {
  resetAll(Who::Newcomer);
  endThisRun();
  std::filesystem::remove_all(device_);
  std::filesystem::copy(folder + "/device", device_, std::filesystem::copy_options::recursive);
  beginRun(moment);
  // Takes only the player: this server would go on writing to that folder.
  const Value player = server::World({.folder = folder + "/server"}).player;
  world_.emplace(server::World::Settings());
  world_->player = player;
  wire_ = make<Wire>(*world_);
}

void Playthrough::kill() {
  for (std::string& problem : takeProblems()) problems_.insert(std::move(problem));
  const double wall = clock().wall();
  endThisRun();
  beginRun(wall);
  wire_ = make<Wire>(*world_);
}

// -- The finger

Point Playthrough::pressOnceThere(std::string_view place) {
  release();
  for (int tries = 40;; --tries) {
    try {
      return press(place);
    } catch (const Error&) {
      if (tries == 0) throw;
    }
    passTime(0.25);
  }
}

void Playthrough::tap(std::string_view place) {
  held_ = pressOnceThere(place);
  release();
}

void Playthrough::tap(Node& target) {
  release();
  held_ = press(target);
  release();
}

void Playthrough::tapAt(Point world) {
  release();
  held_ = world;
  input().touchBegan(theFinger, world);
  release();
}

void Playthrough::hold(std::string_view place) {
  held_ = pressOnceThere(place);
  passTime(0.7);
}

void Playthrough::release() {
  if (!held_) return;
  input().touchEnded(theFinger, *std::exchange(held_, {}));
  settle();
}

void Playthrough::drag(std::string_view place, Point way) {
  constexpr int moves = 10;
  held_ = pressOnceThere(place);
  for (int i = 0; i < moves; ++i) {
    held_ = *held_ + way * (1.0f / moves);
    input().touchMoved(theFinger, *held_);
    frame();
  }
  passTime(0.2);  // so that nothing glides on
  release();
}

void Playthrough::type(std::string_view place, std::string_view text) {
  tap(place);
  const Ref<EditBox> box = input().edited();
  if (!box) throw Error("tapping " + std::string(place) + " starts no text input");
  box->setText("");
  input().textEntered(text);
  input().edit({});
  settle();
}

void Playthrough::tapHome(std::string_view id) {
  const HomeButton* button = HomeButton::withId(id);
  if (!button) throw Error("the home screen has no such button");
  goHome();  // also from news that have just opened there
  const std::map<HomeBar, std::string> bars{{HomeBar::Bottom, "main_scene_bottom/"},
                                            {HomeBar::Left, "main_scene_left/"},
                                            {HomeBar::Right, "main_scene_top/"}};
  if (button->bar == HomeBar::Picture) {
    tap("main_scene_middle/" + button->placeName());
  } else {
    const std::string& bar = bars.at(button->bar);
    const bool isFolded = !findPlace(bar + button->id) && findPlace(bar + "fold_out");
    tap(bar + (isFolded ? "fold_out" : button->id));
  }
  if (WindowManager::get().isWindowOpen("home_menu")) tap("home_menu/" + button->id);
}

Point Playthrough::onStage(Point fromItsCorner) {
  const float bars = director().visibleSize().height - director().designSize().height;
  return fromItsCorner + Point{0, std::max(bars, 0.0f) / 2};
}

bool Playthrough::belongsToHome(const BaseWindow& window) {
  return window.name().starts_with("main_scene_") || window.name() == "toast";
}

bool Playthrough::isHome() {
  const WindowManager& manager = WindowManager::get();
  return director().runningSceneName() == "MainScene" &&
         manager.isWindowVisible("main_scene_bottom") &&
         std::ranges::all_of(manager.windows(),
                             [](auto& window) { return belongsToHome(*window); });
}

void Playthrough::goHome() {
  release();
  for (int turn = 0; !isHome(); ++turn) {
    if (turn == 60) throw Error("can't get back home from " + whereAmI());
    stepBack();
  }
}

void Playthrough::stepBack() {
  if (tryWayBack()) return;
  // This is beside most windows; those that go on at any tap take it, too.
  tapAt(onStage({director().visibleSize().width / 2, 3}));
  if (!isHome()) passTime(0.5);
}

bool Playthrough::tryWayBack() {
  std::vector<std::string> names{director().runningSceneName()};
  for (const Ref<BaseWindow>& window : WindowManager::get().windowsInZOrder()) {
    if (!belongsToHome(*window)) names.push_back(window->name());
  }
  for (auto name = names.rbegin(); name != names.rend(); ++name) {
    for (const std::vector<std::string>& steps : waysBackFrom(*name)) {
      const bool beginsWithTap = isTap(steps.front());
      try {
        if (beginsWithTap) held_ = press(steps.front());
      } catch (const Error&) {
        continue;
      }
      release();
      takeSteps(*this, std::span(steps).subspan(beginsWithTap));
      return true;
    }
  }
  return false;
}

// -- Time

void Playthrough::frame() {
  const double played = clock().playableOf(nextFrameLength());
  if (!canvas_) return director().advance(played);
  const auto ofClient = [this] { return cpuSeconds() - wire_->serverSeconds(); };
  const double begin = ofClient();
  director().advance(played);
  canvas_->start(screen_);
  director().draw(*canvas_);
  longestFrame_ = std::max(longestFrame_, ofClient() - begin);
}

double Playthrough::takeLongestFrame() {
  if (!canvas_) canvas_.emplace(screen_);
  return std::exchange(longestFrame_, 0);
}

void Playthrough::passTime(double seconds) {
  constexpr double nearly = 1.0 / 60 - 1e-9;
  const double end = clock().seconds() + seconds;
  do frame();
  while (end - clock().seconds() >= nearly);
}

void Playthrough::waitUntil(const std::function<bool()>& happened, const std::string& what,
                            double patience) {
  for (const double end = clock().seconds() + patience; !happened(); frame()) {
    if (clock().seconds() > end)
      throw Error("timed out waiting for " + what + "; on the screen: " + whereAmI());
  }
}

void Playthrough::settle() {
  // Two calm frames in a row, since a scene changes only with the frame after its call.
  const double end = clock().seconds() + 2 - 1e-9;
  for (int calm = 0; clock().seconds() < end && calm < 2;) {
    frame();
    calm = wire_->isBusy() || WindowManager::get().isMoving() ? 0 : calm + 1;
  }
}

void Playthrough::sleep(int64_t seconds) {
  if (hasStarted_) Game::get().onEnterBackground();
  clock().miss(static_cast<double>(seconds));
  if (hasStarted_) Game::get().onEnterForeground();
  catchUp();
}

// -- The server

// Any reply brings what has changed.
void Playthrough::catchUp() {
  if (!hasStarted_ || !selfPlayer().hasLogin()) return;
  const double fraction = clock().wall() - std::floor(clock().wall());
  serverTime().resetServerTime(static_cast<double>(world_->now()) + fraction);
  selfPlayer().sendFunctionClick(0);
  settle();
}

void Playthrough::prepare(const std::string& name, const Value& words) {
  server::prepare(*world_, name, words);
  catchUp();
}

// Results that the test itself has made the server refuse don't count.
void Playthrough::noteRefusedResult() {
  const Wire::Exchange& result = wire_->exchanges.back();
  if (result.isIntercepted) return;
  problems_.insert("a fight's result was refused: " + std::string(nameOf("mid", result.mid)) + " " +
                   toJson(result.params) + " " + toJson(result.reply));
}

std::vector<std::string> Playthrough::takeProblems() {
  for (; checkedExchanges_ < wire_->exchanges.size(); ++checkedExchanges_) {
    const Wire::Exchange& exchange = wire_->exchanges[checkedExchanges_];
    if (exchange.reply["error_code"].integer() != server::unknownRequest) continue;
    problems_.insert("the server can't answer " + std::string(nameOf("mid", exchange.mid)));
  }
  const std::set<std::string> problems = std::exchange(problems_, {});
  return {problems.begin(), problems.end()};
}

std::vector<std::string> Playthrough::differences() {
  if (!hasStarted_ || !selfPlayer().hasLogin()) return {};
  catchUp();
  return differencesNow();
}

std::vector<std::string> Playthrough::differencesNow() {
  world_->passTime();
  std::vector<std::string> all =
      differencesBetween(belongingsOfClient(), belongingsOf(world_->player));
  std::ranges::move(eventDifferences(*world_), std::back_inserter(all));
  return all;
}

}  // namespace vyn
