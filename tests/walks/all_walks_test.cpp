#include "base/names/names.h"
#include "base/tables/media.h"
#include "base/tables/window.h"
#include "base/time/server_time.h"
#include "engine/device/sound.h"
#include "engine/scene/director.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "engine/widgets/scroll_view.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/forked_process.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/fixtures/walk_order.h"
#include "tests/fixtures/walk_questions.h"
#include "walks/allowlist.h"
#include "walks/compare_belongings.h"
#include "walks/text_fit.h"

// Two tests for each walk: Walk.shops/energy/buy_tili, and the same .in_bad_weather. The veteran
// logs in once. Each walk is taken in a fork of this process, so it costs only its own steps, and
// a crash or a hang fails it alone. Other tests ask more at its end (see walk_questions.h).
namespace vyn {
namespace {

std::string asLines(const std::vector<std::string>& sentences) {
  std::string lines;
  for (const std::string& sentence : sentences) lines += sentence + "\n";
  return lines;
}

// The way back is part of every walk, and so are the belongings and the music at its end.
std::string faultsOnTheWayBack(Playthrough& game, bool comparesBelongings = true) {
  try {
    game.goHome();
  } catch (const std::exception& error) {
    return error.what() + std::string("\n");
  }
  const std::string& music = dynamic_cast<const SilentSound&>(sound()).music;
  if (music != tables::sound->getSound("home_bg_music")) return "home plays '" + music + "'\n";
  return comparesBelongings ? asLines(game.differences()) : "";
}

// Leaves out faults that a list of exceptions names, by their place in every window or in one.
std::string faultsByPlace(const std::string& window,
                          const std::map<std::string, std::string>& found,
                          const std::set<std::string>& excepted) {
  std::string faults;
  for (const auto& [place, fault] : found) {
    if (excepted.contains(place) || excepted.contains(window + ": " + place)) continue;
    faults += window + ": " + place + ": " + fault + "\n";
  }
  return faults;
}

void describe(const Node& node, std::string& shown) {
  if (!node.visible()) return;
  shown += node.name() + "|";
  if (const auto* label = dynamic_cast<const Label*>(&node)) shown += label->text() + "|";
  for (const Ref<Node>& child : node.children()) describe(*child, shown);
}

// Escape leads one step back, and asks whether to leave the game only where no window is open.
std::string faultsOfEscape(Playthrough& game, const std::string& window) {
  // These close by themselves, or need one of their buttons.
  static const std::set<std::string> waiting{"activity_fishing_main",
                                             "activity_ragnarok_map_story",
                                             "asset_wnd",
                                             "assist_hero_show",
                                             "battle_loading",
                                             "battle_loading_new",
                                             "battle_special_story",
                                             "chocolate_fruits_next_stage",
                                             "chocolate_fruits_start",
                                             "dragon_boat2017_boating",
                                             "dream_world_story",
                                             "edit_name",
                                             "found_enemy",
                                             "gold_next_stage",
                                             "gold_start",
                                             "grab_kite_result",
                                             "grab_packet_result",
                                             "grab_result",
                                             "inscription_redo",
                                             "playoffs_vs_ready",
                                             "playoffs_vs_round",
                                             "region_arena_loading",
                                             "sync_select_team",
                                             "third_diglett_start"};
  const auto screen = [] {
    std::string shown;
    describe(*director().runningScene(), shown);
    return shown;
  };
  constexpr int coveringLayer = 2;
  const bool hasWindow =
      std::ranges::any_of(WindowManager::get().windows(), [](const Ref<BaseWindow>& window) {
        return window->windowType() == coveringLayer && window->isShown();
      });
  if (!hasWindow) return "";
  game.takeProblems();
  input().edit(Ref<EditBox>());  // what is being typed gets the key first
  const std::string before = screen(), place = whereAmI();
  const auto held = [&game](const char* money) { return game.world().player[money].integer(); };
  const int64_t crystals = held("crystal"), gold = held("mana");
  input().keyPressed(Key::Back);
  game.passTime(0.5);
  game.settle();
  const std::vector<std::string> problems = game.takeProblems();
  if (!problems.empty()) return "Escape:\n" + asLines(problems);
  if (held("crystal") < crystals || held("mana") < gold) return "Escape spends money\n";
  const std::string after = screen();
  if (after.find(tr("EXIT_GAME_PROMPT")) != after.npos)
    return "Escape asks whether to quit the game, though a window is open\n";
  if (waiting.contains(window)) return "";
  if (after == before) return "Escape does nothing\n";
  // What lies open in a window may close before it, and a story is told line by line.
  constexpr int maxLines = 40;
  for (int line = 0; whereAmI() == place; ++line) {
    if (line == maxLines) return "pressing Escape again and again closes no window\n";
    input().keyPressed(Key::Back);
    game.passTime(0.5);
    game.settle();
  }
  return "";
}

std::vector<std::string> openWindows() {
  std::vector<std::string> names;
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    if (window->windowType() == WindowTable::layerOfDialogs) names.push_back(window->name());
  }
  std::ranges::sort(names);
  return names;
}

// Quick hands lose no step of the way home: a second tap at the place of the first leads on, where
// a slow one would.
std::string faultsOfTappingBackTwice(Playthrough& game, const std::string& window) {
  std::optional<Point> back;
  for (const std::vector<std::string>& way : waysBackFrom(window)) {
    if (back || !isTap(way.front())) continue;
    try {
      back = press(way.front());
    } catch (const Error&) {
      continue;  // there is none of that name
    }
  }
  if (!back) return "";
  const std::vector<std::string> before = openWindows();
  input().touchEnded(theFinger, *back);
  const auto tapAfter = [&](double pause) {
    return parseJson(runInFork([&] {
             game.passTime(pause);
             const std::vector<std::string> once = openWindows();
             game.tapAt(*back);
             game.passTime(1);
             return toJson({{"once", once}, {"twice", openWindows()}});
           }))
        .value_or(Value());
  };
  const Value slow = tapAfter(1);
  const auto once = slow["once"].texts(), twice = slow["twice"].texts();
  const bool leadsBack = std::ranges::includes(before, once) && std::ranges::includes(once, twice);
  if (!leadsBack || twice == once || tapAfter(0.3)["twice"] == slow["twice"]) return "";
  return "of two quick taps on the way back, only the first works\n";
}

// A list that goes on has to say so where the player can see it.
std::string hiddenEndsBelow(const Node& node) {
  if (!node.visible()) return "";
  std::string faults;
  if (const auto* view = dynamic_cast<const ScrollView*>(&node)) {
    constexpr float minHidden = 12;
    if (view->lastPosition() - view->scrolled() <= minHidden) return "";
    const Size screen = director().visibleSize();
    const Size size = view->contentSize();
    const Point end = view->toWorld(view->direction() == Direction::Vertical
                                        ? Point{size.width / 2, 0}
                                        : Point{size.width, size.height / 2});
    if (!Rect{0, 0, screen.width, screen.height}.contains(end)) {
      faults += "the list " + view->name() + " extends beyond the screen\n";
    }
    return faults;  // what stands in it may be out of view
  }
  for (const Ref<Node>& child : node.children()) faults += hiddenEndsBelow(*child);
  return faults;
}

std::string faultsOfClock(Playthrough& game) {
  if (!game.hasStarted() || !selfPlayer().hasLogin()) return "";
  const int64_t late = game.world().now() - serverTime().getServerTime();
  return std::abs(late) > 1 ? format("the game's clock is %d s behind the server's\n", late) : "";
}

std::string faultsInFineWeather(Playthrough& game, const Walk& walk) {
  std::string faults;
  try {
    game.passTime(0.4);
    const Ref<Node> window = WindowManager::get().getWindow(walk.window());
    if (window) {
      const TextFaults texts = findTextFaults(*window);
      faults = asLines(texts.misfits);
      static const std::set<std::string> smallPrint = readAllowlist("small_print.txt");
      static const std::set<std::string> plainNumbers = readAllowlist("plain_numbers.txt");
      faults += faultsByPlace(walk.window(), texts.smallPrint, smallPrint);
      faults += faultsByPlace(walk.window(), texts.plainNumbers, plainNumbers);
      faults += hiddenEndsBelow(*window);
    }
    if (game.hasStarted()) {
      faults += runInFork([&] { return faultsOfEscape(game, walk.window()); });
      faults += runInFork([&] { return faultsOfTappingBackTwice(game, walk.window()); });
    }
    faults += faultsOfClock(game);
    faults += faultsOnTheWayBack(game);
  } catch (const std::exception& error) {
    faults = error.what() + std::string("\n");
  }
  return faults + asLines(game.takeProblems());
}

void goAsFarAsItLeads(Playthrough& game, Words steps) {
  try {
    takeSteps(game, steps);
  } catch (const Error&) {
  }
  game.passTime(0.4);
}

// An empty record may log an error, and the client can't know what the server has changed with it.
struct Weather {
  const char* what;
  void (*intercept)(Playthrough& game, int mid);
  bool breaksRecord = false;
};

bool isUnknownToClient = false;  // what the last broken record has changed

void breakRecordOnce(Playthrough& game, int mid) {
  game.wire().interceptOnce(mid, [&game](const std::function<HttpReply()>& ask) {
    const Value& player = game.world().player;
    const Value before = belongingsOf(player), eventsBefore = player["activities"];
    const Value reply = parseJson(ask().body).value_or(Value());
    isUnknownToClient = belongingsOf(player) != before || player["activities"] != eventsBefore ||
                        reply.has("economy_");
    return HttpReply{200, "{}"};
  });
}

const Weather badWeathers[] = {
    {"is refused", [](Playthrough& game, int mid) { game.wire().refuseOnce(mid); }},
    {"is lost", [](Playthrough& game, int mid) { game.wire().loseOnce(mid); }},
    {"loses its reply", [](Playthrough& game, int mid) { game.wire().loseReplyOnce(mid); }},
    {"gets an empty record", breakRecordOnce, true},
};

// The steps are taken once. At the first request of each number, a fork goes on from there in each
// weather.
std::string faultsInBadWeather(Playthrough& game, const Walk& walk) {
  const Walk::Route route = walk.route();
  const Words own = Words(route.steps).subspan(route.borrowed);
  takeSteps(game, Words(route.steps).first(route.borrowed));
  if (!game.hasStarted() && !own.empty() && own[0] != "to_login" && own[0] != "log_in")
    game.logIn();
  game.takeProblems();  // the test in fine weather reports these

  std::string faults;
  const Weather* weather = nullptr;  // of this fork
  // Without the first two nobody gets in; the start has tests of its own for them.
  std::set<int> met{mid::RETRIEVE_TOKEN, mid::LOAD_REGIONS};
  game.wire().beforeAnswer = [&](int mid) {
    if (weather || !met.insert(mid).second) return;
    for (const Weather& next : badWeathers) {
      const std::optional<std::string> found = continueInFork();
      if (!found) return weather = &next, next.intercept(game, mid);
      if (found->empty()) continue;
      faults += format("when %s %s:\n%s", nameOf("mid", mid), next.what, *found);
    }
  };
  goAsFarAsItLeads(game, own);
  if (!weather) return faults;
  if (weather->breaksRecord) return faultsOnTheWayBack(game, !isUnknownToClient);
  faults = faultsOnTheWayBack(game);
  return faults + asLines(game.takeProblems());
}

class WalkCase : public testing::Test {
 public:
  explicit WalkCase(const Walk& walk) : walk_(walk) {}
  static void TearDownTestSuite() { endGame(); }

