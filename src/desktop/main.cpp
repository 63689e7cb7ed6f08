#include <SDL.h>
#include <SDL_image.h>

#include <chrono>
#include <cstdio>
#include <ctime>
#include <thread>

#include "base/console.h"
#include "desktop/play_money.h"
#include "dev/busy_minute.h"
#include "dev/tour.h"
#include "engine/core/frame_profiler.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/device/notifications.h"
#include "engine/device/sound.h"
#include "engine/device/user_defaults.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/graphics/screen.h"
#include "engine/scene/frame_statistics.h"
#include "engine/scene/system_input.h"
#include "game/start/game.h"
#include "game/start/loading_games/loading_game.h"
#include "game/start/screen_setup.h"
#include "game/start/update_scene.h"

// The game on a desktop. Options, each followed by its value:
//   --server ADDRESS    the game's server
//   --play-money yes    the shop takes play money; the server has to allow it
//   --save FOLDER       where this player's files lie
//   --size 1280x720     of the game's window; without it the window is as the player left it
//   --shots FOLDER      plays up to the home screen by itself and saves a screenshot of each stop
//   --loading-game 1    what to play during a large update; 2 introduces heroes
//   --busy-minute yes   plays a busy minute by itself and reports how long its frames took
//   --debug FOLDERS     prints the log of these source folders ("requests,shops"), or of all
//   ("yes")
//   --trace FILE        records how long everything takes, for chrome://tracing
namespace vyn {
namespace {

// Time since the machine was started, with its sleep. No change of the system's clock affects it.
using Moment = std::chrono::nanoseconds;
Moment now() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return std::chrono::seconds(time.tv_sec) + Moment(time.tv_nsec);
}
const Moment programStart = now();

using Options = std::map<std::string_view, std::string>;

class Desktop {
 public:
  Desktop(const Options& options, int width, int height)
      : options_(options), screen_(width, height, "Lanternreach") {
    showIcon();
  }

  // Plays until the player leaves. Returns whether all went well.
  bool play() {
    while (playOnce() == DesktopHost::Wish::Restart) {
    }
    return !hasFailed_;
  }

