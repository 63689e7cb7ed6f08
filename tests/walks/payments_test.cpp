#include <fstream>

#include "base/names/names.h"
#include "base/phone/store.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "engine/core/random.h"
#include "engine/scene/label.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "tests/fixtures/buttons.h"
#include "tests/fixtures/forked_process.h"
#include "tests/fixtures/walk_order.h"
#include "tests/fixtures/walk_questions.h"
#include "walks/allowlist.h"
#include "walks/life/eyes.h"

// What a tap takes from the player can be read beforehand in the tapped window, nothing impossible
// is offered, and no lit button does nothing. Each button of a window is pressed in a fork of this
// process, and its questions are answered with yes, at once and after a while: a question closes
// when what it is about has ended. A button that has brought things is pressed
// again with a bag that has room for all but one of each: then the last one comes by mail, or
// nothing is bought. The veteran takes all walks; an ordinary player of level 45, who lacks much of
// what the veteran has, takes those that need no preparation.
namespace vyn {
namespace {

// Money by its name, without what comes back by itself.
std::map<std::string, int64_t> purseOf(const Value& player) {
  std::map<std::string, int64_t> purse;
  for (int money : tables::asset->ids()) {
    const std::string& name = tables::asset->backendName(money);
    if (name != "energy" && name != "exp") purse[name] = player[name].integer();
  }
  return purse;
}

// "1,200 crystals for 5 teas" has 1200 and 5.
void addNumbers(const Node& node, std::set<int64_t>& numbers) {
  for (const Ref<Node>& child : node.children()) {
    if (!child->visible()) continue;
    if (const Ref<Label> label = child.as<Label>()) {
      std::string text = label->text() + " ", digits;
      for (size_t i = 0; i < text.size(); ++i) {
        const bool isDigit = std::isdigit(static_cast<unsigned char>(text[i])) != 0;
        if (isDigit) digits += text[i];
        if (isDigit || (text[i] == ',' && !digits.empty() && std::isdigit(text[i + 1]))) continue;
        if (!digits.empty()) numbers.insert(Value(std::exchange(digits, "")).integer());
      }
    }
    addNumbers(*child, numbers);
  }
}

// A player who pays for it gets crystals instead.
bool wasSoldOut(const Value& player) {
  const Value& latest = player["purchases"];
  return !latest.empty() && latest[latest.size() - 1].has("sold_out");
}

bool promises(const std::string& place) {
  const Ref<Node> node = findPlace(place);
  return node && isActionable(*node);
}

// Taps, and returns what was paid without a shown price, was refused, or did nothing.
std::string faultsOfTap(Playthrough& game, const std::string& window, const std::string& place) {
  const bool acts = promises(window + "/" + place);
  closeWindow("toast", {.immediately = true});  // it may say the same again
  const std::string shown = describeScreen();
  std::set<int64_t> numbers;
  addNumbers(*WindowManager::get().getWindow(window), numbers);
  const std::map<std::string, int64_t> before = purseOf(game.world().player);
  const size_t heard = game.wire().exchanges.size();
  game.tap(window + "/" + place);
  game.passTime(0.5);
  std::string faults;
  std::map<std::string, int64_t> won;  // a draw may pay some of its price back
  static const std::set<std::string> quiet = readAllowlist("quiet_buttons.txt");
  if (acts && game.wire().exchanges.size() == heard && describeScreen() == shown &&
      !quiet.contains(window) && !quiet.contains(window + ": " + place)) {
    faults += format("%s/%s looks enabled, but does nothing when tapped\n", window, place);
  }
  for (size_t i = heard; i < game.wire().exchanges.size(); ++i) {
    const Wire::Exchange& one = game.wire().exchanges[i];
    for (const Value& award : one.reply["awards"]) {
      won[award["type"].text()] += award["item_num"].integer();
    }
    const int refusal = one.reply["error_code"].toInt();
    const bool isRefused = refusal == server::notPossible || refusal == server::bagIsFull;
    if (!isRefused && !(one.mid == buyWithPlayMoney && wasSoldOut(game.world().player))) continue;
    faults += format("%s/%s looks enabled, but the server refuses %s\n", window, place,
                     nameOf("mid", one.mid));
  }
  for (const auto& [money, left] : purseOf(game.world().player)) {
    const int64_t taken = before.at(money) - left;
    if (taken <= 0 || numbers.contains(taken) || numbers.contains(taken + won[money])) continue;
    faults += format("%s/%s costs %d %s, a price that the window doesn't show\n", window, place,
                     taken, money);
  }
  return faults;
}

// A fork in which the walk fails says nothing: the walk's own tests report it.
std::string tryOut(const std::function<std::string()>& work) {
  return runInFork([&]() -> std::string {
    try {
      return work();
    } catch (const std::exception&) {
      return "";
    }
  });
}

// Leaves the question open for a while before answering it with yes, which is neither refused nor
// ignored then. An adventure ends without closing it: there the server decides.
std::string faultsOfLateAnswers(Playthrough& game, const std::string& question,
                                const std::string& yes) {
  static const std::set<int> mayComeLate{mid::BUY_ADVENTURE_ITEM, mid::BUY_ADVENTURE_CARD};
  const auto answer = [&] {
    const size_t heard = game.wire().exchanges.size();
    game.tap(question + "/" + yes);
    game.passTime(0.5);
    return std::span(game.wire().exchanges).subspan(heard);
  };
  const bool asksServer = !tryOut([&] { return answer().empty() ? "" : "asked"; }).empty();
  const auto faultsAfter = [&](int hours) {
    const std::string late = format("%s is still open after %d hours, but ", question, hours);
    const auto exchanges = answer();
    const bool isIgnored = exchanges.empty() && !WindowManager::get().isWindowOpen("toast");
    std::string faults = asksServer && isIgnored ? late + "a yes does nothing\n" : "";
    for (const Wire::Exchange& one : exchanges) {
      if (one.reply["error_code"].toInt() == 0 || mayComeLate.contains(one.mid)) continue;
      faults += late + format("the server refuses %s\n", nameOf("mid", one.mid));
    }
    return faults;
  };
  return tryOut([&] {
    std::string faults;
    int slept = 0;
    for (const int hours : {8, 13, 30, 9 * 24}) {
      game.sleep((hours - std::exchange(slept, hours)) * 3600);
      game.passTime(2);
      if (!isInFront(question)) break;
      faults += tryOut([&] { return faultsAfter(hours); });
    }
    return faults;
  });
}

std::string faultsOfButton(Playthrough& game, const std::string& window,
                           const std::string& button) {
  std::string faults = faultsOfTap(game, window, button);
  // There a cell is chosen first.
  if (window == "board" && button.starts_with("cell_") && promises("board/button_1")) {
    faults += faultsOfTap(game, window, "button_1");
  }
  const std::pair<const char*, const char*> answers[] = {{"count", "ok"},
                                                         {"common_alert", "right"},
                                                         {"alert_green", "right"},
                                                         {"count_shop_alert", "btn_sure"},
                                                         {"common_alert", "right"}};
  for (const auto& [question, yes] : answers) {
    const Ref<Node> answer = findPlace(std::string(question) + "/" + yes);
    if (question == window || !answer || !answer->isShown()) continue;
    faults += faultsOfLateAnswers(game, question, yes);
    faults += faultsOfTap(game, question, yes);
  }
  return faults;
}

// -- Bags without room

using Things = std::map<int, int64_t>;  // counts by item

// In the bag, or waiting in a letter.
Things thingsOf(const Value& player) {
  Things things;
  for (const Value& item : player["items"]) {
    things[item["table_id"].toInt()] += item["item_num"].integer();
  }
  for (const Value& mail : player["mails"]) {
    for (const Value& entry : mail["attach"]) {
      if (entry["item"].toInt() > 0) things[entry["item"].toInt()] += entry["num"].integer();
    }
  }
  return things;
}

// Returns an action's faults, the numbers of its requests that were granted, and what it has taken
// and brought.
Value outcomeOf(Playthrough& game, const std::function<std::string()>& action) {
  game.passTime(0.1);
  engine::dice().setSeed(7);  // the same is drawn both times
  const std::map<std::string, int64_t> purse = purseOf(game.world().player);
  const Things before = thingsOf(game.world().player);
  const size_t heard = game.wire().exchanges.size();
  Value outcome{{"faults", action()},
                {"granted", Value::list()},
                {"paid", Value::record()},
                {"gained", Value::record()}};
  for (size_t i = heard; i < game.wire().exchanges.size(); ++i) {
    const Wire::Exchange& one = game.wire().exchanges[i];
    if (one.reply["error_code"].toInt() == 0) outcome.edit("granted").add(one.mid);
  }
  Things changes = thingsOf(game.world().player);
  for (const auto& [item, count] : before) changes[item] -= count;
  for (const auto& [item, change] : changes) {
    if (change != 0) outcome.edit(change > 0 ? "gained" : "paid").set(std::to_string(item), change);
  }
  for (const auto& [money, left] : purseOf(game.world().player)) {
    if (left < purse.at(money)) outcome.edit("paid").set(money, left - purse.at(money));
  }
  return outcome;
}

// The server's and the client's: for all but one of each there is room.
void fillBag(Playthrough& game, const Value& coming) {
  Value& items = game.world().player.edit("items");
  for (const auto& [id, count] : coming.fields()) {
    const int item = Value(id).toInt(), stack = tables::item->stack(item);
    const int64_t held = stack - count.integer() + 1;
    if (!tables::item->liesInBag(item) || stack == 0 || held <= 0) continue;
    size_t place = 0;
    while (place < items.size() && items[place]["table_id"].toInt() != item) ++place;
    if (place == items.size()) items.add({{"table_id", item}, {"time", game.world().now()}});
    items.edit(place).set("item_num", held);
    Backpack& bag = selfPlayer().getBackpack();
    bag.addItemsByID(item, held - bag.getItemNumByID(item), true);
  }
}

std::string faultsWithoutRoom(Playthrough& game, const Value& usual,
                              const std::function<std::string()>& action) {
  fillBag(game, usual["gained"]);
  const Value now = outcomeOf(game, action);
  std::string faults = now["faults"].text();
  for (const std::string& difference : game.differences()) faults += difference + "\n";
  // If not, the game has held back a part of it.
  const bool isSame = now["granted"] == usual["granted"] && now["paid"] == usual["paid"];
  for (const auto& [id, count] : usual["gained"].fields()) {
    const int item = Value(id).toInt();
    const int64_t came = now["gained"][id].integer();
    if (!isSame || came >= count.integer() || tables::item->stack(item) == 1) continue;
    faults += format("only %d of %d %s arrive\n", came, count, tables::item->name(item));
  }
  return faults.empty() ? "" : "with a full bag:\n" + faults;
}

// Tries out what an action does, and repeats it without room for what it has brought. `look`
// returns the faults of the result.
std::string faultsOfAction(Playthrough& game, const std::function<std::string()>& action,
                           const std::function<std::string()>& look) {
  const std::string told = tryOut([&] {
    Value outcome = outcomeOf(game, action);
    return toJson(outcome.set("faults", outcome["faults"].text() + look()));
  });
  const std::optional<Value> outcome = parseJson(told);
  if (!outcome) return told;
  std::string faults = (*outcome)["faults"].text();
  if (!(*outcome)["gained"].empty() && game.hasStarted()) {
    faults += tryOut([&] { return faultsWithoutRoom(game, *outcome, action); });
  }
  return faults;
}

// -- All buttons

// The first cells of a list stand for the others.
bool isRepeated(const std::string& button) {
  return button.starts_with("cell_") && Value(button.substr(5)).toInt() > 3;
}

std::string faultsOfButtons(Playthrough& game, const std::string& window);

// Each feature fills these windows with its own.
std::string faultsOfReadyWindow(Playthrough& game, const std::string& asker) {
  std::string faults;
  for (const char* window : {"board", "claim_list", "exchange_shop", "people_list"}) {
    if (window == asker || !WindowManager::get().isWindowOpen(window)) continue;
    faults += faultsOfButtons(game, window);
  }
  return faults;
}

std::string faultsOfButtons(Playthrough& game, const std::string& window) {
  std::string faults;
  for (const std::string& button : buttonsWithinReach(game, window)) {
    if (isRepeated(button)) continue;
    faults += faultsOfAction(
        game, [&] { return faultsOfButton(game, window, button); },
        [&] { return faultsOfReadyWindow(game, window); });
  }
  return faults;
}

// What the walk itself brings comes with a full bag, too.
std::string faultsOfPayments(Playthrough& game, const Walk& walk) {
  const Walk::Route route = walk.route();
  const Words steps = Words(route.steps).subspan(route.early);
  if (!route.beginsAtHome) {
    takeSteps(game, Words(route.steps).first(route.early));
    const bool logsIn = !steps.empty() && (steps[0] == "to_login" || steps[0] == "log_in");
    if (!logsIn) game.logIn();
  }
  const auto take = [&]() -> std::string {
    takeSteps(game, steps);
    walk.arrive(game);
    game.passTime(1);
    return "";
  };
  return faultsOfAction(game, take, [&]() -> std::string {
    const bool isThere = WindowManager::get().getWindow(walk.window()).get() != nullptr;
    return isThere ? faultsOfButtons(game, walk.window()) : "";
  });
}

// As the first month ends for one who never pays (bench/game/first_month.cpp).
void beOrdinary(Playthrough& game) {
  game.resetAll(Playthrough::Who::Newcomer);
  std::ifstream file(std::string(contentFolder()) + "/../tests/fixtures/ordinary_player.json");
  const std::string text(std::istreambuf_iterator<char>(file), {});
  const Value record = parseJson(text).value();
  for (const auto& [field, value] : record.fields()) game.world().player.set(field, value);
}

class PaymentCase : public testing::Test {
 public:
  PaymentCase(const Walk& walk, Beginning begin) : walk_(walk), begin_(begin) {}
  static void TearDownTestSuite() { endGame(); }

