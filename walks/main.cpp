#include <SDL.h>

#include <chrono>
#include <cstdio>
#include <thread>

#include "base/data/lists.h"
#include "engine/core/frame_profiler.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/device/sound.h"
#include "engine/graphics/screen.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/scene/system_input.h"
#include "game/start/screen_setup.h"
#include "walks/life/life.h"
#include "walks/picture.h"
#include "walks/walk.h"
#include "walks/words.h"

// Plays walks. Options, each followed by its value:
//   --window NAMES    walks, folders of src/game ("shops", "shops/energy") or "all"; commas between
//   --then STEPS      more steps at the end of each, as in a walks.txt
//   --shots FOLDER    saves a screenshot of each, and contact sheets; without it the player takes
//   over
//   --film SECONDS    saves twelve screenshots of each instead, this many seconds apart, on a sheet
//   --size 1280x720
//   --trace FILE      records how long everything takes, for chrome://tracing
//   --frames yes      reports how long the frames of each took, from home on, without a screen
// or plays some days as a simulated player, and reports what that player would complain about:
//   --live DAYS
//   --diary FOLDER    writes a diary and a save of each morning; with --shots also screenshots
//   --from MORNING    goes on from one of these saves
//   --manner TRAITS   what the player is like (walks/life/manner.h)
namespace vyn {
namespace {

struct Options {
  std::string windows, then, shots, frames, diary, from, manner;
  double film = 0;
  int width = 1280, height = 720, days = 0;
};

// A name that is both a walk and a folder means the walk; "guide/" is the folder.
std::vector<const Walk*> chosenWalks(const std::string& names) {
  std::vector<const Walk*> chosen;
  for (const std::string& name : splitUnquoted(names, ',')) {
    const size_t before = chosen.size();
    const bool isWindow = isInTable(allWalks(), name, &Walk::name);
    const std::string folder = "/" + name + (name.ends_with('/') ? "" : "/");
    for (const Walk& walk : allWalks()) {
      const bool isInFolder =
          name == "all" || ("/" + walk.folder + "/").find(folder) != folder.npos;
      if (isWindow ? walk.name == name : isInFolder) chosen.push_back(&walk);
    }
    if (chosen.size() == before)
      throw Error("no window and no folder of src/game is called '" + name + "'");
  }
  if (chosen.empty()) throw Error("no window was chosen; name one with --window");
  return chosen;
}

// When a step fails, prints why; the screen is still shown as it is then.
bool takeWalk(Playthrough& game, const Walk& walk, const Options& options, Size screen) {
  game.setScreenSize(screen);
  game.resetAll();
  std::vector<std::string> problems;
  try {
    walk.take(game);
    takeSteps(game, splitUnquoted(options.then, ','));
    if (options.film == 0) game.passTime(1.2);  // for what comes in slowly
  } catch (const std::exception& error) {
    problems.push_back(error.what());
  }
  std::ranges::copy(game.takeProblems(), std::back_inserter(problems));
  for (const std::string& problem : problems) {
    std::printf("%s: %s\n", walk.name.c_str(), problem.c_str());
  }
  return problems.empty();
}

// A dozen pictures on each, at half their size and under their names.
void saveSheets(const std::vector<std::string>& names, const Options& options,
                const std::string& sheets = "sheet") {
  constexpr size_t columns = 3, rows = 4;
  constexpr float caption = 28, gap = 6;
  const Size picture{options.width / 2.0f, options.height / 2.0f};
  const Size cell{picture.width + gap, picture.height + caption};
  const size_t usedRows = std::min(rows, (names.size() + columns - 1) / columns);
  const Size whole{cell.width * columns, cell.height * usedRows};
  Screen screen(static_cast<int>(whole.width), static_cast<int>(whole.height));
  for (size_t first = 0; first < names.size(); first += columns * rows) {
    director().setFrameSize(whole);
    director().setDesignSize(whole, Fit::Height);
    const Ref<Scene> sheet = make<Scene>();
    for (size_t i = 0; i < columns * rows && first + i < names.size(); ++i) {
      const std::string& name = names[first + i];
      const Point corner{cell.width * (i % columns),
                         whole.height - cell.height * (i / columns + 1)};
      Sprite& shot = sheet->add(make<Sprite>(options.shots + "/" + name + ".png"));
      shot.setContentSize(picture);
      shot.setAnchor(0, 0);
      shot.setPosition(corner);
      Label& title = sheet->add(make<Label>(name, 18));
      title.setAnchor(0, 0);
      title.setPosition(corner + Point{4, picture.height});
    }
    director().replaceScene(sheet);
    director().advance(0);
    const std::string file =
        format("%s/%s_%d.png", options.shots, sheets, first / (columns * rows) + 1);
    savePicture(screen, file);
    std::printf("%s\n", file.c_str());
    endRun();
  }
}

bool saveFilms(const Options& options) {
  constexpr int pictures = 12;
  bool isWell = true;
  for (const Walk* walk : chosenWalks(options.windows)) {
    std::vector<std::string> names;
    {
      Screen screen(options.width, options.height);
      Playthrough game(Playthrough::Records::InMemory);
      isWell &= takeWalk(game, *walk, options, screen.size());
      for (int i = 1; i <= pictures; ++i) {
        names.push_back(format("%s_%02d", walk->name, i));
        savePicture(screen, options.shots + "/" + names.back() + ".png");
        game.passTime(options.film);
      }
    }
    saveSheets(names, options, "film_" + walk->name);
  }
  return isWell;
}

bool saveShots(const Options& options) {
  const std::vector<const Walk*> walks = chosenWalks(options.windows);
  std::vector<std::string> names;
  bool isWell = true;
  {
    Screen screen(options.width, options.height);
    Playthrough game(Playthrough::Records::InMemory);
    for (const Walk* walk : walks) {
      isWell &= takeWalk(game, *walk, options, screen.size());
      names.push_back(walk->name);
      savePicture(screen, options.shots + "/" + names.back() + ".png");
    }
  }
  if (names.size() > 1) saveSheets(names, options);
  return isWell;
}

// From home on, in milliseconds. Of the client alone, and as a desktop's processor draws them; a
// phone takes several times as long.
double longestFrameOf(const Walk& walk, Playthrough& game) {
  game.resetAll();
  const Walk::Route route = walk.route();
  const auto [early, later] = std::pair(std::span(route.steps).first(route.early),
                                        std::span(route.steps).subspan(route.early));
  takeSteps(game, early);
  const bool showsLogin = !later.empty() && (later[0] == "to_login" || later[0] == "log_in");
  if (!showsLogin) game.logIn();
  game.takeLongestFrame();
  takeSteps(game, later);
  game.passTime(1.2);
  return 1000 * game.takeLongestFrame();
}

void tellOfFrames(const Options& options) {
  std::vector<std::pair<double, std::string>> longest;  // of each walk
  Playthrough game(Playthrough::Records::InMemory);
  for (const Walk* walk : chosenWalks(options.windows)) {
    double time = longestFrameOf(*walk, game);
    // A busy machine makes one long now and then, so it has to be long each time.
    constexpr double tooLong = 8;
    for (int more = 2; more > 0 && time > tooLong; --more) {
      time = std::min(time, longestFrameOf(*walk, game));
    }
    longest.emplace_back(time, walk->name);
  }
  std::ranges::sort(longest, std::greater());
  constexpr size_t shown = 20;
  for (const auto& [time, name] : std::span(longest).first(std::min(shown, longest.size()))) {
    std::printf("%5.1f ms  %s\n", time, name.c_str());
  }
  const auto upTo = [&](double share) {
    return longest[static_cast<size_t>(static_cast<double>(longest.size()) * (1 - share))].first;
  };
  std::printf("The longest frame of %zu windows: median %.2f ms, 90th percentile %.2f ms\n",
              longest.size(), upTo(0.5), upTo(0.9));
}

bool live(const Options& options) {
  std::optional<Screen> screen;
  if (!options.shots.empty()) screen.emplace(options.width, options.height);
  Diary diary(options.shots.empty() ? options.diary : options.shots, screen ? &*screen : nullptr);
  Playthrough game(Playthrough::Records::InFiles);
  game.setScreenSize({static_cast<float>(options.width), static_cast<float>(options.height)});
  Life life(game, diary, Manner::of(options.manner));
  if (options.from.empty()) {
    life.begin();
  } else {
    life.resumeFrom(options.from);
  }
  size_t told = 0;
  for (int day = 0; day < options.days; ++day) {
    life.live(1);
    for (; told < life.faults().size(); ++told) std::printf("%s\n", life.faults()[told].c_str());
    std::fflush(stdout);
  }
  std::printf("Complaints in %d days: %zu\n", options.days, told);
  return told == 0;
}

bool handOver(const Options& options) {
  Screen screen(options.width, options.height, "Lanternreach");
  Playthrough game(Playthrough::Records::InMemory);
  const Walk& walk = *chosenWalks(options.windows).front();
  bool isWell = false;
  const auto begin = [&] {
    isWell = takeWalk(game, walk, options, screen.size());
    setSound(openSpeakers());
  };
  begin();
  SystemInput input;
  using Clock = std::chrono::steady_clock;
  for (auto last = Clock::now();
       static_cast<DesktopHost&>(host()).wish() == DesktopHost::Wish::None;) {
    const auto before = std::exchange(last, Clock::now());
    input.beginFrame(std::chrono::duration<double>(last - before).count());
    for (SDL_Event event; SDL_PollEvent(&event);) {
      if (event.type == SDL_QUIT) return isWell;
      if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_F5) {
        Playthrough::forgetFiles();
        begin();
      }
      if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        resizeScreen(screen.size());
      }
      input.hear(event);
    }
    input.endFrame();
    director().advance(0);
    director().draw(screen.canvas());
    screen.present();
    std::this_thread::sleep_until(last + std::chrono::milliseconds(16));
  }
  return isWell;
}

}  // namespace
}  // namespace vyn

