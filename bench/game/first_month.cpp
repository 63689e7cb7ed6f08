#include <cstdio>
#include <set>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "bench/bench.h"
#include "engine/core/random.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/battle/rules/stars.h"
#include "game/guide/guided_heroes.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/progress/campaign_tables.h"
#include "names/CampaignType.h"
#include "names/SummonType.h"
#include "names/TaskType.h"
#include "names/mid.h"
#include "server/growth.h"
#include "server/veteran.h"

// The first thirty days of an ordinary player who never pays, by the rules alone: three visits a
// day for the campaign, the march and the daily tasks, without the arena, a guild or an event. It
// prints the month, and no three days in a row may pass without a new stage, function or piece of
// gear.
namespace vyn {
namespace {

constexpr int days = 30;

class OrdinaryPlayer {
 public:
  explicit OrdinaryPlayer(uint32_t seed) : seed_(seed) {
    dice().setSeed(seed);
    server::prepare(world_, "first_start");
    for (int hero : {10001002, heroOfSecondFightID}) server::grantHero(player_, hero);
    token_ = world_.newToken();
  }

  void playDay() {
    constexpr int hours[] = {2, 7, 14};  // of the server's day: morning, noon and evening in Europe
    for (int hour : hours) {
      const int64_t visit = server::startOfDay(today_) + hour * 3600;
      if (visit > world_.now()) world_.moveClock(visit - world_.now());
      world_.passTime();
      visitOnce();
    }
    ++today_;
  }

  // Counts that only rise with something new.
  size_t stagesWon() const { return player_["stage_stars"].fields().size(); }
  size_t functions() const { return server::openFunctions(player_).size(); }
  int gearPutOn() const { return gearPutOn_; }

  void print(int day) const {
    int64_t power = 0;
    for (const Ref<Hero>& hero : team()) power += hero->getZhandouli();
    std::printf("%3d %5d %6lld %6zu %9zu %5d %6zu %9lld %8lld\n", day, player_["lev"].toInt(),
                static_cast<long long>(power), stagesWon(), functions(), gearPutOn_,
                player_["heros"].size(), static_cast<long long>(player_["mana"].integer()),
                static_cast<long long>(player_["crystal"].integer()));
  }

 private:
  Value reply(int mid, Value request = Value::record()) {
    return world_.ask(mid, request.set("token", token_));
  }
  bool ask(int mid, const Value& request = Value::record()) {
    return reply(mid, request)["error_code"].toInt() == 0;
  }

  void visitOnce() {
    ask(mid::SIGN);
    ask(mid::ADD_ENERGY);
    ask(mid::USE_GOLDEN_HAND);
    for (int type : {SummonType::Mana, SummonType::Crystal}) {
      ask(mid::SUMMON_HERO, {{"summon_type", type}, {"summon_index", SummonType::Free}});
    }
    claimTasks();
    raiseAll();
    for (int type : {CampaignType::NORMAL, CampaignType::SUPER}) winNewStages(type);
    fightHiddenBoss();
    march();
    spendEnergy();
    raiseAll();
    claimTasks();
  }

  void claimTasks() {
    for (int type : {TaskType::DAILY, TaskType::GROW, TaskType::STORY}) {
      for (bool isAnyLeft = true; std::exchange(isAnyLeft, false);) {
        const Value tasks = reply(mid::TASK_LOAD_BY_TYPE, {{"mission_type", type}});
        for (const Value& task : tasks["mission_list"]) {
          if (task["is_complete"].toInt() == 0) continue;
          isAnyLeft |= ask(mid::TAKE_MISSION_AWARD, {{"table_id", task["table_id"]}});
        }
      }
    }
    for (int step = 1; step <= 6; ++step) {
      ask(mid::GET_DAY_HUOYUE_AWARD, {{"index", step}});
      ask(mid::GET_WEEK_HUOYUE_AWARD, {{"index", step}});
    }
    for (int chest : tables::campaignBonus->ids()) ask(mid::GET_BONUS_AWARD, {{"bonus_id", chest}});
  }

  // -- The heroes

