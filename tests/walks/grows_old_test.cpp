#include <iostream>

#include "base/names/constants.h"
#include "base/names/names.h"
#include "base/tables/window.h"
#include "engine/core/random.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "engine/scene/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/battle/team/battle_starter.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "server/belongings.h"
#include "tests/fixtures/buttons.h"
#include "tests/fixtures/forked_process.h"
#include "tests/fixtures/outage.h"
#include "tests/fixtures/shards.h"
#include "tests/fixtures/walk_order.h"
#include "tests/fixtures/walk_questions.h"
#include "walks/allowlist.h"
#include "walks/compare_belongings.h"

// An open window shows what it would show if it were opened now: after a new day has begun, after
// its own first request or the reply to an action was lost, when its event has ended, and after
// something was won in another window above it. That happens at the end of each walk, and then the
// walk is taken again in a fork of this process, to compare. Whatever the player has chosen in the
// window stays when it is redrawn. And no action is carried out twice, however an outage meets it.
//
// Exceptions are listed in grows_old.txt. Once a window no longer needs its line, remove it.
namespace vyn {
namespace {

// -- What a window says

void addTexts(const Node& node, const std::string& path, Value& texts) {
  std::map<std::string, int> namesakes;
  for (const Ref<Node>& child : node.children()) {
    if (!child->visible() || child->opacity() == 0) continue;
    const std::string name = path + "/" + child->name();
    const int number = ++namesakes[name];
    const std::string place = number > 1 ? name + "[" + std::to_string(number) + "]" : name;
    if (const Ref<Label> label = child.as<Label>()) texts.set(place, label->text());
    addTexts(*child, place, texts);
  }
}

std::string whatItSays(const std::string& window) {
  Value texts = Value::record();
  const Ref<BaseWindow> open = WindowManager::get().getWindow(window);
  if (!open) return "";
  addTexts(*open, "", texts);
  return toJson(texts);
}

// How two descriptions of a window differ. Nothing when one of them is missing.
Value differences(const std::string& one, const std::string& other) {
  const Value here = parseJson(one).value_or(Value()), there = parseJson(other).value_or(Value());
  Value found = Value::record();
  if (!here.isRecord() || !there.isRecord()) return found;
  for (const Value* side : {&here, &there}) {
    for (const auto& [place, text] : side->fields()) {
      if (here[place] != there[place]) {
        found.set(place, "\"" + here[place].text() + "\", but after a refresh \"" +
                             there[place].text() + "\"");
      }
    }
  }
  return found;
}

// -- Taking a walk again

void takeAnew(Playthrough& game, const Walk& walk) {
  const Walk::Route route = walk.route();
  game.goHome();
  takeSteps(game, Words(route.steps).subspan(route.early));
  walk.arrive(game);
}

std::string saidAnew(Playthrough& game, const Walk& walk, double seconds = 1) {
  return runInFork([&] {
    takeAnew(game, walk);
    game.passTime(seconds);
    return whatItSays(walk.window());
  });
}

Value without(Value found, const Value& usual) {
  for (const auto& [place, text] : usual.fields()) found.remove(place);
  return found;
}

// What the way there does, what is drawn by chance, or counts the minutes, may differ. To find that
// out takes many walks.
Value withoutWhatChanges(Value found, const std::string& anew, Playthrough& game,
                         const Walk& walk) {
  if (found.empty()) return found;
  found = without(found, differences(anew, runInFork([&] {
                                       takeAnew(game, walk);
                                       return saidAnew(game, walk);
                                     })));
  for (int seed = 77; seed < 85 && !found.empty(); ++seed) {
    const std::string later = runInFork([&] {
      engine::dice().setSeed(static_cast<uint64_t>(seed));
      game.sleep(15 * 60);
      return saidAnew(game, walk);
    });
    found = without(found, differences(anew, later));
  }
  if (found.empty()) return found;
  // A game that is played ends by itself.
  found = without(found, differences(anew, saidAnew(game, walk, 45)));
  const std::string later = runInFork([&] {
    game.passTime(45);
    return whatItSays(walk.window());
  });
  return without(found, differences(whatItSays(walk.window()), later));
}

// What differs, apart from `usual`.
Value whatHasGrownOld(Playthrough& game, const Walk& walk, const Value& usual) {
  const std::string anew = saidAnew(game, walk);
  const Value found = without(differences(whatItSays(walk.window()), anew), usual);
  return withoutWhatChanges(found, anew, game, walk);
}

std::string reportOf(const Value& found) {
  std::string report;
  for (const auto& [place, text] : found.fields()) report += place + " shows " + text.text() + "\n";
  return report;
}

// -- A day of which nothing is left

// More can be had for crystals, as none was bought yet.
bool isBought(const std::string& field) {
  return field.find("bought") != field.npos || field == "buy_times";
}

Value usedUp(const Value& morning) {
  if (morning.isRecord()) {
    Value evening = Value::record();
    for (const auto& [field, value] : morning.fields()) {
      evening.set(field, isBought(field) ? value : usedUp(value));
    }
    return evening;
  }
  if (morning.isList()) {
    Value evening = Value::list();
    for (const Value& value : morning) evening.add(usedUp(value));
    return evening;
  }
  if (!morning.isNumber()) return morning;
  return morning.integer() == 0 ? 5 : 0;
}

void beginUsedUp(Playthrough& game) {
  game.resetAll();
  const Value evening = usedUp(server::dailyResetValues());
  for (const auto& [field, value] : evening.fields()) game.world().player.set(field, value);
}

void beginInTheEvening(Playthrough& game) {
  beginUsedUp(game);
  game.sleep(server::startOfDay(server::dayOf(game.world().now()) + 1) - game.world().now() - 600);
}

// -- Over midnight

std::string faultsOverMidnight(Playthrough& game, const Walk& walk) {
  game.release();  // under a finger nothing is redrawn
  game.passTime(1);
  if (!WindowManager::get().getWindow(walk.window())) return "";
  const Value atFirst = differences(whatItSays(walk.window()), saidAnew(game, walk));
  const int64_t tomorrow = server::startOfDay(server::dayOf(game.world().now()) + 1);
  game.sleep(tomorrow - game.world().now() - 1);
  game.passTime(6);
  if (const Ref<Node> waits = findPlace("waits_for_touch")) game.tapAt(waits->toWorld({}));
  return reportOf(whatHasGrownOld(game, walk, atFirst));
}

// -- After an action whose reply was lost

bool isAskedToRetry() {
  return findPlace("common_alert/text") &&
         textAt("common_alert/text") == tr("RETRY_PROMPT_ON_REQUEST_FAILURE");
}

// Agrees to what is asked.
void pressButton(Playthrough& game, const Walk& walk, const std::string& button) {
  game.tap(walk.window() + "/" + button);
  for (const char* yes : {"common_alert/right", "count/ok"}) {
    if (!game.wire().hasLostChange() && findPlace(yes) && !isAskedToRetry()) game.tap(yes);
  }
  game.passTime(0.5);
}

// The number of the lost request. One that only loads may be sent again.
int lostRequest(Playthrough& game) {
  const auto onlyLoads = [](int mid) {
    return mid == mid::RETRIEVE_TOKEN || nameOf("mid", mid).starts_with("LOAD_");
  };
  const std::vector<Wire::Exchange>& told = game.wire().exchanges;
  const auto lost = std::find_if(told.rbegin(), told.rend(), [&](const Wire::Exchange& one) {
    return one.changedPlayer && one.reply.isNothing() && !onlyLoads(one.mid);
  });
  return lost == told.rend() ? 0 : lost->mid;
}

// Returns whether the button has changed anything on the server.
bool pressAndLoseReply(Playthrough& game, const Walk& walk, const std::string& button) {
  game.wire().loseReplyOfNextChange();
  pressButton(game, walk, button);
  if (!game.wire().hasLostChange()) return false;
  if (findPlace("common_alert/left")) game.tap("common_alert/left");
  game.passTime(2);
  return true;
}

// Such a window stays as it is; when opened again, it begins with the last team that fought.
bool isChoiceOfTeam(const BaseWindow& window) {
  return dynamic_cast<const BattleStarter*>(&window) != nullptr;
}

bool isLit(const std::string& place) {
  const Ref<Node> node = findPlace(place);
  const Ref<Button> button = node.as<Button>();
  return node && node->isShown() && !(button && !button->isEnabled());
}

bool hasEditBox(const Node& node) {
  return std::ranges::any_of(node.children(), [](const Ref<Node>& child) {
    return child.as<EditBox>() || hasEditBox(*child);
  });
}

// Whether a dialog offers an action again after its reply was lost, so that it is paid twice, or
// refused without a reason. What was typed isn't thrown away for the latter.
bool isOfferedAgain(Playthrough& game, const Walk& walk, const std::string& button) {
  const std::vector<Wire::Exchange>& told = game.wire().exchanges;
  const auto lost = std::find_if(told.rbegin(), told.rend(),
                                 [](const Wire::Exchange& one) { return one.reply.isNothing(); });
  const bool isDialog = walk.route().beginsAtHome && !tables::window->isOpaque(walk.window());
  if (!isDialog || lost == told.rend() || !isLit(walk.window() + "/" + button)) return false;
  const bool mayClose = tables::window->tapBeside(walk.window()) == "closes" &&
                        !hasEditBox(*WindowManager::get().getWindow(walk.window()));
  const Value action = lost->params, before = belongingsOf(game.world().player);
  const auto last = static_cast<long>(told.size());
  try {
    pressButton(game, walk, button);
  } catch (const std::exception&) {
    return false;
  }
  const bool isPaid = !(belongingsOf(game.world().player) == before);
  return std::any_of(told.begin() + last, told.end(), [&](const Wire::Exchange& one) {
    const int refusal = one.reply["error_code"].toInt();
    const bool isFault = refusal == 0 ? isPaid : mayClose && refusal == server::notPossible;
    return isFault && one.params == action;
  });
}

// Several buttons may send the same request. Each of them meets another outage.
std::string faultsInOutage(Playthrough& game, const Walk& walk, const std::string& button,
                           int mid) {
  const TappedAction action{.mid = mid,
                            .act = [&] { pressButton(game, walk, button); },
                            .isOffered = [&] { return isLit(walk.window() + "/" + button); }};
  const std::string found = runInFork([&]() -> std::string {
    try {
      return faultsInOutage(game, action, walk.name.size() + button.size());
    } catch (const std::exception&) {
      return "";  // the walk's own tests report it
    }
  });
  return found.empty() ? "" : "after " + button + ", " + found;
}

std::string faultsAfterLostReplies(Playthrough& game, const Walk& walk) {
  game.passTime(1);
  const WindowManager& windows = WindowManager::get();
  if (!windows.isWindowOpen(walk.window())) return "";
  if (isChoiceOfTeam(*windows.getWindow(walk.window()))) return "";
  std::string faults;
  for (const std::string& button : buttonsWithinReach(game, walk.window())) {
    const auto tryOut = [](const std::function<Value()>& look) {
      return parseJson(runInFork([&] { return toJson(look()); })).value_or(Value());
    };
    const auto differencesNow = [&] {
      return differences(whatItSays(walk.window()), saidAnew(game, walk));
    };
    const Value after = tryOut([&]() -> Value {
      if (!pressAndLoseReply(game, walk, button)) return {};
      const int request = lostRequest(game);
      const Value differs = differencesNow();
      return {{"request", request},
              {"differs", differs},
              {"is_offered_again", isOfferedAgain(game, walk, button)}};
    });
    if (after["request"]) faults += faultsInOutage(game, walk, button, after["request"].toInt());
    if (after["is_offered_again"]) {
      const Value heard = tryOut([&]() -> Value {
        pressButton(game, walk, button);
        game.passTime(2);
        return {{"is_lit", isLit(walk.window() + "/" + button)}};
      });
      const bool isThrough = heard.isRecord() && !heard["is_lit"];
      if (isThrough) faults += button + " is still offered after its reply was lost\n";
    }
    const Value& found = after["differs"];
    if (found.empty()) continue;
    // What also differs when the reply arrives is no fault.
    const Value usual = tryOut([&] {
      pressButton(game, walk, button);
      game.passTime(2);
      return differencesNow();
    });
    if (without(found, usual).empty()) continue;
    const std::string old = reportOf(tryOut([&] {
      pressAndLoseReply(game, walk, button);
      return whatHasGrownOld(game, walk, usual);
    }));
    if (!old.empty()) faults += "after " + button + ":\n" + old;
  }
  return faults;
}

// Taking a walk again repeats the action with which it ends, so whatever that changes would count
// as usual. The same is therefore asked before the last tap.
std::optional<Walk> withoutLastTap(Walk walk) {
  if (walk.written.empty() || !isTap(walk.written.back())) return {};
  walk.written.pop_back();
  const bool isKnown = walk.written.size() == 1 && walk.written[0].starts_with("via ");
  if (walk.written.empty() || isKnown) return {};
  return walk;
}

std::string faultsBeforeLastTap(Playthrough& game, const Walk& walk) {
  const std::optional<Walk> shorter = withoutLastTap(walk);
  return shorter ? faultsAfterLostReplies(game, *shorter) : "";
}

// -- After its own first request was lost

// Once the window is there, the network goes away, and comes back.
std::string faultsAfterLostOpening(Playthrough& game, const Walk& walk) {
  const Walk::Route route = walk.route();
  Wire& wire = game.wire();
  bool isLost = false;
  game.goHome();
  wire.beforeAnswer = [&](int) {
    if (!WindowManager::get().isWindowOpen(walk.window())) return;
    isLost = true;
    wire.cutOff(Wire::Outage::LosesRequests);
  };
  for (const std::string& step : Words(route.steps).subspan(route.early)) {
    // Taps in the window itself are tested elsewhere.
    if (isTap(step) && WindowManager::get().isWindowOpen(walk.window())) return "";
    takeSteps(game, Words(&step, 1));
  }
  game.passTime(1);
  wire.beforeAnswer = {};
  if (!isLost) return "";
  for (int second = 0; second < 12; ++second) {
    if (findPlace("common_alert/left")) game.tap("common_alert/left");
    if (second == 2) wire.reconnect();
    game.passTime(1);
  }
  return reportOf(whatHasGrownOld(game, walk, Value::record()));
}

// -- After something was won in another window

template <class Units>
void changeStars(const Units& units, Value& records) {
  for (const auto& unit : units) {
    const int star = unit->getStar() == 1 ? 2 : unit->getStar() - 1;
    unit->setStar(star);
    for (size_t i = 0; i < records.size(); ++i) {
      if (records[i]["table_id"] == Value(unit->getTableID())) records.edit(i).set("star", star);
    }
  }
}

// Two more of all that the player has, and heroes and pets of other stars than before.
void winSomething(Playthrough& game) {
  Value& player = game.world().player;
  changeStars(selfPlayer().getHeros(), player.edit("heros"));
  changeStars(selfPlayer().getPets(), player.edit("pets"));
  dispatchEvent(event::OWN_RECORD_CHANGED);
  std::vector<server::Gift> gifts;
  for (const Value& item : player["items"]) gifts.push_back({item["table_id"].toInt(), 2});
  selfPlayer().handleRewardsWithoutShow(server::grant(player, gifts));
}

std::string faultsBelowOthers(Playthrough& game, const Walk& walk) {
  constexpr const char* other = "settings";
  game.passTime(1);
  const Ref<BaseWindow> window = WindowManager::get().getWindow(walk.window());
  if (!window || isChoiceOfTeam(*window) || walk.window() == other) return "";
  const auto winOverIt = [&] {
    openWindow(other);
    game.passTime(0.5);
    winSomething(game);
    closeWindow(other);
    game.passTime(1);
  };
  const std::string first = runInFork([&] {
    winOverIt();
    return toJson(differences(whatItSays(walk.window()), saidAnew(game, walk)));
  });
  if (first == toJson(Value::record())) return "";
  // To know what differs without a win takes one more walk.
  const Value usual = differences(whatItSays(walk.window()), saidAnew(game, walk));
  winOverIt();
  return reportOf(whatHasGrownOld(game, walk, usual));
}

// -- Redrawn, though nothing has changed

// A place to tap for each kind of button: of several, such as the rows of a list, the second.
void addPlaces(const Node& node, std::map<std::string, std::pair<int, Point>>& places) {
  for (const Ref<Node>& child : node.children()) {
    const std::string& name = child->name();
    if (!child->visible() || name == "top_sidebar" || name == "close") continue;
    if (child->touchArea()) {
      const Size size = child->contentSize();
      auto& [number, place] = places[name];
      if (++number <= 2) place = child->toWorld({size.width / 2, size.height / 2});
    }
    addPlaces(*child, places);
  }
}

int countNodes(const Node& node) {
  int count = 1;
  for (const Ref<Node>& child : node.children()) count += countNodes(*child);
  return count;
}

void dragLists(const Node& node) {
  constexpr float way = 130;
  for (const Ref<Node>& child : node.children()) {
    if (!child->visible()) continue;
    if (const Ref<ScrollView> list = child.as<ScrollView>()) {
      list->dragTo(std::min(list->scrolled() + way, list->lastPosition()));
    }
    dragLists(*child);
  }
}

// What is lost, what is there twice, and what is requested from the server.
std::string faultsOfRedraw(Playthrough& game, const std::string& name) {
  const Ref<BaseWindow> window = WindowManager::get().getWindow(name);
  const auto look = [&] {
    return toJson({{"texts", whatItSays(name)},
                   {"nodes", countNodes(*window)},
                   {"requests", game.wire().exchanges.size()}});
  };
  const auto lookLater = [&](bool isDrawnAnew) {
    return runInFork([&] {
      if (isDrawnAnew) window->showStateSoon();
      game.passTime(0.4);
      return look();
    });
  };
  const std::string drawn = lookLater(true);
  if (drawn == look()) return "";
  const Value anew = parseJson(drawn).value_or(Value());
  const Value usual = parseJson(lookLater(false)).value_or(Value());
  std::string faults = reportOf(differences(usual["texts"].text(), anew["texts"].text()));
  for (const char* count : {"nodes", "requests"}) {
    const int64_t more = anew[count].integer() - usual[count].integer();
    if (more > 0) faults += format("%d more %s\n", more, count);
  }
  return faults;
}

// Whatever the player has chosen, typed or dragged there stays.
std::string faultsWhenDrawnAnew(Playthrough& game, const Walk& walk) {
  const std::string window = walk.window();
  game.passTime(1);
  const Ref<BaseWindow> open = WindowManager::get().getWindow(window);
  if (!open) return "";
  std::string faults = runInFork([&] {
    dragLists(*open);
    return faultsOfRedraw(game, window);
  });
  // Events have half of all windows, and it would take too long to tap everything there.
  if (!faults.empty() || walk.folder.starts_with("events/")) return faults;
  std::map<std::string, std::pair<int, Point>> places;
  addPlaces(*open, places);
  const auto windows = WindowManager::get().windows();
  for (const auto& [name, place] : places) {
    const std::string found = runInFork([&, at = place.second]() -> std::string {
      const std::string before = whatItSays(window);
      const size_t told = game.wire().exchanges.size();
      game.tapAt(at);
      game.passTime(0.6);
      const bool isChoice = windows == WindowManager::get().windows() &&
                            told == game.wire().exchanges.size() && before != whatItSays(window);
      return isChoice ? faultsOfRedraw(game, window) : "";
    });
    if (!found.empty()) faults += "after " + name + ":\n" + found;
  }
  return faults;
}

// -- When the games of an event close, and when it ends

int eventOf(const Walk& walk) {
  constexpr std::string_view page = "activity_page ", via = "via ";
  for (const std::string& step : walk.written) {
    if (step.starts_with(page)) return Value(step.substr(page.size())).toInt();
    if (step.starts_with(via)) return eventOf(walkNamed(step.substr(via.size())));
  }
  return 0;
}

// A tap leads to a question or to a team, and only then the server says that it is too late.
bool asksInVain(Playthrough& game, const Walk& walk, const std::string& button) {
  constexpr int isOver = 76'401;
  const size_t told = game.wire().exchanges.size();
  game.tap(walk.window() + "/" + button);
  game.passTime(0.5);
  if (findPlace("battle_select_team")) return true;
  bool hasAsked = false;
  for (const char* yes : {"common_alert/right", "alert_green/right", "count/ok"}) {
    if (!findPlace(yes)) continue;
    game.tap(yes);
    hasAsked = true;
  }
  game.passTime(0.5);
  return hasAsked && std::any_of(game.wire().exchanges.begin() + static_cast<long>(told),
                                 game.wire().exchanges.end(), [](const Wire::Exchange& one) {
                                   return one.reply["error_code"].integer() == isOver;
                                 });
}

std::string faultsAt(int64_t moment, Playthrough& game, const Walk& walk) {
  const Value usual = differences(whatItSays(walk.window()), saidAnew(game, walk));
  game.release();
  game.sleep(moment - game.world().now() - 1);
  game.passTime(6);
  const bool isPlayed =
      std::ranges::any_of(WindowManager::get().windows(), [](const Ref<BaseWindow>& window) {
        return window->outlastsEvents() || !window->mayShowState();
      });
  if (isPlayed || !WindowManager::get().getWindow(walk.window())) return "";
  if (!parseJson(saidAnew(game, walk)).value_or(Value()).isRecord()) {
    return "the window stays open, though it can't be reached any more\n";
  }
  std::string faults = reportOf(whatHasGrownOld(game, walk, usual));
  for (const std::string& button : buttonsWithinReach(game, walk.window())) {
    const std::string answer =
        runInFork([&]() -> std::string { return asksInVain(game, walk, button) ? "in vain" : ""; });
    if (answer == "in vain") faults += button + " leads to a request that the server refuses\n";
  }
  return faults;
}

// It begins so that this is the last day on which it is played. What goes on after a fight, or
// belongs to a game that has begun, may stay.
std::string faultsAtTheEnd(Playthrough& game, const Walk& walk) {
  const int event = eventOf(walk), closing = tables::eventCalendar->closingDays(event);
  const int days = tables::eventCalendar->days(event);
  if (days <= 0) return "";
  const std::string begin[] = {format("given event %d %d", event, closing + 1 - days)};
  takeSteps(game, begin);
  walk.take(game);
  game.passTime(1);
  const auto isAtHome = [] { return director().runningSceneName() == "MainScene"; };
  if (!WindowManager::get().getWindow(walk.window()) || !isAtHome()) return "";
  const int64_t end = activityList().getActivityInfo(event)["end_time"].integer();
  std::string faults;
  if (closing > 0) faults = faultsAt(end - closing * OneDaySec, game, walk);
  if (!faults.empty()) return "when the games have closed:\n" + faults;
  if (!WindowManager::get().getWindow(walk.window())) return "";
  faults = faultsAt(end, game, walk);
  return faults.empty() ? "" : "when the event has ended:\n" + faults;
}

// -- The tests

// An exception for noon holds for the used-up day, too.
bool isKnown(const std::string& test) {
  static const std::set<std::string> known = readAllowlist("grows_old.txt");
  return known.contains(test.substr(0, test.find("_used_up")));
}

// Exceptions can't fail, and take longest. They run only when asked for by name.
bool isSkipped(const std::string& test) { return isFullRun() && isKnown(test); }

class AgeCase : public testing::Test {
 public:
  AgeCase(const Walk& walk, std::string name) : walk_(walk), name_(std::move(name)) {}
  static void TearDownTestSuite() { endGame(); }