 private:
  void TestBody() override {
    Playthrough& game = gameBefore(walk_, begin_);
    const std::string faults = runInFork([&] { return faultsOfPayments(game, walk_); });
    if (!faults.empty()) ADD_FAILURE() << faults;
  }

  const Walk& walk_;
  const Beginning begin_;
};

void addPaymentCase(const char* suite, const Walk& walk, Beginning begin) {
  testing::RegisterTest(suite, (walk.folder + "/" + walk.name).c_str(), nullptr, nullptr, __FILE__,
                        __LINE__, [&walk, begin] { return new PaymentCase(walk, begin); });
}

bool needsNoPreparation(const Walk& walk) {
  static const std::set<std::string> plain{"home", "until", "wait", "go_home", "drag", "type"};
  try {
    return std::ranges::all_of(walk.route().steps, [](const std::string& step) {
      return isTap(step) || plain.contains(step.substr(0, step.find(' ')));
    });
  } catch (const Error&) {
    return false;  // its own test reports what is wrong
  }
}

[[maybe_unused]] const bool paymentsAreListed = [] {
  std::set<std::string> seen;
  for (const Walk* walk : walksInOrder()) {
    addPaymentCase("WalkNamesPrices", *walk, beginAtNoon);
    if (!needsNoPreparation(*walk) || !seen.insert(walk->window()).second) continue;
    addPaymentCase("WalkOfOrdinaryPlayer", *walk, beOrdinary);
  }
  return true;
}();

}  // namespace
}  // namespace vyn