  // The strongest, who fight everywhere.
  std::vector<Ref<Hero>> team() const {
    std::vector<Ref<Hero>> heroes;
    for (const Value& hero : server::wholeHeroes(player_)) heroes.push_back(Hero::from(hero));
    std::ranges::sort(heroes, std::greater(), &Hero::getZhandouli);
    heroes.resize(std::min<size_t>(heroes.size(), 5));
    return heroes;
  }

  void raiseAll() {
    for (int hero : tables::hero->getOriginHeroIds()) {
      if (server::itemCount(player_, tables::hero->stoneID(hero)) >= TotalStarSuipian[1]) {
        ask(mid::STONE_SUMMON_HERO, {{"table_id", hero}});
      }
    }
    const std::vector<Ref<Hero>> best = team();
    for (const Ref<Hero>& hero : best) raise(hero->getHeroID());
    for (const Ref<Hero>& hero : best) ask(mid::EVOLVE_HERO, {{"partner_id", hero->getHeroID()}});
    for (int slot = 1; slot <= 4; ++slot) {
      for (const Ref<Hero>& hero : best) {
        const Value skill{{"partner_id", hero->getHeroID()}, {"skill_index", slot}};
        while (ask(mid::SET_SKILL_LEVEL, skill)) {
        }
      }
    }
  }

  void raise(int64_t id) {
    const Value who{{"partner_id", id}};
    const int cap = server::levelCap(player_);
    for (int drink : heroExpPotions) {
      const Ref<Hero> hero = server::loadHero(player_, id);
      const int64_t missing = hero->totalExp(cap - 1) - hero->getExp();
      const int64_t sips = std::min(server::itemCount(player_, drink),
                                    missing / std::max(tables::item->exp(drink), 1) + 1);
      if (missing > 0)
        ask(mid::USE_EXP_ITEM, Value(who).set("item_id", drink).set("item_num", sips));
    }
    do {
      const auto worn = [&] { return emptySlots(*server::loadHero(player_, id)).size(); };
      const size_t before = worn();
      ask(mid::ONE_CLICK_EQUIP, who);
      gearPutOn_ += static_cast<int>(before - worn());
    } while (ask(mid::POWERUP_HERO, who));
  }

  // -- The fights

  struct Fought {
    int star = 0;
    double harm = 0;
  };
  Fought fight(int type, std::vector<std::vector<FighterRecord>> waves) {
    BattleSetup setup;
    setup.rules = BattleRules::of(type);
    setup.rules.autoA = true;
    setup.seed = seed_ * 100'000 + ++fights_;
    for (const Ref<Hero>& hero : team()) setup.teamA.push_back(recordOf(*hero));
    setup.waves = std::move(waves);
    const Battle battle = simulateBattle(std::move(setup));
    return {getBattleStar(battle), getTotalHarms(battle, TeamType::A)};
  }

  std::string formation() const {
    std::string ids;
    for (const Ref<Hero>& hero : team()) {
      ids += (ids.empty() ? "" : "|") + std::to_string(hero->getHeroID());
    }
    return ids;
  }

  bool fightStage(int stage) {
    const int type = stages_.fightType(stage);
    const Value request{
        {"campaign_id", stage}, {"campaign_type", type}, {"formation", formation()}};
    if (!ask(mid::FIGHT, request)) return false;
    const int first = stages_.firstFightID(stage);
    const bool isFirst = first != 0 && !hasWon(stage);
    const int star = fight(type, wavesOf(isFirst ? first : stages_.fightID(stage))).star;
    ask(mid::FIGHT_RESULT, Value(request).set("star", star));
    return star > 0;
  }

  bool hasWon(int stage) const { return player_["stage_stars"].has(std::to_string(stage)); }

  // One after the other, until one is lost twice.
  void winNewStages(int type) {
    for (int chapter : tables::chapter->ids()) {
      const bool isHard = type == CampaignType::SUPER;
      for (int stage :
           isHard ? tables::chapter->super(chapter) : tables::chapter->normal(chapter)) {
        if (hasWon(stage)) continue;
        if (!fightStage(stage)) {
          raiseAll();
          if (!fightStage(stage)) return;
        }
        if (stage == 101003) server::grantHero(player_, pieceHeroID);  // as the guide shows
      }
    }
  }

