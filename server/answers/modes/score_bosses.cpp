#include "base/data/lists.h"
#include "base/tables/refresh_cost.h"
#include "game/battle/rules/fighter/fighter_record.h"
#include "game/modes/world_boss/boss_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/guild/lending.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/deeds.h"
#include "server/fights.h"
#include "server/standings.h"

// The world boss, the nian and the thief. Tries, damage and ranks are reset each day.
namespace server {
using vyn::mid;

// By CampaignType: {total, best, used, bought}.
DAILY_RESET("score_bosses") { return Value::record(); }

namespace {

bool mayFightBosses(const Value& player) {
  return player["lev"].toInt() >= vyn::ScoreBossTable::minLevel;
}

class BossDay {
 public:
  BossDay(World& world, int type) : world_(world), player_(world.player), type_(type) {
    if (type == vyn::CampaignType::THIEF_BOSS) activityDetails(world, vyn::Activities::ThiefBoss);
  }
  static BossDay worldBoss(World& world) { return {world, vyn::CampaignType::ELEMENT}; }
  static BossDay seasonal(World& world, const Value& request) {
    const bool isThief = request["campaign_type"].toInt() == vyn::CampaignType::THIEF_BOSS;
    return {world, isThief ? vyn::CampaignType::THIEF_BOSS : vyn::CampaignType::NIAN_BOSS};
  }

  Value state() const {
    Value told{
        {"total_hurt", own("total")},
        {"total_rank", rank()},
        {"challenge_times", triesLeft()},
        {"buy_times", own("bought")},
        {"can_sweep", own("best") > 0 ? 1 : 0},
        {"boss_info", {{"boss_id", bossID()}, {"boss_brave", own("total") + standings().total()}}}};
    return isWorld() ? told : told.set("top_info", bestPlayers());
  }

  Value bestPlayers() const { return standings().list(player_, own("total"), 20); }

  Value ranking() const {
    return {{"boss_id", bossID()},
            {"infos", bestPlayers()},
            {"my_rank", rank()},
            {"my_hurt", own("total")}};
  }

  Value buy() {
    const int price = vyn::tables::refreshCost->buyBossCost(own("bought") + 1);
    if (price <= 0 || !mayFightBosses(player_)) throw Refusal{notPossible};
    pay(player_, "crystal", price);
    boughtFights().add(player_, 1, price);
    keep("bought", own("bought") + 1);
    if (isWorld()) return Value::record();
    return {{"challenge_times", triesLeft()}, {"buy_times", own("bought")}};
  }

  Value fight(const Value& request) {
    const int boss = request["campaign_id"].toInt();
    const bool isLate = boss != bossID();
    if (isLate && !isOfYesterday(boss)) throw Refusal{notPossible};
    const int64_t told = request["total_damage"].integer();
    if (told < 0) throw Refusal{implausibleResult};
    const BegunFight fight = fightFromResult(player_, {type_, boss, request, {.allowsRent = true}});
    payRent(player_, request);
    settleFight(player_, fight, 1);
    const double life = vyn::monsterRecord(table().monsterID(boss)).getHpLimit(false);
    const int64_t damage = std::min(told, static_cast<int64_t>(life));
    return isLate ? hitLate(damage, boss) : hit(damage);
  }

  Value sweep() {
    if (own("best") <= 0) throw Refusal{notPossible};
    countFights(player_, type_, bossID(), 1, 1);
    return hit(own("best"));
  }

 private:
  static constexpr int rivals = 60, freeTries = 2;

  bool isWorld() const { return type_ == vyn::CampaignType::ELEMENT; }
  const vyn::ScoreBossTable& table() const {
    if (isWorld()) return *vyn::tables::worldBoss;
    return *vyn::tables::nianBoss;
  }
  int bossID() const { return bossOf(dayOf(world_.now())); }
  int bossOf(int64_t day) const {
    const std::vector<int>& bosses = isWorld() ? vyn::tables::worldBoss->boss_id : table().ids();
    if (!isWorld()) return vyn::nth(bosses, type_ == vyn::CampaignType::NIAN_BOSS ? 1 : 2);
    return vyn::inTurn(bosses, day);
  }
  // A fight with yesterday's boss may have been under way when the day turned, but only one.
  bool isOfYesterday(int boss) const {
    const int64_t today = dayOf(world_.now());
    return boss == bossOf(today - 1) && world_.now() < startOfDay(today) + maxFightSeconds &&
           own("late") == 0;
  }

