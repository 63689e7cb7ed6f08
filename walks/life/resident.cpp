#include "walks/life/resident.h"

#include <regex>

#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "game/battle/scene/battle_scene.h"
#include "game/battle/team/base_select_team.h"
#include "walks/life/games.h"
#include "walks/walk.h"

namespace vyn {
namespace {

bool isFighting() { return static_cast<bool>(BattleCreate::running()); }

bool isLed() {
  return Beginner::isGuided() || isFighting() ||
         director().runningSceneName() == "BattleStoryScene";
}

// The cells of a list have the same names, and change places.
std::string withNeighbours(const Control& control) {
  const Ref<Node> around = control.node->parent();
  return control.place + " " + (around ? withoutTimes(wordsOn(*around)) : "");
}

}  // namespace

bool isDestructive(const std::string& words) {
  static const std::regex final(
      "Switch|Delete|Leave|Dissolve|Sell|Reset(?! this stage)|Account|Region|Quit|Recycle|Skip",
      std::regex::icase);
  return std::regex_search(words, final);
}

Resident::Resident(Playthrough& game, Judge& judge, Diary& diary, Memory& memory, Memory& today,
                   Manner manner)
    : game(game),
      judge(judge),
      diary(diary),
      memory(memory),
      today(today),
      manner(std::move(manner)),
      beginner_(game) {}

void Resident::logIn() {
  last_ = Doing::Waits;
  beginner_.logIn();
}

void Resident::visit(uint32_t whims) {
  whims_.seed(whims);
  last_ = Doing::Waits;
  goHome();
  std::vector<const Habit*> habits;
  for (const Habit& habit : Registered<Habit>::all()) {
    if (manner.has(habit.name)) habits.push_back(&habit);
  }
  std::ranges::stable_sort(habits, {}, &Habit::order);
  for (const Habit* habit : habits) {
    diary.write(format("-- %s", habit->name));
    try {
      habit->live(*this);
      goHome();
    } catch (const Error& error) {
      judge.complain(whereAmI(), error.what());
      game.goHome();
    }
  }
}

bool Resident::chance(double share) { return whims_() % 1000 < share * 1000; }
size_t Resident::anyOf(size_t count) { return whims_() % count; }

void Resident::wait(double seconds) {
  game.passTime(seconds);
  judge.look(last_);
}

// -- The finger

bool Resident::wasRefused(const Control& control) const {
  return today.count("refused", withNeighbours(control)) > 0;
}

bool Resident::tap(std::string_view place) {
  const std::optional<Control> control = seenAt(place);
  return control && tap(*control);
}

bool Resident::tap(const Control& control, Doing doing) {
  const bool promises = isActionable(*control.node);
  const std::string look = describeScreen(), deed = withNeighbours(control);
  const Ref<BaseWindow> toast = shownToast();
  const size_t asked = requests();
  diary.write("taps " + control.told());
  judge.beginTap(control.place);
  try {
    game.tap(*control.node);
  } catch (const Error& error) {
    diary.write(std::string("  which is covered: ") + error.what());
    return false;
  }
  last_ = doing;
  wait(0.4);
  const auto isToldWhy = [&] { return shownToast() && shownToast() != toast; };
  if (isToldWhy()) today.add("refused", deed);
  // A caret in a text box is an answer, too.
  const auto isSilent = [&] {
    return promises && !isToldWhy() && !input().edited() && !isFighting() && requests() == asked &&
           describeScreen() == look;
  };
  if (!isSilent()) return true;
  // The button may still have been moving into place.
  wait(0.8);
  if (!isSilent() || !control.node->isShown()) return true;
  game.tapAt(control.node->worldBounds().middle());
  wait(0.8);
  if (isSilent()) judge.reportNoReaction(control);
  return true;
}

bool Resident::tapAt(std::string_view place) {
  const std::optional<Control> control = seenAt(place);
  if (!control) return false;
  diary.write("taps at " + control->told());
  judge.beginTap(control->place);
  last_ = Doing::Taps;
  game.tapAt(control->node->worldBounds().middle());
  wait(0.4);
  return true;
}

void Resident::take(const std::vector<std::string>& steps) {
  last_ = Doing::Taps;
  takeSteps(game, steps);
  wait(0.4);
}

void Resident::stepBack() {
  last_ = Doing::Leaves;
  try {
    game.stepBack();
  } catch (const Error& error) {
    diary.write(error.what());  // the way out may still be on its way in
    wait(1);
  }
  judge.look(last_);
}

bool Resident::enter(const std::string& homeButton) {
  goHome();
  last_ = Doing::Taps;
  diary.write("enters " + homeButton);
  judge.beginTap(homeButton);
  try {
    game.tapHome(homeButton);
  } catch (const Error& error) {
    diary.write("can't enter " + homeButton + ": " + error.what());
    return false;
  }
  wait(0.5);
  answerAll();
  return !Playthrough::isHome();
}

// -- What comes by itself

void Resident::goHome() {
  constexpr int patience = 8;
  if (answerUntil([this] { return !takeTurn(patience); })) return;
  throw Error("can't get back home from " + whereAmI());
}

void Resident::answerAll() {
  constexpr int patience = 2;
  const auto isOver = [this] {
    if (!isLed() && (Playthrough::isHome() || !openedWindows().empty())) return true;
    return takeTurn(patience), false;
  };
  if (!answerUntil(isOver)) throw Error("can't get out of " + whereAmI());
}

// Asks whether it is over whenever there is nothing to answer.
bool Resident::answerUntil(const std::function<bool()>& isOver) {
  constexpr int tooLong = 600;
  for (int turn = 0; turn < tooLong; ++turn) {
    judge.look(last_);
    read();
    if (!answer() && isOver()) return true;
  }
  return false;
}

bool Resident::tapAndAnswer(const Control& control, Doing doing) {
  const bool isTapped = tap(control, doing);
  return answerAll(), isTapped;
}

bool Resident::tapAndAnswer(std::string_view place) {
  const bool isTapped = tap(place);
  return answerAll(), isTapped;
}

// A slow reader lets time pass whenever something on the screen is new.
void Resident::read() {
  if (manner.secondsToRead == 0) return;
  const Ref<BaseWindow> front = frontWindow();
  const std::string now = front ? front->name() + wordsOn(*front) : "";
  if (withoutNumbers(std::exchange(lastRead_, now)) == withoutNumbers(now)) return;
  wait(manner.secondsToRead);
}

// Returns false at home, when nothing comes.
bool Resident::takeTurn(int patience) {
  last_ = isLed() ? Doing::IsLed : Doing::Leaves;
  bool hasMore = true;
  try {
    hasMore = beginner_.takeTurn(patience);
  } catch (const Error& error) {
    diary.write(error.what());  // a guide may have come between two steps back
  }
  judge.look(last_);
  return hasMore;
}

// What the beginner doesn't know. Returns whether there was something.
bool Resident::answer() {
  readResult();
  if (Beginner::isGuided()) return false;
  const Ref<BaseWindow> shown = frontWindow();
  if (!shown) return false;
  const BaseWindow& front = *shown;
  if (isQuestion(front)) return answerQuestion(front), true;
  if (tap("arena_mode_select_lead/hero1/icon")) return true;  // any of them may
  const bool isTeam = dynamic_cast<const BaseSelectTeamWindow*>(&front) != nullptr;
  triesToSetOut_ = isTeam ? triesToSetOut_ + 1 : 0;
  if (!isTeam) return playGame(*this);
  constexpr int maxTries = 2;
  if (triesToSetOut_ > maxTries) return stepBack(), true;
  beginner_.chooseTeam();
  if (!tap(front.name() + "/button_battle") && !tap(front.name() + "/button_ok")) stepBack();
  return true;
}

void Resident::answerQuestion(const BaseWindow& question) {
  const std::string words = wordsOn(question);
  bool agrees = chance(0.6);
  if (contains(words, "crystal")) agrees = chance(0.3);
  if (contains(words, " USD")) agrees = manner.pays && today.isNew("bought", words);
  if (isDestructive(words))
    agrees = last_ == Doing::Leaves;  // "Leave this room?" on the way out of it
  for (const char* button : agrees ? std::array{"right", "centre", "left", "close"}
                                   : std::array{"left", "close", "centre", "right"}) {
    const std::optional<Control> answer = seenAt(question.name() + "/" + button);
    if (!answer) continue;
    if (tap(*answer, last_)) return;
    return game.tapAt(answer->node->worldBounds().middle());  // a tip lies over it
  }
  stepBack();
}

// The result is read to its end, and now and then so is the advice after a defeat.
void Resident::readResult() {
  const bool isWon = WindowManager::get().isWindowOpen("battle_win");
  const bool isOver = isWon || WindowManager::get().isWindowOpen("battle_lose");
  if (std::exchange(seesResult_, isOver) || !isOver) return;
  memory.add("fights", isWon ? "won" : "lost");
  wait(2);
  if (isWon || Beginner::isGuided() || !chance(0.5)) return;
  tap("battle_lose/option1");
}

}  // namespace vyn
