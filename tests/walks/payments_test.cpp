#include <fstream>

#include "base/names/names.h"
#include "base/tables/media.h"
#include "engine/scene/label.h"
#include "server/belongings.h"
#include "tests/fixtures/buttons.h"
#include "tests/fixtures/process_copy.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/fixtures/walk_order.h"

// Whatever a tap takes from the player was to be read before, in the window that was tapped, and
// what can't be done isn't offered. Each button of a window is pressed in a copy of this process,
// and what it asks is agreed to.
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

// Taps, and answers what went without a word, or was refused.
std::string faultsOfTap(Playthrough& game, const std::string& window, const std::string& place) {
  std::set<int64_t> numbers;
  addNumbers(*WindowManager::get().getWindow(window), numbers);
  const std::map<std::string, int64_t> before = purseOf(game.world().player);
  const size_t heard = game.wire().exchanges.size();
  game.tap(window + "/" + place);
  game.passTime(0.5);
  std::string faults;
  for (size_t i = heard; i < game.wire().exchanges.size(); ++i) {
    const Wire::Exchange& one = game.wire().exchanges[i];
    if (one.reply["error_code"].toInt() != server::notPossible) continue;
    faults += format("%s/%s is lit, and %s is refused\n", window, place, nameOf("mid", one.mid));
  }
  for (const auto& [money, left] : purseOf(game.world().player)) {
    const int64_t taken = before.at(money) - left;
    if (taken <= 0 || numbers.contains(taken)) continue;
    faults += format("%s/%s takes %d %s, which isn't written there\n", window, place, taken, money);
  }
  return faults;
}

std::string faultsOfButton(Playthrough& game, const std::string& window,
                           const std::string& button) {
  std::string faults = faultsOfTap(game, window, button);
  // There a cell is chosen first.
  if (window == "board" && button != "button_1" && findPlace("board/button_1")) {
    faults += faultsOfTap(game, window, "button_1");
  }
  const std::pair<const char*, const char*> answers[] = {{"count", "ok"},
                                                         {"common_alert", "right"},
                                                         {"alert_green", "right"},
                                                         {"count_shop_alert", "btn_sure"},
                                                         {"common_alert", "right"}};
  for (const auto& [question, yes] : answers) {
    if (question == window || !findPlace(std::string(question) + "/" + yes)) continue;
    faults += faultsOfTap(game, question, yes);
  }
  return faults;
}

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
    faults += inCopyOfProcess([&]() -> std::string {
      try {
        const std::string own = faultsOfButton(game, window, button);
        return own + faultsOfReadyWindow(game, window);
      } catch (const std::exception&) {
        return "";  // the walk's own tests tell of it
      }
    });
  }
  return faults;
}

std::string faultsOfPayments(Playthrough& game, const Walk& walk) {
  if (!walk.route().beginsAtHome) game.beginAnew();
  walk.take(game);
  game.passTime(1);
  if (!WindowManager::get().getWindow(walk.window())) return "";
  return faultsOfButtons(game, walk.window());
}

class PaymentCase : public testing::Test {
 public:
  explicit PaymentCase(const Walk& walk) : walk_(walk) {}
  static void TearDownTestSuite() { game_.reset(); }

 private:
  void TestBody() override {
    if (!game_) game_.emplace(Playthrough::Records::InMemory);
    if (walk_.route().beginsAtHome && !game_->hasStarted()) game_->logIn();
    const std::string faults = inCopyOfProcess([&]() -> std::string {
      try {
        return faultsOfPayments(*game_, walk_);
      } catch (const std::exception&) {
        return "";
      }
    });
    if (!faults.empty()) ADD_FAILURE() << faults;
  }

  static inline std::optional<Playthrough> game_;
  const Walk& walk_;
};

[[maybe_unused]] const bool paymentsAreListed = [] {
  for (const Walk* walk : walksInOrder()) {
    testing::RegisterTest("WalkNamesPrices", (walk->folder + "/" + walk->name).c_str(), nullptr,
                          nullptr, __FILE__, __LINE__, [walk] { return new PaymentCase(*walk); });
  }
  return true;
}();

}  // namespace
}  // namespace vyn
