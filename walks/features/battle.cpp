#include "game/battle/scene/battle_scene.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "walks/walk.h"

// Steps in a battle:
//
//   fight_out [win|lose]     plays the fight to its end at once, and waits for what follows it. The
//                            player fires every skill; with a word the other side just falls. It
//                            skips the stories around it, and stops early when anything else holds
//                            it.
//   fight BATTLE [{JSON}]    a row of the battle table, for walks that no mode's screen leads to
//   fight_until ready|cleared|spotlight|wave2|wave3
namespace vyn {
namespace {

Ref<BattleCreate> battleInProgress(Playthrough& game) {
  game.waitUntil([] { return BattleCreate::running() && BattleCreate::running()->hud(); },
                 "a battle");
  return BattleCreate::running();
}

void playByHand(Battle& battle) {
  battle.nextWave();
  if (battle.autoA()) return;
  for (const Fighter* fighter : battle.team(TeamType::A)) battle.fireEnergySkill(*fighter);
}

bool skipStory(Playthrough& game) {
  if (!findPlace("story/skip")) return false;
  game.tap("story/skip");
  return true;
}

void fightOutStep(Playthrough& game, Words words) {
  const Ref<BattleCreate> scene = battleInProgress(game);
  skipStory(game);
  const std::shared_ptr<const Battle> round = scene->fight().sharedBattle();
  Battle& battle = scene->fight().battle();
  while (scene->isTicking()) {
    if (!words.empty() && battle.phase() == Battle::Phase::Fighting) {
      for (const Fighter* loser : battle.team(words[0] == "win" ? TeamType::B : TeamType::A)) {
        if (!loser->isDeath()) battle.updateHp(*loser, 0);
      }
    }
    playByHand(battle);
    scene->mainLoop(false);
  }
  if (!battle.isEnded()) return game.settle();
  // The result may take its time, or wait for the player.
  const size_t windows = WindowManager::get().windows().size();
  auto hasFollowed = [&] {
    return !scene->hud() || WindowManager::get().windows().size() > windows;
  };
  do {
    for (int i = 0; i < 60 && !hasFollowed(); ++i) game.passTime(0.1);
    game.settle();
  } while (skipStory(game));
}

void fightUntilStep(Playthrough& game, Words words) {
  const Ref<BattleCreate> scene = battleInProgress(game);
  Battle& battle = scene->fight().battle();
  const std::string& goal = words[0];
  auto isReady = [&](const Fighter* fighter) { return battle.checkEnergySkill(*fighter); };
  auto isThere = [&] {
    if (goal == "ready") return std::ranges::any_of(battle.team(TeamType::A), isReady);
    if (goal == "cleared") return battle.phase() == Battle::Phase::WaveCleared;
    if (goal == "spotlight") return battle.isEnergySkilling();
    return goal == "wave" + std::to_string(battle.wave());
  };
  while (!isThere()) {
    if (!scene->isTicking()) throw Error("the fight ended before that");
    if (goal == "ready") {
      battle.nextWave();
    } else {
      playByHand(battle);
    }
    scene->mainLoop(false);
  }
  game.passTime(0.1);
}

void fightStep(Playthrough& game, Words words) {
  const int battleID = std::stoi(words[0]);
  std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
  std::vector<Ref<Pet>> pets = selfPlayer().getPets();
  heroes.resize(std::min<size_t>(heroes.size(), 5));
  pets.resize(std::min<size_t>(pets.size(), 1));
  Value drops = Value::list();
  for (int wave : {1, 2, 3}) {
    Ref<Item> item = Item::of(50001001);
    item->drop_ = {wave, 1};
    drops.add(item);
  }
  const Value mana = Value::list({120, 80, 150});
  BattleParams params{{"campaignType", CampaignType::SUPER},
                      {"battleID", battleID},
                      {"herosA", heroes},
                      {"petsA", pets},
                      {"herosB", monstersOf(battleID)},
                      {"drops", drops},
                      {"dropMana", Value::list({mana, mana, mana})}};
  std::string more;
  for (const std::string& word : words.subspan(1)) more += word + " ";
  const Value given = parseJson(more).value_or(Value());
  for (const auto& [key, value] : given.fields()) params.set(key, value);
  // The server was never told that this fight began.
  if (params["campaignType"] == CampaignType::SUPER) game.wire().refuseOnce(mid::FIGHT_RESULT);
  pushBattleScene(params);
  game.settle();
}

const Registered<WalkStep> fightOut{{"fight_out", fightOutStep}};
const Registered<WalkStep> fightUntil{{"fight_until", fightUntilStep, 1}};
const Registered<WalkStep> startFight{{"fight", fightStep, 1}};

}  // namespace
}  // namespace vyn
