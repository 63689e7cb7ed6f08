#include "walks/walk.h"

#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "walks/words.h"

namespace vyn {
namespace {

constexpr std::string_view wayBack = "back from ", via = "via ";

struct WalkFiles {
  std::vector<Walk> walks, waysBack;

  WalkFiles() {
    for (const auto& [folder, line] : linesBesideTables("walks.txt")) {
      const size_t colon = std::min(line.find(':'), line.size());
      Walk walk{line.substr(0, colon), folder,
                splitUnquoted(line.substr(std::min(colon + 1, line.size())), ',')};
      const bool leadsBack = walk.name.starts_with(wayBack);
      if (leadsBack) walk.name.erase(0, wayBack.size());
      (leadsBack ? waysBack : walks).push_back(std::move(walk));
    }
  }
};

const WalkFiles& walkFiles() {
  static const WalkFiles files;
  return files;
}

// Nothing for a plain tap.
const WalkStep* kindOfStep(const std::string& step) {
  for (const WalkStep& kind : Registered<WalkStep>::all()) {
    // Alone, a word such as "open" is the name of a node.
    const bool isAlone = step.find(' ') == step.npos;
    if (isAlone && kind.minWords > 0) continue;
    if (step.substr(0, step.find(' ')) == kind.name) return &kind;
  }
  return nullptr;
}

WalkStep::When timeOfStep(const std::string& step) {
  const WalkStep* kind = kindOfStep(step);
  return kind ? kind->when : WalkStep::AfterLogin;
}

Walk::Route unfold(const Walk& walk, int depth) {
  if (depth > 30) throw Error("the walk to " + walk.name + " includes itself by \"via\"");
  Walk::Route route;
  for (const std::string& step : walk.written) {
    if (!step.starts_with(via)) {
      route.steps.push_back(step);
      continue;
    }
    const Walk& first = walkNamed(step.substr(via.size()));
    std::ranges::copy(unfold(first, depth + 1).steps, std::back_inserter(route.steps));
    route.steps.push_back("until " + first.window());
    route.borrowed = route.steps.size();
  }
  return route;
}

void takeStep(Playthrough& game, const std::string& step) {
  const WalkStep* kind = kindOfStep(step);
  const std::vector<std::string> words = splitUnquoted(step, ' ');
  if (timeOfStep(step) != WalkStep::AfterLogin) {
    if (kind->when == WalkStep::BeforeLogin && game.hasStarted()) {
      throw Error("has to come before the login, but the game has already started");
    }
  } else if (!game.hasStarted()) {
    game.logIn();
  }
  if (!kind && words.size() > 1) throw Error("unknown step");
  if (!kind) return game.tap(step);
  if (words.size() <= kind->minWords)
    throw Error("needs at least " + std::to_string(kind->minWords) + " argument(s)");
  kind->take(game, Words(words).subspan(1));
}

}  // namespace

const std::vector<Walk>& allWalks() { return walkFiles().walks; }

const Walk& walkNamed(std::string_view name) {
  const auto found = std::ranges::find(allWalks(), name, &Walk::name);
  if (found == allWalks().end()) throw Error("no walks.txt has a walk to " + std::string(name));
  return *found;
}

std::vector<std::vector<std::string>> waysBackFrom(const std::string& window) {
  std::vector<std::vector<std::string>> ways;
  for (const Walk& way : walkFiles().waysBack) {
    if (way.name == window && !way.written.empty()) ways.push_back(way.written);
  }
  for (const char* button : {"close", "close_btn", "btn_close", "return_btn", "btn_return"}) {
    ways.push_back({window + "/" + button});
  }
  return ways;
}

Walk::Route Walk::route() const {
  Route route = unfold(*this, 0);
  const auto isEarly = [](const std::string& step) {
    return timeOfStep(step) == WalkStep::BeforeLogin;
  };
  std::vector<std::string>& steps = route.steps;
  route.borrowed += std::count_if(steps.begin() + route.borrowed, steps.end(), isEarly);
  std::stable_partition(steps.begin(), steps.end(), isEarly);
  std::stable_partition(steps.begin(), steps.end(),
                        [](const std::string& step) { return step == "newcomer"; });
  route.early = static_cast<size_t>(std::ranges::count_if(steps, isEarly));
  route.beginsAtHome = steps.empty() || timeOfStep(steps.front()) == WalkStep::AfterLogin;
  return route;
}

void Walk::arrive(Playthrough& game) const {
  const std::string last[] = {"until " + window()};
  takeSteps(game, last);
}

void Walk::take(Playthrough& game) const {
  takeSteps(game, route().steps);
  arrive(game);
}

void takeSteps(Playthrough& game, std::span<const std::string> steps) {
  for (const std::string& step : steps) {
    try {
      takeStep(game, step);
    } catch (const std::exception& error) {
      throw Error("'" + step + "': " + error.what());
    }
  }
}

bool isTap(const std::string& step) { return !kindOfStep(step); }

std::string whereAmI() {
  std::string where = director().runningSceneName();
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    const std::string& name = window->name();
    if (name.starts_with("main_scene_")) continue;
    where += ", " + name;
    if (name != "toast" && name != "common_alert") continue;
    const Ref<Node> said = window->find(name == "toast" ? "message" : "text");
    if (said) where += " (\"" + said.as<Label>()->text() + "\")";
  }
  return where;
}

}  // namespace vyn
