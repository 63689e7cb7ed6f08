#include "walks/life/resident.h"

#include <regex>

#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"
#include "engine/widgets/scroll_view.h"
#include "game/battle/scene/battle_scene.h"
#include "game/battle/team/base_select_team.h"
#include "walks/walk.h"

namespace vyn {
namespace {

bool isFighting() { return static_cast<bool>(BattleCreate::running()); }

bool isLed() {
  return Beginner::isGuided() || isFighting() ||
         director().runningSceneName() == "BattleStoryScene";
}

// What takes the player's words or friends away, or ends the game.
bool isFinal(const std::string& words) {
  static const std::regex final(
      "Log out|Switch|Delete|Leave|Dissolve|Sell|Reset|Account|Region|Quit|Disband|Recycle|Break "
      "down|Skip",
      std::regex::icase);
  return std::regex_search(words, final);
}

bool isClaim(const Control& control) {
  static const std::regex claim(
      "(Claim|Take|Collect|Accept)( all)?|Get|Free|Sign in|Agree|Drink|Free \\| Summon!");
  return std::regex_match(control.words, claim);
}

bool leadsBack(const std::string& name) {
  return name.find("close") != name.npos || name.find("return") != name.npos || name == "back";
}

// An icon tells what it is, and no more.
bool onlyExplains(const std::string& name) { return name.starts_with("reward_"); }

std::string lastPart(const std::string& place) { return place.substr(place.rfind('/') + 1); }

// Rows of a list have the same names.
std::string spotOf(const Control& control) {
  constexpr float step = 40;
  const Point middle = control.node->worldBounds().middle();
  return format("%s %d %d", control.place, static_cast<int>(middle.x / step),
                static_cast<int>(middle.y / step));
}

}  // namespace

Resident::Resident(Playthrough& game, Judge& judge, Diary& diary, Memory& memory, Manner manner)
    : game(game),
      judge(judge),
      diary(diary),
      memory(memory),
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

void Resident::wait(double seconds) {
  game.passTime(seconds);
  judge.look(last_);
}

// -- The finger

bool Resident::sees(std::string_view place) const {
  const Ref<Node> node = findPlace(place);
  return node && node->isShown();
}

bool Resident::tap(std::string_view place) {
  const Ref<Node> node = findPlace(place);
  if (!node || !node->isShown()) return false;
  return tap(seen(*node));
}

bool Resident::tap(const Control& control, Doing doing) {
  const bool promises = promisesSomething(*control.node);
  const std::string look = lookOfScreen();
  const size_t asked = game.wire().exchanges.size();
  diary.write("taps " + control.told());
  try {
    game.tap(*control.node);
  } catch (const Error&) {
    diary.write("  which is covered");
    return false;
  }
  last_ = doing;
  wait(0.4);
  if (!toastWords().empty()) memory.add("refused today", control.place);
  // A toast may say once more what it says already, and a text be written where the caret is.
  const auto isSilent = [&] {
    return promises && toastWords().empty() && !input().edited() && !isFighting() &&
           game.wire().exchanges.size() == asked && lookOfScreen() == look;
  };
  if (!isSilent()) return true;
  // It may still have been on its way in.
  wait(0.8);
  if (!isSilent() || !control.node->isShown()) return true;
  game.tapAt(control.node->worldBounds().middle());
  wait(0.8);
  if (isSilent()) judge.meetSilence(control);
  return true;
}

bool Resident::tapAt(std::string_view place) {
  const Ref<Node> node = findPlace(place);
  if (!node || !node->isShown()) return false;
  diary.write("taps at " + seen(*node).told());
  last_ = Doing::Taps;
  game.tapAt(node->worldBounds().middle());
  wait(0.4);
  return true;
}

void Resident::stepBack() {
  last_ = Doing::Leaves;
  game.stepBack();
  judge.look(last_);
}

bool Resident::enter(const std::string& homeButton) {
  goHome();
  last_ = Doing::Taps;
  diary.write("enters " + homeButton);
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
  constexpr int tooLong = 600, patience = 8;
  for (int turn = 0; turn < tooLong; ++turn) {
    judge.look(last_);
    read();
    if (answer()) continue;
    if (!takeTurn(patience)) return;
  }
  throw Error("there is no way home from " + whereAmI());
}

void Resident::answerAll() {
  constexpr int tooLong = 600, patience = 2;
  for (int turn = 0; turn < tooLong; ++turn) {
    judge.look(last_);
    read();
    if (answer()) continue;
    if (!isLed() && (Playthrough::isHome() || !openedWindows().empty())) return;
    takeTurn(patience);
  }
  throw Error("there is no end to " + whereAmI());
}

// Whoever reads slowly lets time pass at whatever is new on the screen.
void Resident::read() {
  if (manner.secondsToRead == 0) return;
  const Ref<BaseWindow> front = frontWindow();
  const std::string now = front ? front->name() + wordsOn(*front) : "";
  if (withoutNumbers(std::exchange(lastRead_, now)) == withoutNumbers(now)) return;
  wait(manner.secondsToRead);
}

// Answers false at home, when nothing comes.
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

// What the beginner doesn't know. Answers whether there was something.
bool Resident::answer() {
  readResult();
  if (Beginner::isGuided()) return false;
  const Ref<BaseWindow> shown = frontWindow();
  if (!shown) return false;
  const BaseWindow& front = *shown;
  if (front.name() == "common_alert") return answerQuestion(front), true;
  const bool isTeam = dynamic_cast<const BaseSelectTeamWindow*>(&front) != nullptr;
  triesToSetOut_ = isTeam ? triesToSetOut_ + 1 : 0;
  if (!isTeam) return false;
  constexpr int mostTries = 2;
  beginner_.chooseTeam();
  if (triesToSetOut_ > mostTries || !tap(front.name() + "/button_battle")) stepBack();
  return true;
}

void Resident::answerQuestion(const BaseWindow& question) {
  const std::string words = wordsOn(question);
  bool agrees = chance(0.6);
  if (words.find("crystal") != words.npos) agrees = chance(0.3);
  if (words.find(" USD") != words.npos) agrees = manner.pays;
  if (isFinal(words)) agrees = last_ == Doing::Leaves;  // "Leave this room?" on the way out of it
  for (const char* button : agrees ? std::array{"right", "centre", "left", "close"}
                                   : std::array{"left", "close", "centre", "right"}) {
    const Ref<Node> answer = findPlace("common_alert/" + std::string(button));
    if (!answer || !answer->isShown()) continue;
    if (!tap(seen(*answer), last_))
      game.tapAt(answer->worldBounds().middle());  // a tip lies over it
    return;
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

// -- Looking around

std::optional<Control> Resident::nextOf(const std::vector<Control>& controls,
                                        const std::string& window, Search& search) {
  constexpr int mostClaims = 8, mostOfMark = 2;
  const std::string& door = search.doors[window];  // the same page may be about another hero
  for (const Control& control : controls) {
    if (!isClaim(control) || memory.count("refused today", control.place) > 0) continue;
    if (search.tapped.add("claims", control.place) <= mostClaims) return control;
  }
  for (const Control& control : controls) {
    if (!control.isMarked || leadsBack(lastPart(control.place))) continue;
    if (search.tapped.add("marks", door + spotOf(control)) <= mostOfMark) return control;
  }
  for (const Control& control : controls) {
    const std::string lead = door + control.told();
    if (search.leads.contains(lead) && search.tapped.isNew("leads", lead)) return control;
  }
  if (!search.isCurious || manner.isShy) return {};
  for (const Control& control : controls) {
    const std::string name = lastPart(control.place);
    if (leadsBack(name) || isFinal(control.words)) continue;
    if (memory.isNew("curious", window + "/" + name)) return control;
  }
  return {};
}

bool Resident::scrollOn(const Node& node, Memory& tapped) const {
  constexpr int mostPages = 12;
  for (const Ref<Node>& child : node.children()) {
    if (!child->visible()) continue;
    const Ref<ScrollView> view = child.as<ScrollView>();
    if (view && tapped.add("scrolled", pathOf(*view)) <= mostPages) {
      const float before = view->scrolled();
      const Size size = view->contentSize();
      const float page = view->direction() == Direction::Vertical ? size.height : size.width;
      view->scrollTo(before + 0.8f * page);
      if (std::abs(view->scrolled() - before) > 4) return true;
    }
    if (scrollOn(*child, tapped)) return true;
  }
  return false;
}

// Where a trail of marks ends, it leads to all that is there, and once more to what comes of that;
// but not to the neighbours in a list or to the bars around a page.
void Resident::followOn(Search& search, const Control& last) const {
  constexpr int farthest = 2;
  const Ref<BaseWindow> front = frontWindow();
  if (!front) return;
  const std::string& door = search.doors[front->name()];
  const int distance = last.isMarked ? 1 : search.leads[door + last.told()] + 1;
  if (distance > farthest) return;
  std::map<std::string, int> leads;
  for (const Control& control : controlsOf(*front)) {
    const std::string name = lastPart(control.place);
    const bool isBar = control.place.find("_sidebar") != std::string::npos;
    const bool isNeighbour = withoutNumbers(control.place) == withoutNumbers(last.place);
    if (isBar || isNeighbour || leadsBack(name) || isFinal(control.words)) continue;
    if (onlyExplains(name)) continue;
    if (control.isMarked || isClaim(control)) return;
    leads.emplace(door + control.told(), distance);
  }
  search.leads.merge(leads);
}

void Resident::look(Search& search) {
  search.tapped.forget("scrolled");
  answerAll();
  if (search.isThorough) followOn(search, search.entrance);
  for (search.deeds = 0; search.deeds < search.mostDeeds;) {
    answerAll();
    const Ref<BaseWindow> front = frontWindow();
    if (!front) break;
    const std::vector<Control> controls = controlsOf(*front);
    std::set<std::string>& lit = search.leftLit[front->name()];
    if (const auto next = nextOf(controls, front->name(), search)) {
      ++search.deeds;
      lit.clear();
      const std::string words = withoutTimes(wordsOn(*front));
      tap(*next, isClaim(*next) ? Doing::Claims : Doing::Taps);
      answerAll();
      const Ref<BaseWindow> now = frontWindow();
      // There may be more turns, or more questions.
      constexpr int mostTurns = 12;
      const std::string lead = search.doors[front->name()] + next->told();
      const bool hasDoneMore = now == front && withoutTimes(wordsOn(*now)) != words;
      if (hasDoneMore && search.tapped.add("turns", lead) < mostTurns) {
        search.tapped.forget("leads", lead);
      }
      if (now && now != front) search.doors[now->name()] = next->told();
      if (search.isThorough) followOn(search, *next);
      continue;
    }
    for (const Control& control : controls) {
      if (control.isMarked) lit.insert(control.told());
    }
    if (scrollOn(*front, search.tapped)) continue;
    if (openedWindows().size() == 1) break;
    stepBack();
  }
  search.isWhole = search.deeds < search.mostDeeds;
}

}  // namespace vyn