int main(int count, char** arguments) {
  std::map<std::string_view, std::string> given{
      {"--window", ""}, {"--then", ""},   {"--shots", ""}, {"--size", "1280x720"},
      {"--trace", ""},  {"--frames", ""}, {"--film", ""},  {"--live", ""},
      {"--from", ""},   {"--diary", ""},  {"--manner", ""}};
  for (int i = 1; i < count; i += 2) {
    if (!given.contains(arguments[i]) || i + 1 == count) {
      std::fprintf(
          stderr,
          "play: '%s' can't be combined with --window, --frames or --live, or has no value\n",
          arguments[i]);
      return 2;
    }
    given[arguments[i]] = arguments[i + 1];
  }
  vyn::Options options{.windows = given["--window"],
                       .then = given["--then"],
                       .shots = given["--shots"],
                       .frames = given["--frames"],
                       .diary = given["--diary"],
                       .from = given["--from"],
                       .manner = given["--manner"],
                       .film = std::atof(given["--film"].c_str())};
  options.days = std::atoi(given["--live"].c_str());
  if (std::sscanf(given["--size"].c_str(), "%dx%d", &options.width, &options.height) != 2) return 2;
  // Events aren't polled while pictures are taken, so Ctrl+C must not become one.
  if (!options.shots.empty()) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  try {
    std::optional<engine::FrameProfiler> record;
    if (!given["--trace"].empty()) record.emplace(given["--trace"]);
    if (!options.frames.empty()) return vyn::tellOfFrames(options), 0;
    const auto play = options.days > 0        ? vyn::live
                      : options.shots.empty() ? vyn::handOver
                      : options.film > 0      ? vyn::saveFilms
                                              : vyn::saveShots;
    return play(options) ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "play: %s\n", error.what());
    return 1;
  }
}
