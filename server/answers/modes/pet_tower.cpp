#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "game/modes/pet_tower/pet_campaign_table.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/PetCampaignFloorType.h"
#include "names/SubRankType.h"
#include "names/mid.h"
#include "server/answers/tasks/ranks.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/deeds.h"
#include "server/veteran.h"

// The Sky Tower. The normal floors can be restarted once a day; the super floors open when the
// last of those is won.
namespace server {
using vyn::mid;

// Floors are counted as won: `now` in this climb, `max` ever.
INITIAL_VALUE("pet_tower") {
  return {{"now", 0}, {"max", 0}, {"super_now", 0}, {"super_max", 0}, {"sweep_start", 0}};
}
DAILY_RESET("pet_tower_day") { return Value::record(); }

namespace {

const BoughtTries boughtSweeps{"super_sweeps_kept"};

class Tower {
 public:
  static constexpr int normalType = vyn::PetCampaignFloorType::NORMAL,
                       superType = vyn::PetCampaignFloorType::SUPER;

  explicit Tower(Value& player) : player_(player) {}
  static Tower entered(Value& player) {
    if (!isInTable(openFunctions(player), +vyn::FunctionID::ID_PET)) {
      throw Refusal{notPossible};
    }
    return Tower(player);
  }

  Value normal() const {
    return {{"now_floor", kept("now")},
            {"max_floor", kept("max")},
            {"begin_sweep_time", sweepStart()},
            {"is_can_sweep", canSweep() ? 1 : 0},
            {"can_sweep_times", sweepsLeft()},
            {"mission_sweep_times", today("mission_sweeps")},
            {"challenge_times", today("restarts")}};
  }
  Value super() const {
    return {{"now_floor", kept("super_now")},
            {"max_floor", kept("super_max")},
            {"state", std::max(kept("state"), normalType)},
            {"buy_info", {{"times", today("bought")}}},
            {"sweep_info", {{"left_times", superSweepsLeft()}}}};
  }
  Value info() const {
    return {{"normal", normal()}, {"super", super()}, {"is_super_open", isSuperOpen() ? 1 : 0}};
  }

  Value win(int type, int floor) {
    const bool isSuper = type == superType, wasSuperOpen = isSuperOpen();
    const char *now = isSuper ? "super_now" : "now", *max = isSuper ? "super_max" : "max";
    require(floors_.getCampaignId(type, floor) != 0);
    require(isSuper ? wasSuperOpen && floor <= kept(max) + 1
                    : floor == kept(now) + 1 && sweepStart() == 0);
    const Value awards = reap(type, floor, floor, floor > kept(max));
    keep(now, floor);
    keep(max, std::max(kept(max), floor));
    Value reply{{"now_floor", floor}, {"max_floor", kept(max)}, {"awards", awards}};
    if (wasSuperOpen || !isSuperOpen()) return reply;
    Value opened = info();
    opened.edit("super").set("awards", grant(player_, {{vyn::tables::misc->skyCitySuperPaper, 3}}));
    return reply.set("info", opened);
  }

  Value restart() {
    require(today("restarts") < floors_.restartsADay && kept("now") > 0 && sweepStart() == 0);
    countToday("restarts");
    keep("now", 0);
    return normal();
  }

  Value beginSweep(int64_t now) {
    require(canSweep());
    countToday("sweeps");
    keep("sweep_start", now);
    return normal();
  }

  // Before its end it costs crystals, but no more than the player has agreed to.
  Value finishSweep(int64_t now, int64_t agreed) {
    require(sweepStart() > 0);
    const int64_t end = sweepStart() + floors_.getSweepTime(kept("now"), kept("max"));
    require(floors_.speedUpCost(end - now) <= agreed);
    pay(player_, "crystal", floors_.speedUpCost(end - now));
    const Value awards = reap(normalType, kept("now") + 1, kept("max"), false);
    keep("now", kept("max"));
    keep("sweep_start", 0);
    return normal().set("awards", awards);
  }

  // For a pet's awakening: a floor counts as won again, and brings nothing else.
  Value sweepForMission(int floor) {
    const int price = vyn::nth(vyn::tables::misc->petAwakenSweepCost, today("mission_sweeps") + 1);
    require(floor >= 1 && floor <= kept("max") && price > 0);
    pay(player_, "crystal", price);
    countToday("mission_sweeps");
    countWin(normalType, floor);
    return {{"info", info()}};
  }

  Value sweepSuper(int floor) {
    require(floor >= 1 && floor <= kept("super_max") && superSweepsLeft() > 0);
    boughtSweeps.use(player_, freeSuperSweeps());
    takeItem(player_, vyn::tables::misc->skyCitySuperPaper, 1);
    countToday("super_sweeps");
    return super().set("awards", reap(superType, floor, floor, false));
  }

  Value buySuper() {
    const int price = vyn::tables::refreshCost->skycityHardCost(today("bought") + 1);
    require(isSuperOpen() && price > 0);
    pay(player_, "crystal", price);
    boughtSweeps.add(player_, 1, price);
    countToday("bought");
    return super();
  }

