#include "base/names/constants.h"
#include "base/windows/loading_proxy.h"
#include "base/windows/window_manager.h"
#include "game/battle/results/finish_battle.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/event.h"
#include "server/fights.h"
#include "walks/walk.h"

// Windows around a fight, without a mode:
//
//   ending WINDOW {JSON}   an end window with these params, after a fight of the player's heroes
//   duel [new]             the loading window, with a fight that the server has played
namespace vyn {
namespace {

std::vector<Ref<Hero>> fiveHeroesFrom(size_t first) {
  const auto heroes = selfPlayer().getHeros().begin() + static_cast<ptrdiff_t>(first);
  return {heroes, heroes + 5};
}

void endingStep(Playthrough&, Words words) {
  const Ref<Fight> fight = make<Fight>(Value{{"herosA", fiveHeroesFrom(0)},
                                             {"petsA", Value::list({selfPlayer().getPets().at(0)})},
                                             {"herosB", Value::list({fiveHeroesFrom(5)})}},
                                       true);
  fight->begin();
  while (!fight->battle().isEnded()) fight->battle().tick();

  Value params = fighterLists(*fight);
  std::string text;
  for (const std::string& word : words.subspan(1)) text += word + " ";
  const Value given = parseJson(text).value_or(Value());
  for (const auto& [key, value] : given.fields()) params.set(key, value);
  BaseWindow& window = *openWindow(words[0], params);
  window.events().listen(event::BATTLE_END_BACK_TO_MAIN, window,
                         [&window](const Event&) { window.close(); });
}

void duelStep(Playthrough&, Words words) {
  const std::vector<Ref<Hero>> own = fiveHeroesFrom(0), enemy = fiveHeroesFrom(5);
  const Value report = server::simulateFight(CampaignType::ARENA, {own.begin(), own.end()},
                                             {enemy.begin(), enemy.end()}, 1);
  LoadingProxy::get().openBattleLoading({{"campaignType", CampaignType::ARENA},
                                         {"battleID", MapBattleID::ARENA},
                                         {"battle_report", toJson(report)},
                                         {"isNewLoading", !words.empty()},
                                         {"herosA", own},
                                         {"herosB", Value::list({enemy})},
                                         {"myName", selfPlayer().playerName},
                                         {"enemyName", "Marigold"},
                                         {"enemyGuild", "Night Owls"},
                                         {"selfRegionName", "Lantern Bay"},
                                         {"enemyRegionName", "Lantern Bay"}});
}

const Registered<WalkStep> ending{{"ending", endingStep, 1}};
const Registered<WalkStep> duel{{"duel", duelStep}};

}  // namespace
}  // namespace vyn