 protected:
  virtual std::string faults() { return walkQuestionFaults(); }
  const Walk& walk_;

 private:
  void TestBody() override {
    const std::string found = faults();
    if (!found.empty()) {
      ADD_FAILURE() << "content/tables/" << walk_.folder << "/walks.txt\n" << found;
    }
  }
};

class BadWeatherCase : public WalkCase {
  using WalkCase::WalkCase;
  std::string faults() override {
    Playthrough& game = gameBefore(walk_);
    return runInFork([&] { return faultsInBadWeather(game, walk_); });
  }
};

template <class Case>
const testing::TestInfo& addWalkCase(const Walk& walk, const char* ending) {
  return *testing::RegisterTest("Walk", (walk.folder + "/" + walk.name + ending).c_str(), nullptr,
                                nullptr, __FILE__, __LINE__,
                                [&walk]() -> WalkCase* { return new Case(walk); });
}

[[maybe_unused]] const bool walksAreListed = [] {
  for (const Walk* walk : walksInOrder()) {
    addWalkQuestion(addWalkCase<WalkCase>(*walk, ""), *walk,
                    {.ask = faultsInFineWeather, .reportsWalkFaults = true});
    addWalkCase<BadWeatherCase>(*walk, ".in_bad_weather");
  }
  return true;
}();

using Walks = VeteranTest;

TEST_F(Walks, EveryWindowHasOne) {
  std::set<std::string> names, windows;
  for (const Walk& walk : allWalks()) {
    EXPECT_TRUE(names.insert(walk.name).second) << "two walks are named " << walk.name;
    windows.insert(walk.window());
  }
  for (const std::string& window : tables::window->names()) {
    EXPECT_TRUE(windows.contains(window))
        << window << " has no walk; add one to the walks.txt of its feature";
  }
}

}  // namespace
}  // namespace vyn