 private:
  // Without the picture the system shows an icon of its own.
  static void showIcon() {
    const std::string file = std::string(picturesFolder()) + "images/ui/spinner_lantern.png";
    SDL_Surface* icon = IMG_Load(file.c_str());
    SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), icon);
    SDL_FreeSurface(icon);
  }

  DesktopHost::Wish playOnce() {
    auto device = std::make_unique<DesktopHost>(DesktopHost::Settings{
        .folder = options_.at("--save"), .debug = !options_.at("--debug").empty()});
    const DesktopHost& desktop = *device;
    setHost(std::move(device));
    reportCrashesTo(host().supportFolder());
    if (options_.at("--play-money") == "yes") {
      setBridge(std::make_unique<PlayMoneyStore>());
    }
    setSound(openSpeakers());
    files().setSearchFolders({contentFolder(), picturesFolder()});
    const std::string centre = options_.at("--server") + "/center/v1";
    centreAddresses() = {.first = centre, .retry = centre, .webAPI = centre};
    loadingGameType() = std::atoi(options_.at("--loading-game").c_str());
    if (isWindowOurs() && width_ == 0) restoreWindow();
    director().setFrameSize(stageIn(screen_.size()));
    if (isBusyMinute_) BusyMinute::leavePicturesOnServer();
    if (isBusyMinute_ || !options_.at("--trace").empty()) profiler_.emplace(options_.at("--trace"));
    startRun();
    playFrames(desktop);
    const DesktopHost::Wish wish = desktop.wish();
    if (isWindowOurs()) rememberWindow();
    busyMinute_ = nullptr;
    endRun();
    return wish;
  }

  // -- The window

  static SDL_Window* window() { return SDL_GL_GetCurrentWindow(); }
  bool isTour() const { return isBusyMinute_ || !options_.at("--shots").empty(); }
  bool isWindowOurs() const { return options_.at("--size").empty() && !isTour(); }

  // The shapes of all phones, tablets and wide displays. The strips around the stage fill these.
  static Size stageIn(Size window) {
    constexpr float narrowest = 4.0f / 3, widest = 2.4f;
    return {std::min(window.width, window.height * widest),
            std::min(window.height, window.width / narrowest)};
  }

  void restoreWindow() {
    const std::string last = userDefaults().text(windowKey);
    int width = 0, height = 0;
    SDL_GetWindowSize(window(), &width, &height);
    std::sscanf(last.c_str(), "%dx%d", &width, &height);
    SDL_Rect room{0, 0, width, height};
    SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window()), &room);
    // On a smaller display than the last one, its title bar would lie outside.
    const bool isTooLarge = width > room.w || height > room.h;
    if (!isTooLarge) {
      SDL_SetWindowSize(window(), width, height);
      SDL_SetWindowPosition(window(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    }
    SDL_GetWindowSize(window(), &width_, &height_);
    isMaximised_ = isTooLarge || last.ends_with("maximised");
    if (isMaximised_) SDL_MaximizeWindow(window());
    if (last.ends_with("full")) fillScreen(true);
  }

  void rememberWindow() const {
    const uint32_t flags = SDL_GetWindowFlags(window());
    const bool isFull = flags & SDL_WINDOW_FULLSCREEN;
    userDefaults().setText(windowKey, std::to_string(width_) + "x" + std::to_string(height_) +
                                          (isFull         ? " full"
                                           : isMaximised_ ? " maximised"
                                                          : ""));
  }

  static void fillScreen(bool wanted) {
    SDL_SetWindowFullscreen(window(), wanted ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  }

  void hearOfSize() {
    const Size now = screen_.size();
    if (now.width > 0 && now.height > 0) resizeScreen(stageIn(now));
    constexpr uint32_t notByHand = SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED;
    if (SDL_GetWindowFlags(window()) & notByHand) return;
    SDL_GetWindowSize(window(), &width_, &height_);
    isMaximised_ = false;
  }

  // -- Playing

  void playFrames(const DesktopHost& desktop) {
    Tour tour(options_.at("--shots"));
    FrameStatistics statistics;
    Moment last = programStart;
    while (desktop.wish() == DesktopHost::Wish::None && !isClosed_) {
      continueWith(FrameProfiler::Playing);
      const Moment begin = now(), before = std::exchange(last, begin);
      const double passed = std::chrono::duration<double>(begin - before).count();

      input_.beginFrame(before == programStart ? 0 : secondsToPlay(passed));
      SDL_Event event;
      while (SDL_PollEvent(&event)) hear(event);
      input_.endFrame();
      if (isMinimised_) {
        scheduler().advanceInBackground(passed);
      } else {
        director().advance(0);
      }
      if (!isMinimised_) {
        continueWith(FrameProfiler::Drawing);
        Canvas& canvas = screen_.canvas();
        director().draw(canvas);
        if (desktop.isDebug() || FrameStatistics::isAskedFor) statistics.draw(canvas, passed);
        continueWith(FrameProfiler::Showing);
        screen_.present();
      }
      continueWith(FrameProfiler::Resting);

      if (isTour()) {
        const Moment before = now();
        tour.step(screen_, passed);
        last += now() - before;  // pictures take their time
        hasFailed_ = tour.hasFailed();
        isClosed_ |= hasFailed_ || (tour.isOver() && !isBusyMinuteOn());
      }
      const std::chrono::duration<double> interval(director().frameInterval());
      std::this_thread::sleep_for(interval - (now() - begin));
    }
  }

  // None while the player is away.
  double secondsToPlay(double passed) const {
    constexpr double longestHitch = 5;
    const bool wasClosed = passed > longestHitch;  // the lid: no event reports it
    if (!isMinimised_ && !wasClosed) return passed;
    clock().miss(passed);
    if (!isMinimised_) Game::get().onEnterForeground();
    return 0;
  }

  void continueWith(FrameProfiler::Part part) {
    if (profiler_) profiler_->continueWith(part);
  }

  // Begins it once the player is home, and prints how long its frames took at the end.
  bool isBusyMinuteOn() {
    if (!isBusyMinute_) return false;
    if (!busyMinute_) {
      profiler_->print("The way home");
      profiler_.emplace(options_.at("--trace"));
      busyMinute_ = make<BusyMinute>();
    }
    if (!busyMinute_->isOver()) return true;
    profiler_->print("The busy minute");
    return false;
  }

  void hear(const SDL_Event& event) {
    input_.hear(event);
    if (event.type == SDL_QUIT) {
      Game::get().onEnterBackground();  // the last moment to send what the player has done
      isClosed_ = true;
    }
    if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_F11 && !event.key.repeat) {
      fillScreen(!(SDL_GetWindowFlags(window()) & SDL_WINDOW_FULLSCREEN));
    }
    if (event.type != SDL_WINDOWEVENT) return;
    if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) hearOfSize();
    if (event.window.event == SDL_WINDOWEVENT_MAXIMIZED) isMaximised_ = true;
    const bool isGone = event.window.event == SDL_WINDOWEVENT_MINIMIZED;
    if (isGone) Game::get().onEnterBackground();
    if (event.window.event == SDL_WINDOWEVENT_RESTORED) Game::get().onEnterForeground();
    if (isGone || event.window.event == SDL_WINDOWEVENT_RESTORED) isMinimised_ = isGone;
  }

  static constexpr const char* windowKey = "window";

  const Options& options_;
  Screen screen_;
  int width_ = 0, height_ = 0;  // of the window, unless it fills the screen
  bool isMaximised_ = false;    // also after it was minimised, which clears its flag
  SystemInput input_;
  bool isClosed_ = false, hasFailed_ = false, isMinimised_ = false;
  const bool isBusyMinute_ = options_.at("--busy-minute") == "yes";
  Ref<BusyMinute> busyMinute_;
  std::optional<FrameProfiler> profiler_;
};

}  // namespace
}  // namespace vyn

int main(int count, char** arguments) {
  vyn::Options options{{"--server", "http://127.0.0.1:9000"},
                       {"--play-money", ""},
                       {"--save", "save/"},
                       {"--size", ""},
                       {"--shots", ""},
                       {"--loading-game", "0"},
                       {"--busy-minute", ""},
                       {"--debug", ""},
                       {"--trace", ""}};
  for (int i = 1; i < count; i += 2) {
    auto option = options.find(arguments[i]);
    if (option == options.end() || i + 1 == count) {
      std::fprintf(stderr, "play: '%s' isn't an option, or has no value\n", arguments[i]);
      return 2;
    }
    option->second = arguments[i + 1];
  }
  if (options["--debug"] != "yes") vyn::setConsoleFilter(options["--debug"]);
  int width = 1280, height = 720;
  const std::string& size = options["--size"];
  if (!size.empty() && std::sscanf(size.c_str(), "%dx%d", &width, &height) != 2) return 2;
  try {
    return vyn::Desktop(options, width, height).play() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "play: %s\n", error.what());
    return 1;
  }
}