  int64_t own(const char* field) const {
    return player_["score_bosses"][std::to_string(type_)][field].integer();
  }
  void keep(const char* field, int64_t value) {
    player_.edit("score_bosses").edit(std::to_string(type_)).set(field, value);
  }
  BoughtTries boughtFights() const { return {"boss_fights_" + std::to_string(type_)}; }
  int64_t freeFights() const { return freeTries - own("used"); }
  int64_t triesLeft() const { return boughtFights().left(player_, freeFights()); }

  Standings standings() const {
    return {.seed = dayOf(world_.now()) * 100 + type_,
            .rivals = rivals,
            .best = 900'000 + (dayOf(world_.now()) + type_) % 7 * 21'317,
            .middle = 20'000,
            .field = "hurt"};
  }
  int rank() const { return standings().rank(own("total")); }

  std::vector<Gift> prizes(int64_t damage, int boss) const {
    constexpr int crystals = -1, gold = -2;
    if (isWorld()) {
      const vyn::WorldBossRewardTable& table = *vyn::tables::worldBossReward;
      return {{crystals, table.getDiamond(damage)},
              {gold, table.getMana(damage)},
              {vyn::tables::worldBoss->stone(boss), table.getStone(damage)}};
    }
    const bool isThief = type_ == vyn::CampaignType::THIEF_BOSS;
    const vyn::SeasonBossRewardTable& table =
        isThief ? static_cast<const vyn::SeasonBossRewardTable&>(*vyn::tables::thiefBossReward)
                : *vyn::tables::nianBossReward;
    const int64_t value = isThief ? rank() : damage;
    std::vector<Gift> gifts{{crystals, table.getDiamond(value)}, {gold, table.getMana(value)}};
    std::ranges::copy(giftsOf(table.getItems(value), table.getItemNums(value)),
                      std::back_inserter(gifts));
    return gifts;
  }

  Value payOut(int64_t damage, int boss) {
    Value awards = Value::list();
    for (const Gift& prize : prizes(damage, boss)) {
      if (prize.count > 0) awards.add(grantReward(player_, prize));
    }
    return awards;
  }

  // It brings its prizes, and nothing for today's rank.
  Value hitLate(int64_t damage, int boss) {
    keep("late", 1);
    const Value result{{"total_rank", rank()}, {"damage", damage}, {"total_hurt", own("total")}};
    return Value(result).set("boss_info", result).set("award", {{"awards", payOut(damage, boss)}});
  }

  Value hit(int64_t damage) {
    if (triesLeft() <= 0 || !mayFightBosses(player_)) throw Refusal{notPossible};
    boughtFights().use(player_, freeFights());
    keep("used", own("used") + 1);
    keep("total", own("total") + damage);
    keep("best", std::max(own("best"), damage));
    const Value awards = payOut(damage, bossID());
    Value result{{"total_rank", rank()},
                 {"damage", damage},
                 {"incr_damage", damage},
                 {"total_hurt", own("total")}};
    if (const Value next = standings().above(own("total"))) result.set("pre_info", next);
    // Some replies are read from the top, and some from boss_info.
    return Value(result).set("boss_info", result).set("award", {{"awards", awards}});
  }

  World& world_;
  Value& player_;
  const int type_;
};

const Registered<ServedActivity> thiefHunt{
    {.id = vyn::Activities::ThiefBoss,
     .isOpen = [](const Value&, const Value& player) { return mayFightBosses(player); }}};

}  // namespace

ANSWER(mid::WORLD_BOSS) { return BossDay::worldBoss(world).state(); }
ANSWER(mid::WORLD_BOSS_BUY_TIMES) { return BossDay::worldBoss(world).buy(); }
ANSWER(mid::WORLD_BOSS_SWEEP) { return BossDay::worldBoss(world).sweep(); }
ANSWER(mid::WORLD_BOSS_FIGHT_RESULT) { return BossDay::worldBoss(world).fight(request); }

ANSWER(mid::NIAN_BOSS) { return BossDay::seasonal(world, request).state(); }
ANSWER(mid::NIAN_BOSS_BUY_TIMES) { return BossDay::seasonal(world, request).buy(); }
ANSWER(mid::NIAN_BOSS_SWEEP) { return BossDay::seasonal(world, request).sweep(); }
ANSWER(mid::NIAN_BOSS_FIGHT_RESULT) { return BossDay::seasonal(world, request).fight(request); }

ANSWER(mid::LOAD_ARENA_RANK) {
  return {{"boss_rank", Value::list().add(BossDay::worldBoss(world).ranking())},
          {"newyear_boss_rank", BossDay(world, vyn::CampaignType::NIAN_BOSS).ranking()}};
}

ANSWER(mid::THIEF_BOSS_RANK) {
  return {{"rank_list", BossDay(world, vyn::CampaignType::THIEF_BOSS).bestPlayers()}};
}

}  // namespace server
