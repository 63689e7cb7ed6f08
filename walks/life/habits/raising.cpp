#include "walks/life/habits/raising.h"

namespace vyn {
namespace {

// Says yes to what is asked, and puts away what shows the gain.
void returnToHero(Resident& player) {
  constexpr int maxWindows = 4;
  for (int i = 0; i < maxWindows && !isInFront("hero_main"); ++i) {
    const std::string front = frontWindow() ? frontWindow()->name() : "";
    if (!player.tap(front + "/btn_sure")) player.stepBack();
    player.answerAll();
  }
}

// Presses the button as long as that changes the page. Returns false after a press without effect.
bool press(Resident& player, const std::string& button, int max) {
  const auto page = [] { return withoutTimes(wordsOn(*findPlace("hero_main"))); };
  for (int times = 0; times < max && isInFront("hero_main"); ++times) {
    const std::string before = page();
    if (!player.tap(button)) return true;
    player.answerAll();
    returnToHero(player);
    if (!isInFront("hero_main") || page() == before) return false;
  }
  return true;
}

void drink(Resident& player) {
  if (!player.tapAndAnswer("hero_main/button_jingyan")) return;
  if (!player.tap("add_exp/button_selfdrink")) player.tap("add_exp/list[1]/use");
  player.answerAll();
  returnToHero(player);
}

// Returns whether there is gold and a point left for more.
bool learn(Resident& player) {
  if (!player.tapAndAnswer("hero_main/button_jineng")) return true;
  for (int skill = 1; skill <= 4; ++skill) {
    if (!press(player, format("hero_main/skill_%d/jiadian", skill), 5)) return false;
  }
  return true;
}

const Registered<Habit> raising{{"raising", 40, raiseHeroes}};

}  // namespace

// The strongest come first.
void raiseHeroes(Resident& player) {
  constexpr int maxHeroes = 5;
  Memory raised;
  bool canLearn = true;
  for (int i = 0; i < maxHeroes && player.enter("heroes"); ++i) {
    player.wait(0.3);
    const auto next = firstInFront([&](const Control& control) {
      return contains(control.place, "/hero_") && raised.isNew("heroes", control.place);
    });
    if (!next) return;
    player.tapAndAnswer(*next);
    if (!isInFront("hero_main")) continue;
    drink(player);
    for (const char* deed : {"button_onekeyequips", "button_yijian", "button_jinhua"}) {
      press(player, format("hero_main/%s", deed), 4);
    }
    canLearn = canLearn && learn(player);
  }
}

}  // namespace vyn