  void fightHiddenBoss() {
    for (int chapter : tables::chapter->ids()) {
      while (ask(mid::GET_CHAPTER_GACHA_AWARD, {{"chapter_id", chapter}})) {
      }
      const std::string key = std::to_string(chapter);
      if (tables::chapter->eventType(chapter) != ChapterTable::HiddenBoss) continue;
      while (player_["chapter_events"][key]["left_times"].toInt() > 0) {
        const double harm =
            fight(CampaignType::CHAPTER_BOSS, wavesOf(tables::chapter->eventBattleId(chapter)))
                .harm;
        if (!ask(mid::FIGHT_CHAPTER_BOSS,
                 {{"chapter_id", chapter}, {"formation", formation()}, {"total_damage", harm}})) {
          break;
        }
      }
    }
  }

  // Each stage was found to be a sure win, so it isn't played.
  void march() {
    ask(mid::LOAD_MARCH);
    ask(mid::MARCH_ADVANCE_SWEEP);
    const Value enemies = player_["march"]["enemies"];
    for (const Value& enemy : enemies) {
      Value fallen = Value::list();
      for (const auto& [id, hero] : enemy["heroes"].fields()) {
        fallen.add({{"hero_id", Value(id).integer()}, {"health", 1}, {"hp", 0}, {"mp", 0}});
      }
      ask(mid::MARCH_FIGHT_RESULT, {{"win", true}, {"enemy_status", fallen}});
      ask(mid::MARCH_OPEN_BOX);
    }
    ask(mid::MARCH_OPEN_BOX, {{"is_external", 1}});
  }

  // -- What the energy is for

  void addWanted(int item, std::set<int>& wanted) const {
    if (item == 0 || server::itemCount(player_, item) > 0 || !wanted.insert(item).second) return;
    for (int part : tables::item->compose(item)) addWanted(part, wanted);
  }

  // Hard stages first, those that drop what the team lacks before the others.
  void spendEnergy() {
    std::set<int> wanted;
    for (const Ref<Hero>& hero : team()) {
      for (int slot : emptySlots(*hero)) addWanted(nth(hero->getEquipIDs(), slot), wanted);
    }
    std::vector<int> open;
    for (int chapter : tables::chapter->ids()) {
      for (const auto* stages : {&tables::chapter->super, &tables::chapter->normal}) {
        for (int stage : (*stages)(chapter)) {
          if (hasWon(stage)) open.push_back(stage);
        }
      }
    }
    std::ranges::sort(open, std::greater(), [&](int stage) {
      const auto useful = std::ranges::count_if(stages_.itemDisplay(stage),
                                                [&](int item) { return wanted.contains(item); });
      const bool isHard = stages_.fightType(stage) == CampaignType::SUPER;
      return std::tuple(isHard, useful, stage);
    });
    for (int stage : open) {
      const Value once{
          {"campaign_id", stage}, {"campaign_type", stages_.fightType(stage)}, {"sweep_num", 1}};
      while (player_["energy"].integer() >= stages_.energyCost(stage) &&
             (ask(mid::SWEEP_CAMPAIGN, once) || fightStage(stage))) {
      }
    }
  }

  const uint32_t seed_;
  server::World world_{{.now = [] { return server::startOfDay(firstDay); }}};
  Value& player_ = world_.player;
  std::string token_;
  static constexpr int64_t firstDay = 20'800;
  int64_t today_ = firstDay;
  uint32_t fights_ = 0;
  int gearPutOn_ = 0;
  const CampaignTable& stages_ = *tables::campaign;
};

double longestPause(uint32_t seed) {
  std::printf("day level  power stages functions  gear heroes      gold crystals\n");
  OrdinaryPlayer player(seed);
  int pause = 0, longest = 0;
  for (int day = 1; day <= days; ++day) {
    const auto news = [&] {
      return std::tuple(player.stagesWon(), player.functions(), player.gearPutOn());
    };
    const auto before = news();
    player.playDay();
    player.print(day);
    pause = news() == before ? pause + 1 : 0;
    longest = std::max(longest, pause);
  }
  return longest;
}

Bench firstMonth("days in a row that bring nothing new in the first month", 2, [] {
  files().setSearchFolders({contentFolder()});
  double longest = 0;
  for (uint32_t seed : {1, 2, 3}) longest = std::max(longest, longestPause(seed));
  endRun();
  return longest;
});

}  // namespace
}  // namespace vyn
