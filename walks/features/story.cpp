#include "base/tables/battle_config.h"
#include "base/windows/scenes.h"
#include "game/modes/story_battle/battle_story_scene.h"
#include "names/ManualType.h"
#include "walks/walk.h"

// Steps in stories:
//
//   story_out            taps through the story that is told, and takes the name that is proposed
//   opening_out          from the picture story or the opening fight up to home, by taps alone
//   opening_until HERO   the same, until the player is asked to touch the hero of this table id
//   opening_fight        begins that fight, also for a player who isn't new
namespace vyn {
namespace {

bool isOnScreen(std::string_view place) { return findPlace(place) && findPlace(place)->isShown(); }

void storyOutStep(Playthrough& game, Words) {
  game.waitUntil([] { return isOnScreen("story/talk"); }, "a story");
  const Ref<BaseWindow> story = WindowManager::get().getWindow("story");
  while (WindowManager::isReady(*story) && story->node("talk")->visible()) {
    game.tap(isOnScreen("edit_player_name/ok_btn") ? "edit_player_name/ok_btn" : "story/touch");
  }
}

void touchHero(Playthrough& game, const BattleStoryScene& scene) {
  const std::vector<const Fighter*> team = scene.battle().team(TeamType::A);
  const int slot = static_cast<int>(std::ranges::find(team, scene.prompted()) - team.begin()) + 1;
  const auto bottom = WindowManager::get().getWindow("battle_bottom").as<BattleBottomWindow>();
  const std::string avatar = "battle_bottom/" + bottom->getButtonByIndex(slot)->name();
  if (scene.prompted()->manualType() == ManualType::None) return game.tap(avatar);
  game.drag(avatar, {400, 220});
}

void openingStep(Playthrough& game, Words words) {
  auto running = [] { return director().runningScene().as<BattleStoryScene>(); };
  game.waitUntil([&] { return static_cast<bool>(running()); }, "the opening fight", 60);
  const Ref<BattleStoryScene> scene = running();
  for (;;) {
    game.waitUntil([&] { return !running() || scene->prompted() || isOnScreen("story/talk"); },
                   "the player's turn", 70);
    if (!running()) return game.settle();
    if (!scene->prompted()) {
      game.tap("story/touch");
    } else if (!words.empty() && scene->prompted()->getTableID() == std::stoi(words[0])) {
      return;
    } else {
      touchHero(game, *scene);
    }
  }
}

void openingFightStep(Playthrough& game, Words) {
  auto team = [](const auto& ids) { return Value(Value::List(ids.begin(), ids.end())); };
  Value waves = Value::list();
  waves.add(team(tables::battleConfig->storyFormationB));
  director().replaceScene(
      makeScene("BattleStoryScene",
                {{"herosA", team(tables::battleConfig->storyFormationA)}, {"herosB", waves}}));
  game.settle();
}

const Registered<WalkStep> storyOut{{"story_out", storyOutStep}};
const Registered<WalkStep> openingOut{{"opening_out", openingStep}};
const Registered<WalkStep> openingUntil{{"opening_until", openingStep, 1}};
const Registered<WalkStep> openingFight{{"opening_fight", openingFightStep}};

}  // namespace
}  // namespace vyn
