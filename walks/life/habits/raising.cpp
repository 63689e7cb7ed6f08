#include "walks/life/habits/raising.h"

namespace vyn {
namespace {

// Presses on as long as that changes anything.
void press(Resident& player, const std::string& button, int most) {
  for (int times = 0; times < most; ++times) {
    const std::string before = lookOfScreen();
    if (!player.tap(button)) return;
    player.answerAll();
    constexpr int mostWindows = 4;  // that ask what to give, or show what has come of it
    for (int i = 0; i < mostWindows && !isInFront("hero_main"); ++i) {
      const std::string front = frontWindow() ? frontWindow()->name() : "";
      if (!player.tap(front + "/btn_sure")) player.stepBack();
      player.answerAll();
    }
    if (lookOfScreen() == before) return;
  }
}

void drink(Resident& player) {
  if (!player.tap("hero_main/button_jingyan")) return;
  player.answerAll();
  if (!player.tap("add_exp/button_selfdrink")) player.tap("add_exp/list[1]/use");
  player.answerAll();
  for (int i = 0; i < 3 && !isInFront("hero_main"); ++i) {
    if (!player.tap("selfdrink_tip/btn_sure")) player.stepBack();
  }
}

void learn(Resident& player) {
  if (!player.tap("hero_main/button_jineng")) return;
  player.answerAll();
  for (int skill = 1; skill <= 4; ++skill) {
    press(player, "hero_main/skill_" + std::to_string(skill) + "/jiadian", 5);
  }
}

const Registered<Habit> raising{{"raising", 40, raiseHeroes}};

}  // namespace

// The strongest come first.
void raiseHeroes(Resident& player) {
  constexpr int mostHeroes = 5;
  Memory raised;
  for (int i = 0; i < mostHeroes && player.enter("heroes"); ++i) {
    player.wait(0.3);
    const std::vector<Control> controls = controlsInFront();
    const auto next = std::ranges::find_if(controls, [&](const Control& control) {
      const bool isHero = control.place.find("/hero_") != std::string::npos;
      return isHero && raised.isNew("heroes", control.place);
    });
    if (next == controls.end()) return;
    player.tap(*next);
    player.answerAll();
    if (!isInFront("hero_main")) continue;
    drink(player);
    for (const char* deed : {"button_onekeyequips", "button_yijian", "button_jinhua"}) {
      press(player, std::string("hero_main/") + deed, 4);
    }
    learn(player);
  }
}

}  // namespace vyn
