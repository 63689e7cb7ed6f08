#include "walks/life/judge.h"

#include <span>

#include "base/data/lists.h"
#include "base/windows/window_manager.h"
#include "engine/scene/director.h"
#include "walks/allowlist.h"
#include "walks/beginner.h"
#include "walks/text_fit.h"

namespace vyn {
namespace {

std::string shortened(const std::string& words, size_t max = 240) {
  return words.size() > max ? words.substr(0, max) + "..." : words;
}

bool isKnown(const std::string& complaint) {
  static const std::set<std::string> known = readAllowlist("known_complaints.txt");
  return std::ranges::any_of(known,
                             [&](const std::string& piece) { return contains(complaint, piece); });
}

bool isOwnIdea(Doing doing) { return doing == Doing::Taps || doing == Doing::Claims; }

// These windows only show the result of what has just happened.
bool tellsOfDeed(const std::string& window) {
  constexpr std::string_view results[] = {"battle_win",
                                          "battle_lose",
                                          "levelup",
                                          "story",
                                          "function_show",
                                          "summon_hero",
                                          "alert_award",
                                          "adventure_finish",
                                          "chapter_gacha_award",
                                          "ragnarok_battle_win",
                                          "loading",
                                          "jigsaw_view",
                                          "jigsaw2_view",
                                          "recall_story_talk",
                                          "battle_pass_get_reward",
                                          "achievement_get"};
  return isInTable(results, window);
}

// A window that opens over another one belongs to what the player was doing there.
bool isFirstAtHome(const Ref<BaseWindow>& window) {
  const std::vector<Ref<BaseWindow>>& all = WindowManager::get().windows();
  return director().runningSceneName() == "MainScene" &&
         std::ranges::all_of(all, [&](const Ref<BaseWindow>& other) {
           return other == window || Playthrough::belongsToHome(*other);
         });
}

bool hasMark(const BaseWindow& window) {
  return std::ranges::any_of(controlsOf(window), &Control::isMarked);
}

}  // namespace

void Judge::beginVisit() {
  memory_.forget("asked for");
  seen_.clear();
  guide_.clear();
  button_.clear();
  exchangesBefore_ = game_.wire().exchanges.size();
}

void Judge::beginTap(const std::string& button) {
  button_ = withoutNumbers(button);
  exchangesBefore_ = game_.wire().exchanges.size();
}

void Judge::look(Doing last) {
  if (isOwnIdea(last)) memory_.forget("guided just now");
  const Ref<BaseWindow> toast = shownToast();
  const std::string said = toast ? wordsOn(*toast) : "";
  if (!said.empty() && toast != toast_.lock()) {
    toast_ = toast;
    hear(said, last);
  }
  std::vector<Weak<BaseWindow>> open;
  for (const Ref<BaseWindow>& window : openedWindows()) {
    open.emplace_back(window);
    const bool isKnown =
        std::ranges::any_of(seen_, [&](const auto& one) { return one.lock() == window; });
    if (!isKnown && !window.as<GuideWindowBase>()) see(window, last);
  }
  seen_ = std::move(open);
  seeGuide();
  read();
}

void Judge::hear(const std::string& toast, Doing last) {
  diary_.write("TOAST \"" + toast + "\"");
  // A refusal has to give its reason, and a button may say the same each time.
  const std::span all = game_.wire().exchanges;  // empty again after the app was killed
  const bool isRefused = std::ranges::none_of(all.subspan(std::min(exchangesBefore_, all.size())),
                                              &Wire::Exchange::changedPlayer);
  const auto isFirst = [&] {
    return today_.isNew("answers", button_ + ": " + withoutNumbers(toast));
  };
  if (!isOwnIdea(last) || (!isRefused && isFirst())) countUnasked("toast", toast);
}

void Judge::see(const Ref<BaseWindow>& window, Doing last) {
  const std::string &name = window->name(), words = wordsOn(*window);
  const bool isKnown = !memory_.isNew("windows", name);
  diary_.write("WINDOW " + name + " {" + shortened(words, isKnown ? 160 : 900) + "}");
  if (!isKnown) diary_.takePicture(name);
  // A player who claims something wants that, and no question about it.
  const bool asksAboutClaim = last == Doing::Claims && !tellsOfDeed(name);
  if (isQuestion(*window) || asksAboutClaim) {
    if (last != Doing::Taps && last != Doing::Leaves) countQuestion(name, words);
  } else if (isOwnIdea(last) || last == Doing::IsLed) {
    memory_.add("asked for", name);
  } else if (isFirstAtHome(window) && !tellsOfDeed(name) && memory_.count("asked for", name) == 0) {
    seeOpenByItself(*window, words);
  }
}

// It has to say something new, unless something in it is marked.
void Judge::seeOpenByItself(const BaseWindow& window, const std::string& words) {
  diary_.write("  by itself");
  const std::string news = window.name() + " " + withoutTimes(words);
  const bool isNew = memory_.isNew("by itself", news);
  const bool isNewToday = today_.isNew("by itself", news);
  if (isNew || hasMark(window)) return;
  complain(window.name(), (isNewToday ? "opens by itself, and says the same as on another day: "
                                      : "comes back by itself on the same day: ") +
                              shortened(words));
}

// What a player has by now may be longer than what a window was made for.
void Judge::read() {
  const Ref<BaseWindow> front = frontWindow();
  if (!front || WindowManager::get().isMoving() || !today_.isNew("read", front->name())) return;
  for (const std::string& fault : findTextFaults(*front).misfits) complain(front->name(), fault);
}

void Judge::countUnasked(const std::string& name, const std::string& words) {
  constexpr int tooOften = 3;
  if (today_.add("unasked", withoutNumbers(words)) == tooOften) {
    complain(name, "comes up for the third time today without being asked for: " + words);
  }
}

void Judge::countQuestion(const std::string& name, const std::string& words) {
  countUnasked(name, words);
  constexpr int tooOften = 10;
  if (memory_.add("unasked", withoutNumbers(words)) == tooOften) {
    complain(name, "comes up for the tenth time in this life without being asked for: " + words);
  }
}

// A lesson may say the same on several pages. Once the player was free, it is over.
void Judge::seeGuide() {
  const Ref<GuideWindowBase> guide = Beginner::guide();
  const std::string now = guide ? guide->name() + " \"" + wordsOn(*guide) + "\"" : "";
  if (std::exchange(guide_, now) == now || !guide) return;
  std::string below;
  for (const Ref<BaseWindow>& window : openedWindows()) {
    if (window != guide) below = window->name();
  }
  const Rect lit = guide->spotlightArea();
  diary_.write("GUIDE " + now + (lit.empty() ? "" : " with a light") + " over " +
               (below.empty() ? "home" : below));
  const std::string lesson = withoutNumbers(now) + " over " + below;
  const bool isSameLesson = !memory_.isNew("guided just now", lesson);
  if (isSameLesson || memory_.isNew("guided", lesson)) return;
  complain(below.empty() ? "home" : below, "is covered by a guide that was shown before: " + now);
}

void Judge::reportNoReaction(const Control& button) {
  static const std::set<std::string> quiet = readAllowlist("quiet_buttons.txt");
  const std::string window = button.place.substr(0, button.place.find('/'));
  if (quiet.contains(window) || quiet.contains(window + ": " + button.name())) return;
  complain(button.told(), "looks enabled, but does nothing when tapped");
}

// A player may have overlooked something, but not day after day.
void Judge::reportStaleMark(const std::string& place, std::set<std::string> marksThere) {
  constexpr int tooLong = 3;
  if (marksThere.empty()) marksThere.insert(place);
  for (const std::string& mark : marksThere) {
    const std::string name = withoutNumbers(withoutTimes(mark));
    const int days = memory_.count("stale yesterday", name) + 1;
    today_.set("stale", name, days);
    diary_.write(format("%s stays marked, for %d days now", mark, days));
    if (days == tooLong) {
      complain(mark,
               "was still marked on three days in a row, although everything it leads to had been "
               "tapped");
    }
  }
}

void Judge::compare() {
  for (const std::string& problem : game_.takeProblems()) complain("the game", problem);
  // A point of energy may come in this very second, and is seen by both a moment later.
  std::vector<std::string> differences = game_.differences();
  if (!differences.empty()) {
    game_.passTime(2);
    differences = game_.differences();
  }
  for (const std::string& difference : differences) complain("client and server", difference);
}

// Each once in a life.
void Judge::complain(const std::string& where, const std::string& what) {
  const std::string whole = where + " " + what;
  if (isKnown(whole)) return;
  diary_.write("!! " + whole);
  if (!memory_.isNew("faults", withoutNumbers(whole))) return;
  diary_.takePicture("fault");
  faults_.push_back(diary_.now() + ": " + whole + "\n" + diary_.lately());
}

}  // namespace vyn