  Value saveSuper(int type, int floor) {
    require(isSuperOpen() && (type == normalType || type == superType));
    require(floor >= 0 && floor <= kept("super_max"));
    keep("state", type);
    keep("super_now", floor);
    return Value::record();
  }

 private:
  static void require(bool isSo) {
    if (!isSo) throw Refusal{notPossible};
  }
  int kept(const char* field) const { return player_["pet_tower"][field].toInt(); }
  void keep(const char* field, int64_t value) { player_.edit("pet_tower").set(field, value); }
  int today(const char* field) const { return player_["pet_tower_day"][field].toInt(); }
  void countToday(const char* field) { player_.edit("pet_tower_day").set(field, today(field) + 1); }

  int64_t sweepStart() const { return player_["pet_tower"]["sweep_start"].integer(); }
  int sweepsLeft() const { return 2 - today("sweeps"); }
  int freeSuperSweeps() const { return 3 - today("super_sweeps"); }
  int64_t superSweepsLeft() const { return boughtSweeps.left(player_, freeSuperSweeps()); }
  bool canSweep() const {
    return kept("now") < kept("max") && sweepStart() == 0 && sweepsLeft() > 0;
  }
  bool isSuperOpen() const { return kept("max") >= floors_.getMaxLimitFloor(normalType); }

  void countWin(int type, int floor) {
    countFights(player_, vyn::CampaignType::PET, floors_.getCampaignId(type, floor), 1, 1);
  }

  // Gives what these floors hold, each kind once.
  Value reap(int type, int first, int last, bool isFirstWin) {
    constexpr int gold = -2;
    std::map<int, int64_t> sum;
    for (int floor = first; floor <= last; ++floor) {
      countWin(type, floor);
      sum[gold] += floors_.getManaGain(type, floor);
      for (const vyn::Reward& item :
           floors_.rewards(type, floor, player_["vip"].toInt(), isFirstWin)) {
        sum[item.id] += item.count;
      }
    }
    Value awards = Value::list();
    for (const auto& [item, count] : sum) {
      if (count > 0) awards.add(grantReward(player_, {item, count}));
    }
    return awards;
  }

  Value& player_;
  const vyn::PetCampaignTable& floors_ = *vyn::tables::petCampaign;
};

template <int subType>
Value rankingByFloor(const Value& player) {
  const bool isSuper = subType == vyn::SubRankType::SKYCITY_SUB_RANK_2;
  const int own = player["pet_tower"][isSuper ? "super_max" : "max"].toInt();
  const int top =
      vyn::tables::petCampaign->getMaxLimitFloor(isSuper ? Tower::superType : Tower::normalType);
  Value ranking = rankingByScore(player, subType, own, top);
  ranking.edit("my_rank").set("my_floor", own);
  return ranking;
}
const Registered<OwnRanking> byFloor{
    {vyn::SubRankType::SKYCITY_SUB_RANK, rankingByFloor<vyn::SubRankType::SKYCITY_SUB_RANK>}};
const Registered<OwnRanking> bySuperFloor{
    {vyn::SubRankType::SKYCITY_SUB_RANK_2, rankingByFloor<vyn::SubRankType::SKYCITY_SUB_RANK_2>}};

}  // namespace

ANSWER(mid::PET_CAMPAIGN_RED_POINT) { return Tower(player).normal(); }
ANSWER(mid::PET_CAMPAIGN_LOAD_INFO) { return Tower(player).info(); }

ANSWER(mid::PET_CAMPAIGN_BATTLE_RESULT) {
  if (!request["is_win"]) return Value::record();
  return Tower::entered(player).win(request["floor_type"].toInt(), request["floor"].toInt());
}

ANSWER(mid::PET_CAMPAIGN_RESTART) { return Tower(player).restart(); }
ANSWER(mid::PET_CAMPAIGN_RECORD_SWEEP_TIME) { return Tower(player).beginSweep(world.now()); }
ANSWER(mid::PET_CAMPAIGN_SWEEP) {
  return Tower(player).finishSweep(world.now(), request["price"].integer());
}
ANSWER(mid::PET_CAMPAIGN_AWAKE_SWEEP) {
  return Tower(player).sweepForMission(request["floor"].toInt());
}

ANSWER(mid::PET_CAMPAIGN_SWEEP_SUPER) { return Tower(player).sweepSuper(request["floor"].toInt()); }
ANSWER(mid::PET_CAMPAIGN_BUY_SUPER) { return Tower(player).buySuper(); }
ANSWER(mid::PET_CAMPAIGN_SAVE_SUPER) {
  return Tower(player).saveSuper(request["state"].toInt(), request["floor"].toInt());
}

VETERAN(pet_tower, Features) { player.edit("pet_tower").set("now", 4).set("max", 8); }
PREPARATION(tower_floor) { player.edit("pet_tower").set("now", words[0]).set("max", words[0]); }

}  // namespace server