 protected:
  virtual std::string faults() { return walkQuestionFaults(); }
  const Walk& walk_;

 private:
  void TestBody() override {
    if (isSkipped(name_)) GTEST_SKIP();
    const std::string found = faults();
    if (!found.empty() && !isKnown(name_)) ADD_FAILURE() << found;
    // Chance and other players may hide a fault in one run, so this only prints it.
    if (found.empty() && isKnown(name_))
      std::cout << name_ << " passes now; if it always does, remove it from grows_old.txt\n";
  }

  std::string name_;
};

class LastDayCase : public AgeCase {
  using AgeCase::AgeCase;
  std::string faults() override {
    Playthrough& game = gameBeforeLogin();
    return runInFork([&]() -> std::string {
      try {
        const std::string found = faultsAtTheEnd(game, walk_);
        const std::string crash = takeCrash();
        return found.empty() ? crash : found;
      } catch (const std::exception&) {
        return "";  // the walk's own tests report it
      }
    });
  }
};

template <class Case = AgeCase>
const testing::TestInfo& addAgeCase(const Walk& walk, const std::string& name) {
  return *testing::RegisterTest("WalkStaysRight", name.c_str(), nullptr, nullptr, __FILE__,
                                __LINE__,
                                [&walk, name]() -> AgeCase* { return new Case(walk, name); });
}

void askOfAge(const Walk& walk, const char* ending, Question question) {
  const std::string name = walk.folder + "/" + walk.name + ending;
  question.isSkipped = isSkipped;
  addWalkQuestion(addAgeCase(walk, name), walk, question);
}

[[maybe_unused]] const bool agesAreListed = [] {
  const std::vector<const Walk*> walks = walksInOrder();
  for (const Walk* walk : walks) {
    askOfAge(*walk, ".over_midnight", {.ask = faultsOverMidnight, .begin = beginInTheEvening});
  }
  const Question lostReply{.ask = faultsAfterLostReplies, .askBeforeLastTap = faultsBeforeLastTap};
  for (const Walk* walk : walks) askOfAge(*walk, ".lost_reply", lostReply);
  for (const Walk* walk : walkToEachWindow()) {
    askOfAge(*walk, ".lost_opening", {.ask = faultsAfterLostOpening});
    askOfAge(*walk, ".below_others", {.ask = faultsBelowOthers});
    askOfAge(*walk, ".drawn_anew", {.ask = faultsWhenDrawnAnew});
  }
  for (const Walk* walk : walks) {
    if (eventOf(*walk) == 0) continue;
    addAgeCase<LastDayCase>(*walk, walk->folder + "/" + walk->name + ".at_the_end");
  }
  for (const Walk* walk : walkToEachWindow()) {
    // Events count their days by themselves.
    if (walk->folder.starts_with("events/") || walk->folder.starts_with("activities/")) continue;
    Question usedUp = lostReply;
    usedUp.begin = beginUsedUp;
    askOfAge(*walk, ".lost_reply_used_up", usedUp);
  }
  return true;
}();

}  // namespace
}  // namespace vyn
