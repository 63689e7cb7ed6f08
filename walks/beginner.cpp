#include "walks/beginner.h"

#include "base/windows/window_manager.h"
#include "game/battle/scene/battle_scene.h"
#include "game/battle/team/base_select_team.h"
#include "game/state/progress/story_data.h"
#include "walks/walk.h"

namespace vyn {
namespace {

bool isWindowThere(std::string_view name) { return WindowManager::get().isWindowVisible(name); }

}  // namespace

Ref<GuideWindowBase> Beginner::guide() {
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    if (window.as<GuideWindowBase>() && window->isShown()) return window.as<GuideWindowBase>();
  }
  return {};
}

void Beginner::logIn() {
  game_.start();
  game_.tap("login/start");
}

bool Beginner::takeTurn(int patience) {
  const Ref<BattleCreate> battle = BattleCreate::running();
  if (const std::string here = whereAmI(); std::exchange(seen_, here) != here) idleTurns_ = 0;
  if (const Ref<GuideWindowBase> shown = guide()) {
    const Rect lit = shown->spotlightArea();
    game_.tapAt(lit.empty() ? Playthrough::onStage({640, 20}) : lit.middle());
    game_.passTime(0.2);
  } else if (isWindowThere("cg_show") || director().runningSceneName() == "BattleStoryScene") {
    takeSteps(game_, std::vector<std::string>{"opening_out"});
  } else if (answerWindow()) {
  } else if (battle && battle->isTicking()) {
    fight();
  } else if (++idleTurns_ < patience) {
    game_.passTime(0.2);
    return true;
  } else if (Playthrough::isHome()) {
    idleTurns_ = 0;
    return false;
  } else if (!battle || !battle->hud() || WindowManager::get().windows().size() > 2) {
    game_.stepBack();
  }
  idleTurns_ = 0;
  return true;
}

// Taps away what asks for a choice, or only waits to be read.
bool Beginner::answerWindow() {
  bool hasAnswered = false;
  auto tap = [&](const std::string& name) {
    const Ref<Node> place = findPlace(name);
    if (!place || !place->isShown()) return;
    game_.tapAt(place->worldBounds().middle());
    hasAnswered = true;
  };
  if (isWindowThere("common_alert")) tap("@RETRY_PROMPT");
  if (!hasAnswered && isWindowThere("edit_player_name") && !WindowManager::get().isMoving()) {
    game_.type("name_txt", "Robin");
    tap("edit_player_name/close");  // only there once the server has refused again and again
    if (!hasAnswered) tap("edit_player_name/ok_btn");
    return true;
  }
  for (const char* talk : {"story", "summon_hero", "levelup", "function_show"}) {
    if (!isWindowThere(talk)) continue;
    game_.tapAt(Playthrough::onStage({400, 20}));
    game_.passTime(0.2);
    return true;
  }
  return hasAnswered;
}

// Some ticks, of which only the last is drawn.
void Beginner::fight() {
  const Ref<BattleCreate> scene = BattleCreate::running();
  const std::shared_ptr<const Battle> battle = scene->fight().sharedBattle();
  for (int tick = 0; tick < 45 && scene->isTicking(); ++tick) scene->mainLoop(false);
  game_.passTime(0.04);
  if (!scene->isTicking()) return;
  if (battle->phase() == Battle::Phase::WaveCleared) {
    return game_.tapAt(scene->hud()->bottom().nextBattleBtn()->worldBounds().middle());
  }
  for (const auto& [fighter, avatar] : scene->hud()->avatars()) {
    if (battle->checkEnergySkill(*fighter)) return game_.tapAt(avatar->worldBounds().middle());
  }
}

void Beginner::enterNextStage() {
  game_.tapHome("campaign");
  for (const char* name : {"current", "map_detail_window/start", "button_battle"}) {
    game_.passTime(0.3);
    const Ref<Node> place = findPlace(name);
    if (!place || isGuided()) return;
    if (name == std::string("button_battle")) chooseTeam();
    game_.tapAt(place->worldBounds().middle());
  }
}

void Beginner::chooseTeam() {
  Ref<BaseSelectTeamWindow> team;
  for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
    if (const auto newer = window.as<BaseSelectTeamWindow>()) team = newer;
  }
  if (!team) return;
  constexpr int rowsSeen = 10;
  const auto tabOf = [&team](int round) {
    const Ref<Node> tab = findPlace(format("%s/round_%d", team->name().c_str(), round));
    return tab && tab->isShown() ? tab : Ref<Node>();
  };
  int rounds = 0, share = MAX_TEAM_MEMBER_NUM;
  while (tabOf(rounds + 1)) ++rounds;
  if (rounds == 0) return fillTeam(*team, 1, rowsSeen);
  while (share > 1 && !findPlace(format("list_layer[%d]", share * rounds))) --share;
  for (int round = 0; round < rounds; ++round) {
    const Ref<Node> tab = tabOf(round + 1);
    if (!tab) return;  // the fight has begun
    game_.tapAt(tab->worldBounds().middle());
    if (team->selectedHeros().empty()) fillTeam(*team, round * share + 1, share);
  }
}

void Beginner::fillTeam(const BaseSelectTeamWindow& team, int first, int rows) {
  const auto members = [&] { return team.selectedHeros().size(); };
  for (int hero = first; hero < first + rows && members() < MAX_TEAM_MEMBER_NUM; ++hero) {
    const Ref<Node> cell = findPlace("list_layer[" + std::to_string(hero) + "]");
    if (!cell || !cell->isShown()) return;
    const Ref<Node> shade = cell->find("shade");
    if (shade && shade->isShown()) continue;  // "Not now"
    const Point middle = cell->worldBounds().middle();
    const size_t before = members();
    game_.tapAt(middle);
    if (members() >= before) continue;
    game_.passTime(0.5);  // this was a member, whom the tap has removed: add it again
    game_.tapAt(middle);
  }
}

void Beginner::playUntil(const std::function<bool()>& isThere, bool fightsOn) {
  constexpr int maxTurnsOfAStep = 600;
  std::pair<int, int> reached;
  for (int turns = 0; !isThere(); ++turns) {
    const std::pair now{StoryData::get().getStageID(), StoryData::get().getGuideID()};
    if (now > reached) reached = now, turns = 0;
    if (turns > maxTurnsOfAStep) {
      throw Error("stuck at the guide's step " + std::to_string(now.second) + " in " + whereAmI());
    }
    if (takeTurn()) continue;
    if (!fightsOn) return;
    enterNextStage();
  }
}

}  // namespace vyn
