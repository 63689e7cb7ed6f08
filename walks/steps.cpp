#include "base/names/constants.h"
#include "base/names/names.h"
#include "base/time/calendar.h"
#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "names/mid.h"
#include "walks/walk.h"

// The steps that every walk can take.
namespace vyn {
namespace {

// A number, a quoted text, JSON, or else the word itself.
Value valueOfWord(const std::string& word) { return parseJson(word).value_or(word); }

Value recordAt(Words words, size_t place) {
  if (place >= words.size()) return Value::record();
  if (std::optional<Value> record = parseJson(words[place])) return *record;
  throw Error(words[place] + " isn't valid JSON");
}

int numberNamed(std::string_view family, const std::string& name) {
  if (const std::optional<int> number = valueOf(family, name)) return *number;
  throw Error("unknown " + std::string(family) + " " + name);
}

// "90s", "2h", "20:00" or "friday 20:00"
int64_t secondsAhead(Words words, int64_t now) {
  const std::string& last = words.back();
  const size_t colon = last.find(':');
  if (colon == last.npos) {
    const std::map<char, int64_t> units{{'s', 1}, {'m', 60}, {'h', 3600}, {'d', OneDaySec}};
    if (!units.contains(last.back())) throw Error(last + " needs a unit: s, m, h or d");
    return std::stoll(last) * units.at(last.back());
  }
  const int second = std::stoi(last) * 3600 + std::stoi(last.substr(colon + 1)) * 60;
  const int64_t next = (second - ServerCalendar(now).secondsOfDay() + OneDaySec) % OneDaySec;
  if (words.size() == 1) return next;
  for (int64_t ahead = next; ahead < 7 * OneDaySec; ahead += OneDaySec) {
    if (!strcasecmp(ServerCalendar(now + ahead).getWeekDay().c_str(), words[0].c_str()))
      return ahead;
  }
  throw Error(words[0] + " isn't a day of the week");
}

void sleepStep(Playthrough& game, Words words) {
  game.sleep(secondsAhead(words, game.world().now()));
}

void prepareStep(Playthrough& game, Words words) {
  Value values = Value::list();
  for (const std::string& word : words.subspan(1)) values.add(valueOfWord(word));
  game.prepare(words[0], values);
}

void untilStep(Playthrough& game, Words words) {
  const std::string& name = words[0];
  const auto isThere = [&] {
    const Ref<BaseWindow> window = WindowManager::get().getWindow(name);
    if (!window) return director().runningSceneName() == name;
    return WindowManager::isReady(*window) && window->isShown();
  };
  game.waitUntil(isThere, name, words.size() > 1 ? std::stod(words[1]) : 10);
}

void pushToPlayer(Playthrough& game, int mid, const Value& message) {
  game.world().push(static_cast<int>(game.world().player["region"].integer()), mid, message);
  game.settle();
}

using Known = Registered<WalkStep>;
using Play = Playthrough&;

void logInStep(Play game, Words) {
  game.start();
  game.tap("login/start");
}
void dragStep(Play game, Words words) {
  game.drag(words[0], {std::stof(words[1]), std::stof(words[2])});
}
void typeStep(Play game, Words words) { game.type(words[0], valueOfWord(words[1]).text()); }
void pushStep(Play game, Words words) {
  pushToPlayer(game, numberNamed("mid", words[0]), recordAt(words, 1));
}
void noticeStep(Play game, Words words) {
  const int type = numberNamed("NoticeType", words[0]);
  pushToPlayer(game, mid::PLAYER_NOTICE, {{"notice_type", type}, {"params", recordAt(words, 1)}});
}
void refuseStep(Play game, Words words) { game.wire().refuseOnce(numberNamed("mid", words[0])); }
void loseStep(Play game, Words words) { game.wire().loseOnce(numberNamed("mid", words[0])); }
void loseReplyStep(Play game, Words words) {
  game.wire().loseReplyOnce(numberNamed("mid", words[0]));
}
void openStep(Play game, Words words) {
  openWindow(words[0], recordAt(words, 1));
  game.settle();
}
void shutStep(Play game, Words words) {
  closeWindow(words[0]);
  game.settle();
}
void newcomerStep(Play game, Words) { game.resetAll(Playthrough::Who::Newcomer); }

const Known commonSteps[] = {
    Known({"newcomer", newcomerStep, 0, WalkStep::BeforeLogin}),
    Known({"given", prepareStep, 1, WalkStep::BeforeLogin}),
    Known({"at", sleepStep, 1, WalkStep::BeforeLogin}),
    Known({"to_login", [](Play game, Words) { game.start(); }, 0, WalkStep::AsLogin}),
    Known({"log_in", logInStep, 0, WalkStep::AsLogin}),
    Known({"home", [](Play game, Words words) { game.tapHome(words[0]); }, 1}),
    Known({"go_home", [](Play game, Words) { game.goHome(); }}),
    Known({"hold", [](Play game, Words words) { game.hold(words[0]); }, 1}),
    Known({"drag", dragStep, 3}),
    Known({"type", typeStep, 2}),
    Known({"wait", [](Play game, Words words) { game.passTime(std::stod(words[0])); }, 1}),
    Known({"until", untilStep, 1}),
    Known({"sleep", sleepStep, 1}),
    Known({"prepare", prepareStep, 1}),
    Known({"push", pushStep, 1}),
    Known({"notice", noticeStep, 1}),
    Known({"refuse", refuseStep, 1}),
    Known({"lose", loseStep, 1}),
    Known({"lose_reply", loseReplyStep, 1}),
    Known({"open", openStep, 1}),
    Known({"shut", shutStep, 1}),
};

}  // namespace
}  // namespace vyn
